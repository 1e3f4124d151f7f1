/*
 * Draws a tree's picture with OpenGL ES 3, into the window or a framebuffer of its own, and reads
 * it back as pixels where asked. Drawing, sending and warming go through prepare(), which makes
 * the context current, drops what belonged to another one and builds inside_ anew; nothing may use
 * inside_ before that. draw_all() then draws views, readies the page, draws the scene's world and
 * puts the page over it. draw() does nothing when its request matches the last one.
 */
#include "engine/gpu/gpu.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/canvas/item.h"
#include "engine/gpu/page_pass.h"
#include "engine/gpu/world_pass.h"
#include "engine/tree/redraw.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>

#include <cstring>
#ifdef __GLIBC__
#include <malloc.h>
#endif

// A context without a window.
struct Gpu::Context {
	EGLDisplay display = EGL_NO_DISPLAY;
	EGLConfig config = nullptr;
	EGLContext context = EGL_NO_CONTEXT;

	bool make() {
		static const EGLDisplay shared = [] {
			EGLDisplay found = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
			return found != EGL_NO_DISPLAY && eglInitialize(found, nullptr, nullptr) ? found : EGL_NO_DISPLAY;
		}();
		display = shared;
		// Surface type 0 matters: by default EGL picks only configs that can draw into windows,
		// and a display without surfaces may have none.
		const EGLint wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, 0, EGL_NONE};
		const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
		EGLint found = 0;
		if (display == EGL_NO_DISPLAY || !eglBindAPI(EGL_OPENGL_ES_API) ||
			!eglChooseConfig(display, wanted, &config, 1, &found) || !found)
			return false;
		context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
		return context != EGL_NO_CONTEXT;
	}
	void use() const { eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context); }
	void end() {
		if (context == EGL_NO_CONTEXT) return;
		// EGL puts off destroying a context while it is current, so it is let go first; somebody
		// else's current context stays as it is.
		if (eglGetCurrentContext() == context) eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
		// The exchange leaves no context behind, so that a second end() does nothing and make()
		// can follow.
		eglDestroyContext(display, std::exchange(context, EGL_NO_CONTEXT));
	}
	~Context() { end(); }
};

namespace {

// How long the GPU itself worked on a picture, by its timer queries. Their answers come late: `msec` is that of the latest
// picture whose answer is there.
class GpuClock {
public:
	GpuClock()
		: there_(std::strstr(reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS)), "GL_EXT_disjoint_timer_query")) {}
	~GpuClock() {
		if (begun_ && !Gl::context_gone) glDeleteQueries(LATE, queries_);
	}
	// Looks from the newest query back to the oldest and takes the first answer that is there.
	// With begun_ at 6 it tries places 1, 0, 3 and 2; place 2 is the one that 6 % 4 takes next, so
	// its answer has to be fetched before the query begins again.
	void begin() {
		if (!there_) return;
		if (!begun_) glGenQueries(LATE, queries_);
		for (int ago = 1; ago <= std::min(begun_, LATE); ++ago) {
			const GLuint query = queries_[(begun_ - ago) % LATE];
			GLuint over = ago == LATE, nanoseconds = 0;  // the oldest query is needed again: its answer is waited for
			if (!over) glGetQueryObjectuiv(query, GL_QUERY_RESULT_AVAILABLE, &over);
			if (!over) continue;
			glGetQueryObjectuiv(query, GL_QUERY_RESULT, &nanoseconds);
			msec = nanoseconds / 1e6;
			break;
		}
		glBeginQuery(TIME_ELAPSED, queries_[begun_++ % LATE]);
	}
	void end() const {
		if (there_) glEndQuery(TIME_ELAPSED);
	}
	double msec = 0;

private:
	static constexpr GLenum TIME_ELAPSED = 0x88BF;  // GL_TIME_ELAPSED_EXT
	static constexpr int LATE = 4;                  // pictures that may be on their way
	bool there_;
	GLuint queries_[LATE] = {};
	int begun_ = 0;
};

}  // namespace

// All that lives on the GPU.
struct Gpu::Inside {
	// These two come first because worlds and page hold references to them: they are made before
	// and destroyed after.
	Store store;
	Programs programs;
	WorldPass worlds{store, programs};
	PagePass page{store, programs};
	GpuClock clock;
	struct {
		GlFrame frame;
		GlRenderBuffer color;
		Vec2i size{0, 0};
	} picture;

	// A framebuffer of that size beside the window's, for pictures that are read or copied from there.
	GLuint frame_of(const Vec2i& size) {
		glBindFramebuffer(GL_FRAMEBUFFER, picture.frame.name());
		if (picture.size != size) {
			glBindRenderbuffer(GL_RENDERBUFFER, picture.color.name());
			glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, size.x, size.y);
			glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, picture.color.name());
			picture.color.weighs(size_t(size.x) * size.y * 4);
			picture.size = size;
		}
		return picture.frame.name();
	}
};

Gpu::Gpu() : Gpu(nullptr) {}

Gpu::Gpu(std::unique_ptr<Context> own) : own_(std::move(own)) {
	if (own_) own_->use();
	Screen::by_processor = Gl::by_processor();
#ifdef __GLIBC__
	// A software renderer wants the same memory for every picture. Giving it back to the system in between costs more than
	// the work on all corners.
	if (Screen::by_processor) {
		mallopt(M_TRIM_THRESHOLD, 1 << 30);
		mallopt(M_MMAP_THRESHOLD, 32 << 20);
	}
#endif
}

// In the usual case, with the context still there, inside_ deletes its objects as a member. It is
// declared after own_ and therefore goes first, while the context still exists.
Gpu::~Gpu() {
	if (own_) own_->use();
	// A window may have gone, and its context with it.
	if (eglGetCurrentContext() != context_) context_lost();
}

std::unique_ptr<Gpu> Gpu::off_screen() {
	auto own = std::make_unique<Context>();
	if (own->make()) return std::unique_ptr<Gpu>(new Gpu(std::move(own)));
	Log::error("there is no OpenGL ES 3 without a window here");
	return nullptr;
}

// While the flag is up, objects forget their numbers without deleting them, so inside_ has to go
// between the two lines. A context of its own is replaced at once, but becomes current only with
// the next use().
void Gpu::context_lost() {
	Gl::context_gone = true;
	inside_ = nullptr;
	Gl::context_gone = false;
	if (!own_) return;
	own_->end();
	own_->make();
}

void Gpu::prepare() {
	if (own_) own_->use();
	const void* context = eglGetCurrentContext();
	if (inside_ && context != context_) context_lost();
	context_ = eglGetCurrentContext();
	if (!inside_) {
		Gl::forget_bindings();
		asked_ = 0;
		scene_ = nullptr;  // all comes anew
		inside_ = std::make_unique<Inside>();
		// What meshes without normals (1) or colours (3) have, by their locations in shaders/engine/vertex.glsl.
		glVertexAttrib4f(1, 0, 0, 1, 0);
		glVertexAttrib4f(3, 1, 1, 1, 1);
	}
	std::vector<uint64_t> dead = inside_->store.sweep();
	inside_->programs.forget(dead);
	inside_->worlds.sweep(dead);
	inside_->page.sweep();
}

bool Gpu::draw(Tree& tree, const Vec2& page, const Vec2i& size, const Vec2i& beside, const std::function<void()>& ready) {
	// Read before drawing: draw_all() asks again while something moves, and a count read
	// afterwards would hide that from the next call.
	uint64_t asked = Redraw::asked();
	// After a loss inside_ is null, so the same request draws again. A foreign current context
	// matters only in a window; with a context of its own prepare() switches back.
	bool same = inside_ && asked == asked_ && page == page_ && size == size_ && beside == beside_ &&
	            (own_ || eglGetCurrentContext() == context_);
	if (same || size.x <= 0 || size.y <= 0) return false;
	prepare();
	const bool smaller = beside != Vec2i(0, 0);
	// Without a window there is no framebuffer 0 to draw into, and a picture smaller than the
	// window is drawn aside first, for show() to copy.
	draw_all(tree, page, own_ || smaller ? inside_->frame_of(size) : 0, size, ready);
	asked_ = asked;
	page_ = page;
	size_ = size;
	beside_ = beside;
	if (!own_ && smaller) show(beside);
	if (Screen::by_processor) glFlush();
	return true;
}

// The picture that was just drawn, in the window's middle.
void Gpu::show(const Vec2i& beside) {
	glBindFramebuffer(GL_FRAMEBUFFER, 0);
	glClearColor(0, 0, 0, 1);
	glClear(GL_COLOR_BUFFER_BIT);
	// Only reading moves to the picture; the blit still writes into the window. 1000 by 2000
	// pixels with `beside` (40, 200) cover x from 40 to 1040 and y from 200 to 2200.
	glBindFramebuffer(GL_READ_FRAMEBUFFER, inside_->picture.frame.name());
	glBlitFramebuffer(0, 0, size_.x, size_.y, beside.x, beside.y, beside.x + size_.x, beside.y + size_.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
	glBindFramebuffer(GL_FRAMEBUFFER, 0);
	Gl::check("showing a picture");
}

void Gpu::draw_all(Tree& tree, const Vec2& page, unsigned frame, const Vec2i& size, const std::function<void()>& ready) {
	const bool new_scene = tree.scene() != scene_;
	if (new_scene) inside_->store.scene_changed(tree.scene_id());
	scene_ = tree.scene();
	const double began = Clock::busy_seconds();
	std::fill(std::begin(Gl::draw_calls), std::end(Gl::draw_calls), 0);
	Gl::triangles = Gl::objects = 0;
	double shown = 0;  // seconds that `ready` took to show the last picture: not part of this one's time
	const auto show_before = [&] {
		const double before = Clock::busy_seconds();
		ready();
		shown += Clock::busy_seconds() - before;
	};
	std::vector<CanvasScene::Part> parts = CanvasScene::collect(tree.root());

	if (new_scene) inside_->page.expect_pictures(parts);

	bool timed = Screen::timed;
	if (timed) inside_->clock.begin();
	inside_->worlds.begin(new_scene);
	const World* scene = nullptr;
	// Views draw into their textures at once, before the scene and the page that may show them. Of
	// the other worlds with a camera the last one becomes the scene.
	for (World* world : World::all()) {
		if (world->tree() != &tree || !World::shown) continue;
		if (View* view = dynamic_cast<View*>(world)) inside_->worlds.draw(*view);
		else if (world->camera()) scene = world;
	}
	inside_->page.prepare(parts, page, size, !scene);
	if (scene) {
		inside_->worlds.draw(*scene, frame, size, show_before);
	} else {
		inside_->worlds.rest();
		show_before();
		glBindFramebuffer(GL_FRAMEBUFFER, frame);
		glViewport(0, 0, size.x, size.y);
		glClearColor(0, 0, 0, 1);
		glClear(GL_COLOR_BUFFER_BIT);
	}
	inside_->page.draw();
	if (new_scene) inside_->page.sweep(1);
	if (timed) inside_->clock.end();
	if (!Screen::still && (inside_->worlds.moves() || inside_->page.moves())) Redraw::ask();
	Gl::check("a picture");

	// The GPU's time belongs to an earlier picture, the latest whose timer has answered; the
	// counts and `msec` are this picture's.
	counts_ = {.visible = Gl::draw_calls[Gl::VISIBLE], .shadow = Gl::draw_calls[Gl::SHADOW], .page = Gl::draw_calls[Gl::PAGE],
	           .developing = Gl::draw_calls[Gl::DEVELOPING], .triangles = Gl::triangles,
	           .objects = Gl::objects, .msec = (Clock::busy_seconds() - began - shown) * 1000,
	           .gpu_msec = timed ? inside_->clock.msec : 0, .memory = Gl::memory};
}

Picture Gpu::picture(Tree& tree, const Vec2& page, const Vec2i& size) {
	prepare();
	GLuint frame = inside_->frame_of(size);
	draw_all(tree, page, frame, size, [] {});
	Picture upside_down(size.x, size.y), picture(size.x, size.y);
	glBindFramebuffer(GL_FRAMEBUFFER, frame);
	glPixelStorei(GL_PACK_ALIGNMENT, 1);
	glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, upside_down.pixels.data());
	// OpenGL's first row is the lowest. In a picture of 3 rows, row 0 is taken from 2, 1 from 1
	// and 2 from 0.
	for (int y = 0; y < size.y; ++y) std::copy_n(upside_down.at(0, size.y - 1 - y), size.x * 4, picture.at(0, y));
	glBindFramebuffer(GL_FRAMEBUFFER, 0);
	return picture;
}

bool Gpu::send(const Texture& picture, double most_msec) {
	prepare();
	const double until = Clock::real_seconds() + most_msec / 1000;
	return inside_->store.send(picture, [until] { return Clock::real_seconds() < until; });
}

bool Gpu::warm(Node& branch, double most_msec) {
	prepare();
	double until = Clock::real_seconds() + most_msec / 1000;
	GLuint frame = inside_->frame_of({8, 8});
	bool done = inside_->worlds.warm(branch, [until] { return Clock::real_seconds() < until; });
	// The page's part follows only once the worlds are done, and doesn't look at the time. The
	// frame is bound again because the work before may have left another one bound.
	if (done) {
		const std::vector<CanvasScene::Part> parts = CanvasScene::collect(branch);
		inside_->page.expect_pictures(parts);
		inside_->page.prepare(parts, {1080, 2400}, {8, 8}, false);
		glBindFramebuffer(GL_FRAMEBUFFER, frame);
		glViewport(0, 0, 8, 8);
		inside_->page.draw();
	}
	Gl::check("warming");
	return done;
}
