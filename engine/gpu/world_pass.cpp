#include "engine/gpu/world_pass.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/canvas/page_cover.h"
#include "engine/geometry/screen.h"

namespace {

constexpr int MOST_LIGHTS = 9;  // as in frame.glsl

struct LightSource {  // this, too
	Vec4 place, aim, color, fall;
};

// With several samples a pixel, a software renderer lights hidden surfaces as well: three times the work.
int samples() { return Screen::by_processor ? 0 : World::samples; }

}  // namespace

// The uniform block of shaders/engine/frame.glsl, in the same order.
struct WorldPass::Frame {
	glm::mat4 to_screen{1.0f}, to_shadow{1.0f};
	Vec4 eye, ahead, size, ambient, mirrors, sky, room{0, 0, 0, 0}, near_low{0, 0, 0, 0}, near_scale{0, 0, 0, 0}, shadow{0, 0, 0, 0};
	float time = 0;
	int lights = 0;
	float padding[2] = {};  // std140: the array begins at a multiple of 16 bytes
	LightSource light[MOST_LIGHTS];
};

WorldPass::WorldPass(Store& store, Programs& programs)
	: store_(store), programs_(programs), scene_(store, programs), sky_(store, programs), developer_(store, programs) {}

void WorldPass::begin(bool new_scene) {
	moves_ = false;
	new_scene_ = new_scene;
	if (new_scene) worlds_.clear();
}

void WorldPass::draw(const World& world, GLuint frame, const Vec2i& size, const std::function<void()>& ready) {
	const Camera* camera = world.camera();
	Vec2i small = glm::max(Vec2i(Vec2(size) * World::scale + 0.5f), Vec2i(1));
	target_.hidden = PageCover::all(world.tree());
	for (Rect& part : target_.hidden) part = {part.position / camera->page, part.size / camera->page};
	draw_scene(world, *camera, {target_, small, samples(), false, ready});
	developer_.develop(target_, world.air, {.frame = frame, .size = size, .hidden = target_.hidden_pixels(size)});
}

void WorldPass::draw(View& view) {
	OfView& kept = views_[view.texture()->id()];
	bool never = !kept.texture.made();
	if (!view.camera() || (view.update == View::FROZEN && !never)) {
		kept.target = nullptr;
		return;
	}
	Vec2i size(view.width, view.height);
	if (never) {
		Gl::edit(kept.texture.name());
		int levels = 1 + static_cast<int>(std::log2(std::max(size.x, size.y)));
		glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, size.x, size.y);
		Gl::smooth(GL_LINEAR_MIPMAP_LINEAR);
		kept.texture.weighs(size_t(size.x) * size.y * 4 * 4 / 3);
		glBindFramebuffer(GL_FRAMEBUFFER, kept.frame.name());
		glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, kept.texture.name(), 0);
	}
	if (!kept.target) kept.target = std::make_unique<LightTarget>();
	draw_scene(view, *view.camera(), {*kept.target, size, 4, view.transparent});
	developer_.develop(*kept.target, view.air, {kept.frame.name(), size, view.transparent, true});
	Gl::edit(kept.texture.name());
	glGenerateMipmap(GL_TEXTURE_2D);
	store_.lend(*view.texture(), kept.texture.name());
	if (view.update == View::ONCE) view.update = View::FROZEN;
	if (view.update == View::FROZEN) kept.target = nullptr;
}

// Leaves the scene's light in the target, to be developed.
void WorldPass::draw_scene(const World& world, const Camera& camera, const Onto& onto) {
	Transform here = camera.shown_transform();
	here.basis = orthonormal(here.basis);
	const double reach = camera.orthographic ? camera.extent : 2 * std::tan(radians(camera.angle) / 2);
	const std::vector<const Surroundings*> around = Surrounded::all(world);
	scene_.stands_in_room(!around.empty());
	scene_.collect(world, here, camera.orthographic ? 0 : reach / onto.size.y);
	if (new_scene_) scene_.expect_pictures();
	moves_ |= scene_.moves();

	const Air& air = world.air;
	Frame frame;
	frame.to_screen = camera.projection() * here.inverse().matrix();
	// An orthographic camera looks from very far away.
	constexpr float FAR = 1e5f;
	frame.eye = Vec4(here.origin + (camera.orthographic ? here.basis[2] * FAR : Vec3(0)), 0);
	frame.ahead = Vec4(here.basis[2] * -1.0f, reach / onto.size.y / (camera.orthographic ? FAR : 1));
	frame.size = Vec4(onto.size, 1.0f / Vec2(onto.size));
	Color even = air.sky ? WHITE : air.ambient.to_linear();
	frame.ambient = Vec4(even.r, even.g, even.b, air.ambient_energy);
	frame.mirrors = frame.ambient * static_cast<float>(air.reflection_energy);
	frame.sky = Vec4(0, SkyLight::MIRRORS, SkyLight::MIRRORS + 1, 0);
	if (air.sky_distance > 0) frame.room = Vec4(air.sky_middle, 1) / static_cast<float>(air.sky_distance);
	frame.time = static_cast<float>(Clock::usec() % 3600'000'000 / 1e6);
	set_lights(frame);

	scene_.see(Frustum(frame.to_screen));
	OfWorld& kept = worlds_[world.object_id()];
	kept.used = sweeps_;
	if (!around.empty()) light_room(kept.room, around, frame);
	const Light* sun = scene_.lights().empty() ? nullptr : scene_.lights().front();
	bool shaded = sun && sun->kind == Light::SUN && sun->casts_shadow && kept.shadow.fit(*sun, scene_, camera);
	if (shaded) {
		scene_.cast(Frustum(kept.shadow.to_map()));
		glm::mat4 to_unit = glm::mat4(0.5f);  // from -1..1 to 0..1
		to_unit[3] = Vec4(0.5f, 0.5f, 0.5f, 1);
		frame.to_shadow = to_unit * kept.shadow.to_map();
		frame.shadow = Vec4(0, 0, kept.shadow.texel(), sun->shadow_bias);
	}

	GLuint sky = sky_.cube(air.sky.get());
	send_copies();
	if (shaded) {
		draw_shadows(kept.shadow);
		frame.shadow.x = 1.0f / kept.shadow.whole().x, frame.shadow.y = 1.0f / kept.shadow.whole().y;
	}

	if (!shaded && !unshaded_.whole().x) unshaded_.begin();
	send(frame, frame_);
	Color behind = air.background.to_linear();
	onto.ready();
	onto.target.begin(onto.size, onto.samples, onto.transparent ? Vec4(0) : Vec4(behind.r, behind.g, behind.b, 1));
	Gl::bind(Program::SHADOW_UNIT, (shaded ? kept.shadow : unshaded_).texture());
	Gl::bind(Program::SKY_UNIT, sky, GL_TEXTURE_CUBE_MAP);
	noise_.bind();
	if (!around.empty()) kept.room.bind();
	Gl::pass = Gl::VISIBLE;
	glDepthFunc(GL_LEQUAL);
	glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
	glDisable(GL_BLEND);
	draw_depths();
	draw_solid();
	glEnable(GL_BLEND);
	for (const SceneList::Batch& batch : scene_.see_through()) draw_batch(batch, false);
	glDepthMask(GL_TRUE);
}

void WorldPass::send(const Frame& frame, GlBuffer& into) {
	glBindBufferBase(GL_UNIFORM_BUFFER, 0, into.name());
	glBufferData(GL_UNIFORM_BUFFER, sizeof frame, &frame, GL_STREAM_DRAW);
}

void WorldPass::send_copies() {
	const std::vector<Copy>& copies = scene_.copies();
	glBindBuffer(GL_ARRAY_BUFFER, copies_.name());
	glBufferData(GL_ARRAY_BUFFER, copies.size() * sizeof(Copy), copies.data(), GL_STREAM_DRAW);
	copies_.weighs(copies.size() * sizeof(Copy));
}

void WorldPass::set_lights(Frame& frame) const {
	const std::vector<const Light*>& lights = scene_.lights();
	frame.lights = static_cast<int>(std::min<size_t>(lights.size(), MOST_LIGHTS));
	for (int i = 0; i < frame.lights; ++i) {
		const Light& light = *lights[i];
		Transform at = light.shown_transform();
		Vec3 back = normalized(at.basis[2]);
		Color color = light.color.to_linear() * light.shown_energy();
		bool sun = light.kind == Light::SUN, spot = light.kind == Light::SPOT;
		frame.light[i].place = Vec4(at.origin, sun ? 0.0 : 1 / light.range);
		frame.light[i].aim = Vec4(sun ? back : back * -1.0f, spot ? std::cos(radians(light.cone)) : -2);
		frame.light[i].color = Vec4(color.r, color.g, color.b, 2 * light.specular);
		frame.light[i].fall = Vec4(light.attenuation, light.cone_attenuation, light.layers, 0);
	}
}

// In a room pixels are lit by the shadowed sun alone. Light of a second sun is worked out for corners, which is exact
// enough, but nothing could mirror it: so half of it is known to the room, as the lamps' is.
void WorldPass::light_room(RoomLight& room, const std::vector<const Surroundings*>& around, Frame& frame) const {
	const auto is_sun = [](const Light* light) { return light->kind == Light::SUN; };
	std::span<const Light* const> lamps = scene_.lights();
	const bool first = !lamps.empty() && is_sun(lamps[0]), second = lamps.size() > 1 && is_sun(lamps[1]);
	const LightSource dark = {{0, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}};
	if (!first) frame.light[0] = dark;
	if (second) frame.light[1].color *= 0.5f;
	else frame.light[1] = dark;
	room.gather(around, lamps.subspan(first), second ? 0.5f : 1);
	frame.near_low = Vec4(room.low(), 0);
	frame.near_scale = Vec4(room.scale(), 0);
}

void WorldPass::draw_shadows(SunShadow& shadow) {
	Frame from_sun;
	from_sun.to_screen = shadow.to_map();
	send(from_sun, shadow_frame_);
	Gl::pass = Gl::SHADOW;
	shadow.begin();
	glEnable(GL_DEPTH_TEST);
	glDisable(GL_BLEND);
	glEnable(GL_POLYGON_OFFSET_FILL);
	glPolygonOffset(1.5f, 2);  // else surfaces would cast stripes on themselves
	for (const SceneList::Batch& batch : scene_.casting()) draw_depth(batch, batch.program->effect().has_shape());
	glDisable(GL_POLYGON_OFFSET_FILL);
}

// A depth pre-pass, so that only what is seen gets lit. Where a processor draws, working out all corners twice costs more
// than that saves; there it must do that the nearest things are drawn first.
void WorldPass::draw_depths() {
	if (Screen::by_processor) return;
	const auto hides = [](const SceneList::Batch& batch) {
		return batch.pass == 0 && batch.material->depth_test && batch.program->hides();
	};
	if (std::ranges::count_if(scene_.solid(), hides) < 2) return;
	glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
	glEnable(GL_DEPTH_TEST);
	glDepthMask(GL_TRUE);
	for (const SceneList::Batch& batch : scene_.solid())
		if (hides(batch)) draw_depth(batch, batch.program->effect().has_corners());
	glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

// `bent`: the effect moves corners or cuts holes, so the depth needs its program.
void WorldPass::draw_depth(const SceneList::Batch& batch, bool bent) {
	Program& program = bent ? programs_.get(batch.material->shader(), Programs::SHADOW) : programs_.own("vertex", "depth");
	program.use();
	if (bent) program.apply(*batch.material, batch.own, store_);
	draw_shape(batch);
}

void WorldPass::draw_shape(const SceneList::Batch& batch) {
	batch.material->two_sided ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
	glFrontFace(batch.mirrored ? GL_CCW : GL_CW);
	batch.mesh->draw(batch.first, static_cast<int>(batch.count));
}

void WorldPass::draw_solid() {
	if (Screen::by_processor) return draw_solid_in_portions();
	for (const SceneList::Batch& batch : scene_.solid()) draw_batch(batch, true);
}

// Hands out the work bit by bit: a processor lights the first things while the others' corners are still worked out.
void WorldPass::draw_solid_in_portions() {
	constexpr int PORTION = 20'000 * 3;  // corners
	int waiting = 0;
	for (SceneList::Batch part : scene_.solid()) {
		const uint32_t end = part.first + part.count, most = std::max(1, PORTION / part.mesh->count);
		for (; part.first < end; part.first += part.count) {
			part.count = std::min(most, end - part.first);
			draw_batch(part, true);
			waiting += part.mesh->count * static_cast<int>(part.count);
			if (waiting < PORTION) continue;
			glFlush();
			waiting = 0;
		}
	}
}

void WorldPass::draw_batch(const SceneList::Batch& batch, bool solid) {
	const Material& material = *batch.material;
	Program& program = *batch.program;
	program.use();
	program.apply(material, batch.own, store_);
	bool opaque = material.blend == Material::OPAQUE;
	glUniform4f(program.draw, batch.opacity, material.blend == Material::ADD, opaque, 0);
	glUniform1i(program.draw_layers, batch.layers);
	material.depth_test ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);
	glDepthMask(opaque);
	if (opaque && !solid) {
		// Fading as a whole: first its depth alone, so that its far sides don't show through.
		glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
		draw_shape(batch);
		glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
	}
	draw_shape(batch);
}

bool WorldPass::warm(const Node& branch, const std::function<bool()>& goes_on) {
	scene_.stands_in_room(!Surrounded::all(branch).empty());
	scene_.collect(branch, {});
	scene_.expect_pictures();
	scene_.see({});
	scene_.cast({});
	send_copies();
	SunShadow shadow;
	shadow.begin();
	draw_shadows(shadow);
	Frame frame;
	frame.lights = 1;
	send(frame, frame_);
	const GLuint sky = sky_.cube(nullptr);  // before the target is bound: it may have to be drawn
	small_.begin({8, 8}, samples(), Vec4(0));
	Gl::bind(Program::SHADOW_UNIT, shadow.texture());
	Gl::bind(Program::SKY_UNIT, sky, GL_TEXTURE_CUBE_MAP);
	noise_.bind();
	auto draw_new = [&](const std::vector<SceneList::Batch>& batches, bool solid) {
		for (const SceneList::Batch& batch : batches) {
			if (!warmed_.emplace(batch.program, batch.material->blend, solid, batch.material->depth_test).second) continue;
			draw_batch(batch, solid);
			glFinish();
			if (!goes_on()) return false;
		}
		return true;
	};
	glDisable(GL_BLEND);
	if (!draw_new(scene_.solid(), true)) return false;
	glEnable(GL_BLEND);
	return draw_new(scene_.see_through(), false);
}

void WorldPass::sweep(const std::vector<uint64_t>& dead) {
	++sweeps_;
	for (uint64_t id : dead) views_.erase(id);
	sky_.forget(dead);
	std::erase_if(worlds_, [this](const auto& kept) { return kept.second.used + 60 < sweeps_; });
}
