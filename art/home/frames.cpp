#include "home.h"

#include "art/paint/flat.h"

// The frames that everything on the floor stands in. They are cut into nine and stretched, so all
// that changes along an edge stays in the corners. Lengths are those of the page, y up, and the
// middle of the framed rectangle is the origin.
using Flat::rectangle;

namespace {

struct Tone {
	const char* name;
	Color rim, face, key, light;  // key: what it takes for a lit one to have the palette's colour
};
const Tone TONES[] = {
	{"red", {0.92, 0.1, 0.13}, {0.2, 0.025, 0.05}, {0.93, 0.28, 0.27}, {1, 0.34, 0.26}},
	{"purple", {0.52, 0.2, 0.92}, {0.1, 0.045, 0.22}, {0.42, 0.15, 0.78}, {0.76, 0.45, 1}},
	{"teal", {0.04, 0.66, 0.68}, {0.015, 0.12, 0.15}, {0.24, 0.64, 0.64}, {0.35, 1, 0.95}},
	{"pink", {1.0, 0.24, 0.58}, {0.2, 0.035, 0.13}, {1.18, 0.4, 0.76}, {1, 0.5, 0.78}},
	{"orange", {1.0, 0.46, 0.08}, {0.2, 0.07, 0.025}, {0.86, 0.33, 0.04}, {1, 0.68, 0.3}},
	{"green", {0.2, 0.7, 0.24}, {0.03, 0.13, 0.06}, {0.12, 0.5, 0.17}, {0.55, 1, 0.5}},
	{"blue", {0.14, 0.4, 1.0}, {0.025, 0.06, 0.2}, {0.1, 0.28, 0.82}, {0.42, 0.72, 1}},
	{"gold", {1.0, 0.7, 0.2}, {0.16, 0.09, 0.03}, {1.37, 0.99, 0.27}, {1, 0.84, 0.45}},
	{"steel", {0.56, 0.6, 0.7}, {0.07, 0.08, 0.14}, {0.25, 0.28, 0.4}, {0.75, 0.85, 1}},
};

const Tone& tone_of(std::string_view name) {
	return *std::find_if(std::begin(TONES), std::end(TONES), [&](const Tone& tone) { return name == tone.name; });
}

// One light for all frames, that comes from so far away that every place of an edge gets the same:
// a long window above, neon to both sides.
Vec3 hall(const Vec3& way) {
	auto window = [&](const Vec3& middle, float wide) {
		return float(smoothstep(std::cos(wide), std::cos(wide * 0.7), glm::dot(way, normalized(middle))));
	};
	Vec3 light = glm::mix(Vec3(0.05f, 0.04f, 0.09f), Vec3(0.42f, 0.4f, 0.5f), glm::clamp(way.y * 0.5f + 0.5f, 0.0f, 1.0f));
	light += Vec3(5.2f, 4.7f, 4.1f) * window({-0.25, 1, 0.75}, 0.5f);
	light += Vec3(2.4f, 0.7f, 1.5f) * window({1, -0.15, 0.35}, 0.42f);
	light += Vec3(0.5f, 1.5f, 2.3f) * window({-1, -0.1, 0.35}, 0.42f);
	return light;
}

struct Cut {
	int left, top, right, bottom;  // margins in pixels of the picture
	double pad;                    // how far the picture reaches beyond the rectangle
};
constexpr Cut BODY{75, 75, 75, 92, 26}, KEY{46, 46, 46, 59, 12}, BEZEL{50, 50, 50, 50, 0}, PLATE{31, 31, 31, 31, 0};
constexpr int MIDDLE = 40;  // pixels between the margins

struct Sheet {
	Cut cut;
	int width, height;
	Vec2 half;  // of the framed rectangle

	explicit Sheet(const Cut& cut) : cut(cut), width(cut.left + MIDDLE + cut.right), height(cut.top + MIDDLE + cut.bottom) {
		half = Vec2(width, height) / float(2 * Home::SCALE) - float(cut.pad);
	}

	Film shoot(Diorama& scene, int samples) const {
		scene.sky = hall;
		Viewpoint view{{0, 0, 200}, {0, 0, 0}};
		view.tall = height / Home::SCALE;
		return scene.shoot(view, width, height, samples);
	}

	// Between the left and the right margin all columns become one.
	void level(Film& film) const {
		for (int y = 0; y < height; ++y) {
			Vec4 mean(0.0f);
			for (int x = cut.left; x < width - cut.right; ++x) mean += film.at(x, y) / float(MIDDLE);
			const int BLEND = 14;
			for (int x = cut.left - BLEND; x < width - cut.right + BLEND; ++x) {
				int out = std::max({cut.left - x, x - (width - cut.right - 1), 0});
				film.at(x, y) = glm::mix(mean, film.at(x, y), float(out) / BLEND);
			}
		}
	}

	// What lies behind the frame: a shadow on the floor and the frame's own light around it.
	void ground(Picture& picture, const Color& light, double strength, double reach, double corner) const {
		for (int y = 0; y < height; ++y)
			for (int x = 0; x < width; ++x) {
				Vec2 p((x + 0.5) / Home::SCALE - width / (2 * Home::SCALE), height / (2 * Home::SCALE) - (y + 0.5) / Home::SCALE);
				float far = std::max(rectangle(p, half, float(corner)), 0.0f),
					low = std::max(rectangle(p + Vec2(0, reach * 0.3), half, float(corner)), 0.0f);
				double glow = strength * std::exp(-far * far / (reach * reach * 0.16)),
					shade = 0.5 * std::exp(-low * low / (reach * reach * 0.12));
				Color under = Flat::over(light.with_alpha(glow), BLACK.with_alpha(shade));
				picture.set(x, y, Flat::over(picture.color(x, y), under));
			}
	}
};

}  // namespace

Picture Home::body(const char* name) {
	const float RIM = 9, KICK = 14, CORNER = 30;
	const Tone& tone = tone_of(name);
	Sheet sheet(BODY);
	Vec2 half = sheet.half, inner = half - Vec2(RIM, RIM + KICK * 0.5f);
	Vec2 raised(0, KICK * 0.5f);

	Diorama scene;
	auto box = [&](float deep) { return Vec3(half, deep) + 1.0f; };
	// A lacquered pipe runs around the cabinet.
	scene.put(Form::make(-box(RIM), box(RIM), [=](const Vec3& p) {
		float edge = rectangle(Vec2(p), half, CORNER) + RIM * 0.5f;
		return std::sqrt(edge * edge + p.z * p.z) - RIM * 0.5f;
	}), Stuff::paint(tone.rim, 0.16));
	// The kick plate and the face lie deeper.
	scene.put(Form::make(-box(RIM), box(RIM), [=](const Vec3& p) {
		return std::max(rectangle(Vec2(p), half - RIM * 0.5f, CORNER - RIM * 0.5f), std::abs(p.z + 4) - 3);
	}), Stuff::paint(tone.face, 0.22), {}, [=](Stuff& stuff, const Vec3& at) {
		if (rectangle(Vec2(at) - raised, inner, CORNER - RIM) > 0) {
			stuff.color = lerp(tone.rim, BLACK, 0.45);
			return;
		}
		// A little lighter above, as under a lamp.
		double up = smoothstep(-MIDDLE * 0.5 / SCALE, MIDDLE * 0.5 / SCALE, at.y - (BODY.bottom - BODY.top) * 0.5 / SCALE);
		stuff.color = lerp(tone.face, tone.rim, 0.04 + 0.14 * up);
	});
	// A line of light around the face.
	scene.put(Form::make(-box(RIM), box(RIM), [=](const Vec3& p) {
		float edge = rectangle(Vec2(p) - raised, inner, CORNER - RIM);
		return std::sqrt(edge * edge + p.z * p.z) - 1.1f;
	}), Stuff::neon(tone.light, 2.6));
	for (float side : {-1.0f, 1.0f}) {
		Vec3 at(side * (half.x - 21), -half.y + 15, 0);
		scene.put(Form::can(3, 1.2f, 0.8f), Stuff::metal_of({0.9, 0.88, 0.85}, 0.25), {turned(Vec3(PI / 2, 0, 0)), at});
	}

	Film film = sheet.shoot(scene, 160);
	sheet.level(film);
	Picture picture = film.developed({}, sheet.width, sheet.height);
	sheet.ground(picture, tone.light, 0.34, 24, CORNER);
	return picture;
}

Picture Home::key(const char* name) {
	const float CORNER = 22, KICK = 10, HEIGHT = 9;
	const Tone& tone = tone_of(name);
	Sheet sheet(KEY);
	Vec2 half = sheet.half;

	Diorama scene;
	// The cap, seen a little from above: its front wall shows below.
	Vec2 cap = half - Vec2(0, KICK * 0.5f), raised(0, KICK * 0.5f);
	Vec3 box(half + 1.0f, HEIGHT * 2);
	scene.put(Form::make(-box, box, [=](const Vec3& p) {
		float edge = rectangle(Vec2(p) - raised, cap - 3.0f, CORNER - 3) - 3;
		float soft = 6, across = std::max(edge + soft, 0.0f), up = std::max(p.z - HEIGHT + soft, 0.0f);
		return std::sqrt(across * across + up * up) + std::min(std::max(edge + soft, p.z - HEIGHT + soft), 0.0f) - soft;
	}), Stuff::paint(tone.key, 0.17), {}, [=](Stuff& stuff, const Vec3& at) {
		// Hollowed for the finger.
		stuff.normal += Vec3(0, -at.y / half.y * 0.28f * stuff.normal.z, 0);
	});
	scene.put(Form::make(-box, box, [=](const Vec3& p) {
		return std::max(rectangle(Vec2(p), half, CORNER), std::abs(p.z + 2) - 2);
	}), Stuff::paint(tone.key * 0.42, 0.3));

	Film film = sheet.shoot(scene, 160);
	sheet.level(film);
	Picture picture = film.developed({}, sheet.width, sheet.height);
	sheet.ground(picture, tone.light, 0.16, 11, CORNER);
	return picture;
}

Picture Home::bezel() {
	const float RING = 8, CORNER = 24;
	Sheet sheet(BEZEL);
	Vec2 half = sheet.half;
	Diorama scene;
	Vec3 box(half + 1.0f, RING);
	scene.put(Form::make(-box, box, [=](const Vec3& p) {
		float edge = rectangle(Vec2(p), half, CORNER);
		// A flat ring that falls off toward the glass.
		float ring = std::max(edge, -edge - RING - 0.8f);
		return std::max(ring, p.z - 2 - std::min(edge + RING, 3.0f) * 0.8f) * 0.75f;
	}, 0.9f), Stuff::paint({0.055, 0.055, 0.075}, 0.24));
	Film film = sheet.shoot(scene, 160);
	sheet.level(film);
	Picture picture = film.developed({}, sheet.width, sheet.height);
	// The ring's shadow on the picture.
	for (int y = 0; y < sheet.height; ++y)
		for (int x = 0; x < sheet.width; ++x) {
			Vec2 p((x + 0.5) / SCALE - sheet.width / (2 * SCALE), sheet.height / (2 * SCALE) - (y + 0.5) / SCALE);
			float in = -rectangle(p, half - RING, CORNER - RING), below = -rectangle(p + Vec2(0, 4), half - RING, CORNER - RING);
			if (in < 0 && -rectangle(p, half, CORNER) < 0) continue;
			picture.set(x, y, Flat::over(picture.color(x, y), BLACK.with_alpha(0.72 * std::exp(-std::max(below, 0.0f) / 6.5))));
		}
	return picture;
}

// A strip of smoked glass with a bright rim.
Picture Home::plate() {
	const float CORNER = 16;
	int side = PLATE.left + MIDDLE + PLATE.right;
	return Flat::drawn(side, side, [=](const Vec2& pixel) {
		Vec2 p = pixel / float(SCALE), half(side / SCALE * 0.5 - 0.8);
		float edge = rectangle(p, half, CORNER);
		if (edge > 0) return CLEAR;
		Color glass(0.035, 0.035, 0.1, 0.8);
		// Light from above catches the glass below its upper edge.
		float up = p.y - half.y, gleam = std::max(0.0f, 1 + up / 14);
		glass = Flat::over(Color(0.75, 0.8, 1, 0.2 * gleam * gleam), glass);
		double bright = 0.5 + 0.4 * smoothstep(-half.y, half.y, p.y);
		return Flat::over(Color(1, 0.9, 0.76, bright * smoothstep(-2.1, -1.5, edge)), glass);
	});
}

// Dark behind a title, without edges.
Picture Home::title_shade() {
	const int LEFT = 55, TOP = 15, WIDTH = 2 * LEFT + MIDDLE, HEIGHT = 2 * TOP + MIDDLE;
	return Flat::drawn(WIDTH, HEIGHT, [=](const Vec2& p) {
		double ends = smoothstep(WIDTH * 0.5, WIDTH * 0.5 - LEFT, std::abs(p.x)),
			edges = smoothstep(HEIGHT * 0.5, HEIGHT * 0.5 - TOP, std::abs(p.y));
		return Color(0.09, 0.005, 0.03, 0.62 * ends * edges);
	});
}
