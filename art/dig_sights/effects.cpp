/*
 * Paints a sheet of 3 by 3 cells with single effects, such as smoke, glow, a ring, stone chips,
 * cracks and grass. Most cells are computed pixel by pixel, as a colour with alpha from a position
 * measured from the cell's middle with y upward; the chips are small lit scenes instead.
 * Sights::effects calls the painters and lays each result into its cell. The random shapes start
 * from fixed seeds, and the cracks and blades are generated in full before their pixels are
 * computed.
 */
#include "sights.h"

#include "art/paint/flat.h"
#include "art/paint/noise.h"
#include "engine/base/random.h"

namespace {

constexpr int CELL = 256;

Picture puff() {
	return Flat::drawn(CELL, CELL, [](const Vec2& p) {
		const Vec2 q = p / 128.0f;
		// The noise shifts the distance, which frays the outline into billows.
		const float billow = Noise::clouds(Vec3(q * 2.2f, 4), 4), far = glm::length(q) + 0.42f * billow;
		const double tone = 0.82 + 0.18 * smoothstep(-0.7, 0.6, q.y - q.x + billow * 2);
		// The second factor uses the plain distance and reaches 0 at the cell's edge, so no billow
		// is cut off there, however far the noise pushes it.
		return Color(tone, tone, tone, 0.95 * smoothstep(0.86, 0.12, far) * smoothstep(1.0, 0.8, glm::length(q)));
	});
}

Picture glow() {
	return Flat::drawn(CELL, CELL, [](const Vec2& p) {
		const double far = std::min(1.0, double(glm::length(p)) / 126), out = 1 - far * far;
		// A broad bell plus a narrow core, 1 in the middle and 0 from 126 pixels on. Halfway out
		// it is about 0.32, nearly all of it from the bell.
		return Color(1, 1, 1, 0.75 * out * out * out + 0.25 * std::pow(std::max(0.0, 1 - far), 5));
	});
}

Picture ring() {
	return Flat::drawn(CELL, CELL, [](const Vec2& p) {
		const double far = glm::length(p) / 127.0, off = far - 0.86;
		// The line peaks at 0.86 of 127 pixels, about 109. The halo reaches further inward than
		// outward, as 46 falls off more slowly than 300. At the peak the two add up to 1.4, hence
		// the min in the next line.
		const double line = std::exp(-off * off * 2600), halo = std::exp(-off * off * (off < 0 ? 46 : 300)) * 0.4;
		return Color(1, 1, 1, std::min(1.0, line + halo) * smoothstep(1.0, 0.96, far));
	});
}

// Pale, so that they take any colour.
Picture chips() {
	Picture cell(CELL, CELL);
	for (int i = 0; i < 4; ++i) {
		Diorama scene;
		// What is left when one cuts off a dozen sides.
		Random random(i + 4);
		// Each side is a plane: xyz is its unit normal and w its distance from the middle.
		std::vector<Vec4> sides;
		for (int k = 0; k < 14; ++k)
			sides.emplace_back(normalized(Vec3(random.real(-1, 1), random.real(-1, 1), random.real(-1, 1))), random.real(0.42, 0.95));
		auto rock = Form::make(Vec3(-1.2f), Vec3(1.2f), [sides](const Vec3& p) {
			float far = Distance::ball(p, 1.15f);
			// Taking the largest distance keeps only what lies behind all the planes. The ball
			// bounds the stone where no plane cuts it, and its width of 2.3 fits the view of 2.7
			// however the stone is turned.
			for (const Vec4& side : sides) far = std::max(far, glm::dot(Vec3(side), p) - side.w);
			return far;
		});
		scene.put(rock, Stuff::paint({0.86, 0.84, 0.82}, 0.8), {turned(Vec3(0.3 * i, i, 0.4 * i)), {0, 0, 0}});
		scene.lamp_panel({-3, 4, 4}, {0, 0, 0}, 2, 2, {1, 0.96, 0.9}, 12);
		scene.sky = [](const Vec3& way) { return Vec3(0.35f, 0.34f, 0.36f) * (way.y + 1.2f); };
		// Four stones share the cell, each in a quarter of 128 by 128 pixels.
		cell.lay(scene.shoot({.at = {0, 0, 9}, .field = 0, .tall = 2.7}, 128, 128, 64).developed({}, 128, 128), i % 2 * 128, i / 2 * 128);
	}
	return cell;
}

// Grows from near the middle to the edges, forks on its way, and has a lit edge below its dark one.
Picture crack(int arms, double width, uint64_t seed) {
	struct Part {
		Vec2 from, to;
		float wide;
	};
	std::vector<Part> parts;
	Random random(seed);
	// A std::function, since the lambda has to call itself for the forks.
	std::function<void(Vec2, double, double, double)> grow = [&](Vec2 at, double angle, double left, double wide) {
		while (left > 0) {
			const double step = random.real(9, 20);
			angle += random.real(-0.65, 0.65);
			const Vec2 to = at + Vec2(std::cos(angle), std::sin(angle)) * step;
			// Full width while at least 70 pixels are left, then tapering toward 0.35 of it: with
			// 35 left the factor is 0.675.
			parts.push_back({at, to, float(wide * (0.35 + 0.65 * std::min(1.0, left / 70)))});
			at = to, left -= step;
			// A fork gets 0.55 of the width and must have over 0.4 of the first width to fork
			// again. So arms fork, and so do their forks (0.55), but the next ones (about 0.3)
			// don't, which bounds the recursion.
			if (random.real() < 0.24 && wide > width * 0.4) grow(at, angle + (random.real() < 0.5 ? -0.9 : 0.9), left * 0.6, wide * 0.55);
		}
	};
	const Vec2 heart(random.real(-12, 12), random.real(-12, 12));
	// Each arm starts within the first half of its own sector, so two arms can't set out in the
	// same direction.
	for (int i = 0; i < arms; ++i) grow(heart, (i + random.real(0, 0.5)) * TAU / arms, random.real(80, 118), width);
	// Gives 1 on the middle of a crack, falling to 0 at a distance of wide from it. The clamp
	// finds the nearest point on each segment; segments are at least 9 long, so the division is
	// never by zero.
	auto deep = [parts](const Vec2& p) {
		float most = 0;
		for (const Part& part : parts) {
			const Vec2 way = part.to - part.from, q = p - part.from;
			const float share = std::clamp(glm::dot(q, way) / glm::dot(way, way), 0.0f, 1.0f);
			most = std::max(most, 1 - glm::length(q - way * share) / part.wide);
		}
		return most;
	};
	return Flat::drawn(CELL, CELL, [=](const Vec2& p) {
		// The light is the same shape sampled at a shifted point, which moves it right and down.
		// The dark lies over it, so just the overhanging rim shows.
		const double dark = smoothstep(0.0, 0.35, deep(p)), light = smoothstep(0.0, 0.5, deep(p + Vec2(-1.6, 1.8)));
		return Flat::over(Color(0.03, 0.02, 0.02, dark * 0.95), Color(1, 0.93, 0.8, light * 0.5));
	});
}

// Blades before a strip of turf, in the cell's lower 144 pixels.
Picture grass() {
	struct Blade {
		float x, foot, tall, lean, wide;
		Color color;
	};
	std::vector<Blade> blades;
	Random random(6);
	for (int i = 0; i < 190; ++i) {
		// Later blades stand lower, are shorter and brighter, and are drawn over the earlier ones,
		// so the order of the list is also the order of depth.
		const double front = i / 190.0;
		const float x = float(random.real(-136, 136)), tuft = 0.75f + 0.35f * Noise::soft({x * 0.035f, 0, 1});
		blades.push_back({x, float(-100 - 22 * front), float(random.real(34, 112) * tuft * (1.05 - 0.45 * front)), float(random.real(-26, 26)), float(random.real(3, 6)),
			lerp(Color(0.16, 0.32, 0.08), lerp(Color(0.5, 0.72, 0.2), Color(0.78, 0.84, 0.34), random.real()), 0.35 + 0.65 * front)});
	}
	return Flat::drawn(CELL, CELL, [=](const Vec2& p) {
		Color color = CLEAR;
		const float turf = -104 + 7 * Noise::clouds(Vec3(p.x * 0.05f, 0, 9), 3);
		if (p.y < turf) {
			// The turf turns from green to soil between y = -112 and -126, and its alpha runs out
			// at the lower edge.
			const double root = smoothstep(-112, -126, p.y);
			color = lerp(Color(0.2, 0.34, 0.1), Color(0.28, 0.17, 0.09), root) * (1 + 0.5 * Noise::soft(Vec3(p * 0.16f, 3)));
			color.a = float(smoothstep(-128, -124, p.y));
		}
		for (const Blade& blade : blades) {
			const float up = (p.y - blade.foot) / blade.tall;
			if (up < 0 || up > 1) continue;
			// The lean grows with the square of the height, so a blade leaves the ground upright.
			// Its half width is 0.6 of wide at the foot, 0.525 halfway up and 0 at the tip.
			const float off = p.x - blade.x - blade.lean * up * up, half = blade.wide * (1 - up) * (0.6f + up * 0.9f);
			if (std::abs(off) > half) continue;
			color = blade.color * (0.55 + 0.6 * up + (off < 0 ? 0.22 : -0.05));
			color.a = 1;
		}
		return color;
	});
}

}  // namespace

Picture Sights::effects() {
	Picture sheet(3 * CELL, 3 * CELL);
	auto fill = [&](int column, int row, const Picture& picture) { sheet.lay(picture, column * CELL, row * CELL); };
	fill(0, 0, puff()), fill(2, 0, glow()), fill(0, 1, chips()), fill(2, 1, crack(4, 3.2, 5));
	fill(0, 2, grass()), fill(1, 2, crack(7, 6.5, 9)), fill(2, 2, ring());
	return sheet;
}
