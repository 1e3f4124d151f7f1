#include "engine/gpu/developer.h"

#include "engine/geometry/screen.h"

namespace {

// Binds a framebuffer that will be covered as a whole. Clearing it spares tile-based GPUs loading what was there.
void begin(GLuint frame, const Vec2i& size) {
	glBindFramebuffer(GL_FRAMEBUFFER, frame);
	glViewport(0, 0, size.x, size.y);
	glClear(GL_COLOR_BUFFER_BIT);
}

// What is left of an area without the hidden parts.
std::vector<Rect> without(const Rect& area, const std::vector<Rect>& hidden) {
	std::vector<Rect> left{area};
	for (const Rect& part : hidden) {
		std::vector<Rect> rest;
		for (const Rect& r : left) {
			const Rect hole = part.clipped(r);
			const Vec2 from = hole.size == Vec2(0) ? r.end() : hole.position, to = from + hole.size;
			rest.emplace_back(r.position, Vec2(r.size.x, from.y - r.position.y));
			rest.emplace_back(Vec2(r.position.x, from.y), Vec2(from.x - r.position.x, hole.size.y));
			rest.emplace_back(Vec2(to.x, from.y), Vec2(r.end().x - to.x, hole.size.y));
			rest.emplace_back(Vec2(r.position.x, to.y), Vec2(r.size.x, r.end().y - to.y));
		}
		std::erase_if(rest, [](const Rect& r) { return r.size.x <= 0 || r.size.y <= 0; });
		left = std::move(rest);
	}
	return left;
}

void cover_seen(const Developer::Onto& onto) {
	if (onto.hidden.empty()) return Gl::cover();
	for (const Rect& part : without({{0, 0}, onto.size}, onto.hidden)) {
		Gl::scissor(part, onto.size);
		Gl::cover();
	}
	glDisable(GL_SCISSOR_TEST);
}

// John Hable's filmic curve, x (STEEP x + FOOT) / (x (0.22 x + 0.3) + 0.06) for x = twice the light, scaled so that
// `air.white` comes out white. develop.glsl takes the denominator, and what the numerator lacks to be as large. Both are
// polynomials that end in 0.06: these are their other factors.
Vec4 film_of(const Air& air) {
	constexpr double STEEP = 0.2126667, FOOT = 0.02;
	const double x = 2 * air.white, white = x * (STEEP * x + FOOT) / (x * (0.22 * x + 0.3) + 0.06), more = 2 * air.exposure;
	return Vec4(0.22 * more * more, 0.3 * more, (0.22 - STEEP / white) * more * more, (0.3 - FOOT / white) * more);
}

// How much of each level of the glow is added to the next larger one, and of the largest to the picture.
std::vector<double> shares(double each, size_t levels) {
	if (LightTarget::halvings() == 1) {
		std::vector<double> all(levels, each);
		all[0] = 1;
		return all;
	}
	// A processor makes only every second of the six levels; the shares of those between go to their neighbours.
	const double squared = each * each, cubed = squared * each;
	const double largest = 1 + each / 2, middle = each / 2 + squared + cubed / 2, smallest = cubed / 2 + squared * squared + squared * cubed;
	return {largest, middle / largest, smallest / middle};
}

}  // namespace

GLuint Developer::glow(GLuint light, LightTarget& target, const Air& air) {
	std::vector<LightTarget::Level>& levels = target.levels();
	const size_t count = levels.size();
	const std::vector<double> share = shares(0.8 * air.glow_strength, count);
	Program& first = programs_.own("cover", "glow_first");
	first.use();
	levels[0].begin();
	Gl::bind(0, light);
	glUniform2f(first.place("apart"), 0.5f / levels[0].size.x, 0.5f / levels[0].size.y);
	glUniform4f(first.place("threshold"), air.glow_threshold, air.glow_bloom, air.exposure, 0.5 / std::max(air.glow_threshold, 1e-4));
	Gl::cover();

	Program& down = programs_.own("cover", "glow_down");
	down.use();
	for (size_t i = 1; i < count; ++i) {
		levels[i].begin();
		Gl::bind(0, levels[i - 1].texture.name());
		glUniform2f(down.place("apart"), 1.0f / levels[i - 1].size.x, 1.0f / levels[i - 1].size.y);
		Gl::cover();
	}

	const auto add = [&](Program& up, size_t i) {
		LightTarget::Level& level = levels[i];
		glUniform1f(up.place("share"), share[i]);
		Gl::bind(0, level.texture.name());
		glUniform2f(up.place("apart"), 0.58f / level.size.x, 0.58f / level.size.y);
		Gl::cover();
	};
	Program& up = programs_.own("cover", "glow_up");
	up.use();
	glEnable(GL_BLEND);
	glBlendFunc(GL_ONE, GL_ONE);
	for (size_t i = count - 1; i > 1; --i) {
		glBindFramebuffer(GL_FRAMEBUFFER, levels[i - 1].frame.name());
		glViewport(0, 0, levels[i - 1].size.x, levels[i - 1].size.y);
		add(up, i);
	}
	glDisable(GL_BLEND);
	Program& last = programs_.own("cover", "glow_up", "#define LAST\n");
	last.use();
	target.around().begin();
	Gl::bind(1, levels[0].texture.name());
	glUniform1f(last.place("strength"), air.glow * share[0]);
	add(last, 1);
	return target.around().texture.name();
}

void Developer::develop(LightTarget& target, const Air& air, const Onto& onto) {
	Gl::pass = Gl::DEVELOPING;
	GLuint light = target.finish();
	glBindVertexArray(0);
	glDisable(GL_DEPTH_TEST);
	glDisable(GL_BLEND);
	glDisable(GL_CULL_FACE);
	const bool glows = air.glow > 0 && air.glow_strength > 0;
	const GLuint around = glows ? glow(light, target, air) : store_.stand_in("white");

	// Enlarging a picture reads it once more, which pays where a smaller one saves a third of the developing.
	const Vec2i size = target.size();
	const bool soft_edges = !onto.as_texture && !target.samples() && Screen::by_processor;
	const bool much_smaller = 3.0 * size.x * size.y < 2.0 * onto.size.x * onto.size.y;
	if (!soft_edges && !much_smaller) return film(light, around, air, onto);
	Onto smaller = small(size);
	smaller.with_grey = soft_edges;
	constexpr double BESIDE = 4;  // pixels of a hidden part that enlarge.glsl may read from outside of it
	for (const Rect& part : target.hidden_pixels(size)) smaller.hidden.push_back(part.grown(-BESIDE));
	film(light, around, air, smaller);
	enlarge(onto, soft_edges);
}

void Developer::film(GLuint light, GLuint around, const Air& air, const Onto& onto) {
	constexpr int COLORS_UNIT = 2;
	const GLuint colors = colors_.texture(air);
	const char* how = onto.as_texture ? "#define GRAIN\n#define AS_TEXTURE\n" : onto.with_grey ? "#define GRAIN\n#define WITH_GREY\n" : "#define GRAIN\n";
	Program& develop = programs_.own("cover", "develop", how);
	develop.use();
	begin(onto.frame, onto.size);
	Gl::bind(0, light);
	Gl::bind(1, around);
	Gl::bind(COLORS_UNIT, colors, GL_TEXTURE_3D);
	glUniform1i(develop.place("colors"), COLORS_UNIT);
	glUniform2f(develop.place("size"), onto.size.x, onto.size.y);
	const Vec4 film = film_of(air);
	glUniform4f(develop.place("film"), film.x, film.y, film.z, film.w);
	glUniform1i(develop.place("transparent"), onto.transparent);
	cover_seen(onto);
}

Developer::Onto Developer::small(const Vec2i& size) {
	if (small_.size != size) {
		small_ = {};
		small_.size = size;
		Gl::edit(small_.texture.name());
		glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, size.x, size.y);
		Gl::smooth();
		small_.texture.weighs(size_t(size.x) * size.y * 4);
		glBindFramebuffer(GL_FRAMEBUFFER, small_.frame.name());
		glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, small_.texture.name(), 0);
	}
	return {small_.frame.name(), size};
}

void Developer::enlarge(const Onto& onto, bool soft_edges) {
	programs_.own("cover", "enlarge", soft_edges ? "#define SOFT_EDGES\n" : "").use();
	begin(onto.frame, onto.size);
	Gl::bind(0, small_.texture.name());
	cover_seen(onto);
}
