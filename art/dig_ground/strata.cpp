/*
 * Paints one layer of the dig as a square of 1024 pixels and six tiles a side. stratum builds a
 * Patch, whose Relief and Random share a seed, runs the painter listed in STRATA and has the
 * result lit. A painter covers the square first, then may lay stones, threads, bones, crystals,
 * spikes or pipes over it, or cover again reading what is there. The Relief's noises repeat over
 * the square by themselves; bands, bricks and panels do so because their counts come out whole, so
 * changing TILES or those counts can open a seam.
 */
#include "ground.h"

#include "bits.h"

#include "art/paint/noise.h"

// Each stratum is known by its colour and by how it broke: crumbs, cracks, bands, plates, cobbles, columns, bones,
// facets, bricks, embers, rings, pipes.
namespace {

constexpr int SIDE = 1024, TILES = 6;

struct Patch {
	Relief relief;
	Random random;
	// Two seeds to a layer: layer 3, variant 1 gets 8, and layer 4, variant 0 gets 9. A variant 2
	// would share its seed with the next layer's first.
	Patch(int layer, int variant) : relief(SIDE, TILES, layer * 2 + variant + 1), random(layer * 2 + variant + 1) {}
	Vec2 anywhere() { return Bits::anywhere(random, TILES); }
};

double part(float v) { return std::clamp(double(v), 0.0, 1.0); }

void topsoil(Patch& patch) {
	Relief& r = patch.relief;
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		// Bending the place by noise frays the straight cell borders. The shift itself repeats
		// over the square, so the seam holds.
		const Vec2 bent = at + Vec2(r.soft(at, 1.5, 1), r.soft(at, 1.5, 2)) * 0.12f;
		const auto clod = r.cells(bent, 2.2, 3), crumb = r.cells(bent, 8, 4);
		const float soft = r.clouds(at, 0.8, 4, 5);
		s.height = 0.07f * float(smoothstep(0.0, 0.3, clod.edge)) + 0.022f * float(smoothstep(0.0, 0.3, crumb.edge)) * (0.5f + crumb.dice) + 0.05f * soft;
		s.color = lerp(Color(0.32, 0.2, 0.13), Color(0.54, 0.37, 0.24), part(0.45f + soft * 0.7f + (clod.dice - 0.5f) * 0.4f + (crumb.dice - 0.5f) * 0.3f));
	});
	for (int i = 0; i < 34; ++i)
		Bits::stone(r, patch.anywhere(), patch.random.real(0.05, 0.17), lerp(Color(0.4, 0.31, 0.24), Color(0.54, 0.44, 0.34), patch.random.real()), patch.random);
	for (int i = 0; i < 9; ++i) {
		const Vec2 at = patch.anywhere();
		const double way = patch.random.real(0.6, 2.5);
		Bits::thread(r, at, way, {.length = patch.random.real(1.6, 3.4), .radius = patch.random.real(0.045, 0.075), .color = {0.44, 0.29, 0.18}}, patch.random);
		// The thin threads start 0, 0.3 and 0.6 tiles along the thick one's first heading, each up
		// to a radian off it.
		for (int k = 0; k < 3; ++k)
			Bits::thread(r, at + Vec2(std::cos(way), std::sin(way)) * (0.3 * k), way + patch.random.real(-1, 1), {.length = patch.random.real(0.5, 1.3), .radius = 0.026, .color = {0.46, 0.31, 0.2}}, patch.random);
	}
	for (int i = 0; i < 3; ++i)
		Bits::thread(r, patch.anywhere(), patch.random.real(0, TAU), {.length = 0.75, .radius = 0.055, .color = {0.62, 0.34, 0.29}, .wind = 2.4, .gloss = 0.3, .rings = 16}, patch.random);
}

void clay(Patch& patch) {
	Relief& r = patch.relief;
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const Vec2 bent = at + Vec2(r.soft(at, 0.8, 1), r.soft(at, 0.8, 2)) * 0.3f;
		const auto plate = r.cells(bent, {0.85, 1.15}, 3);
		// Few features across and many down stretch the noise into long, level smears.
		const float smear = r.clouds(at + Vec2(0, 0.25f * r.soft(at, 0.7, 4)), {0.5, 3.2}, 3, 5), soft = r.clouds(at, 1.2, 3, 6);
		// The dark line ends 0.05 cells from the border while the height goes on rising until
		// 0.14, so a plate's rounded rim has the colour of the plate.
		const double crack = smoothstep(0.0, 0.05, plate.edge);
		s.height = 0.11f * float(smoothstep(-0.02, 0.14, plate.edge)) + 0.05f * smear + 0.05f * soft;
		s.color = lerp(Color(0.6, 0.27, 0.17), Color(0.84, 0.47, 0.31), part(0.5f + smear * 0.8f + (plate.dice - 0.5f) * 0.35f));
		s.color = lerp(Color(0.4, 0.15, 0.1), s.color, crack);
		s.gloss = 0.3f;
	});
	for (int i = 0; i < 16; ++i)
		Bits::stone(r, patch.anywhere(), patch.random.real(0.05, 0.12), {0.8, 0.6, 0.46}, patch.random, 0.2, 0.3);
}

void sandstone(Patch& patch) {
	Relief& r = patch.relief;
	// Old dunes: sets of fine bands, each set leaning its own way.
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const float bed = at.y + 0.22f * r.soft(at, 0.34, 1) + 0.06f * r.soft(at, 1.5, 2);
		// Six tiles over 1.5 make four sets, and floor_mod gives a set cut by the upper edge the
		// same number at the lower one.
		const float beds = bed / 1.5f;
		const int set = floor_mod(int(std::floor(beds)), 4);
		const float in = beds - std::floor(beds), lean = set % 2 ? 1.0f : -1.0f;
		// As many bands as come out even over the whole width.
		const float band = in * 9 + lean * at.x * (set == 2 ? 1.0f : 2.0f) + 0.35f * r.soft(at, 1.2, 3);
		// broad runs at a third of the bands, so their number over the width must divide by three:
		// 6 or 12 bands give 2 or 4 broad ones, and left meets right.
		const float fine = 0.5f + 0.5f * std::sin(band * float(TAU)), broad = 0.5f + 0.5f * std::sin(band * float(TAU) / 3 + float(set));
		const float grit = r.soft(at, 26, 4), worn = r.clouds(at, 0.9, 4, 5);
		// in is 0 at the top of a set, so the cut of 0.07 runs along there and is gone after a
		// fourteenth of the set.
		s.height = 0.035f * fine + 0.05f * broad + 0.04f * worn - 0.07f * std::max(0.0f, 1 - in * 14) + 0.006f * grit;
		s.color = lerp(Color(0.72, 0.5, 0.26), Color(0.97, 0.83, 0.55), part(0.3f + 0.3f * fine + 0.3f * broad + 0.4f * worn + 0.1f * grit));
		const auto hole = r.cells(at, 3, 6);
		if (hole.dice > 0.82f) s.height -= 0.07f * std::max(0.0f, 1 - glm::length(hole.away) * 5);
	});
}

void slate(Patch& patch) {
	Relief& r = patch.relief;
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const Vec2 bent = at + Vec2(0, 0.08f * r.soft(at, 0.6, 1));
		// Three rows of broken plates over each other.
		s.height = 0;
		float tone = 0;
		for (int i = 0; i < 3; ++i) {
			// Each pass has smaller plates and a kind of its own: 3 by 12 over the square, then 5
			// by 21, then 9 by 36.
			const auto plate = r.cells(bent, i == 0 ? Vec2(0.5, 2) : i == 1 ? Vec2(0.85, 3.5) : Vec2(1.5, 6), 2 + i);
			const float up = std::min(plate.edge * 9, 1.0f) * (0.3f + plate.dice);
			// The heights add up, coarse plates counting most. away.y grows downward, so it tips
			// each plate with its lower edge outward.
			s.height += up * (i == 0 ? 0.11f : i == 1 ? 0.07f : 0.035f) + plate.away.y * 0.05f;
			tone += (plate.dice - 0.5f) * (i == 0 ? 0.5f : 0.35f);
		}
		const float grain = r.clouds(at, {1, 9}, 3, 7);
		s.height += 0.012f * grain;
		s.color = lerp(Color(0.27, 0.35, 0.46), Color(0.62, 0.72, 0.84), part(0.42f + tone + 0.3f * grain));
		s.gloss = 0.38f;
	});
}

void sump(Patch& patch) {
	Relief& r = patch.relief;
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const float soft = r.clouds(at, 1, 4, 1), drip = r.clouds(at, {3.5, 0.6}, 3, 2);
		s.height = 0.07f * soft + 0.04f * drip;
		s.color = lerp(Color(0.08, 0.2, 0.22), Color(0.2, 0.42, 0.42), part(0.45f + soft * 0.7f + drip * 0.4f));
		s.gloss = 0.75f;
	});
	// The 26 large stones go down first, then 104 small ones.
	for (int i = 0; i < 130; ++i) {
		const double size = i < 26 ? patch.random.real(0.34, 0.55) : patch.random.real(0.1, 0.28);
		Bits::stone(r, patch.anywhere(), size, lerp(Color(0.16, 0.3, 0.32), Color(0.34, 0.5, 0.5), patch.random.real()), patch.random, 0.25, 0.75);
	}
	// Moss lies on whatever looks up.
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		// Must come after the stones, as s.height is what they and the first cover left. A height
		// of 0.3 gives 0.27 - 0.16 = 0.11 before the noise, a height of zero gives -0.16, so moss
		// gathers on high places.
		const float moss = r.clouds(at, 1.3, 3, 5) + s.height * 0.9f - 0.16f, tuft = r.soft(at, 17, 6);
		const double much = smoothstep(0.06, 0.2, moss + 0.08f * tuft);
		s.color = lerp(s.color, lerp(Color(0.16, 0.36, 0.12), Color(0.5, 0.66, 0.2), part(0.5f + tuft)), much * 0.85);
		s.height += float(much) * (0.02f + 0.012f * tuft);
		s.gloss = float(lerp(double(s.gloss), 0.1, much));
	});
}

void basalt(Patch& patch) {
	Relief& r = patch.relief;
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		// Columns seen from their ends, nearly regular.
		const auto column = r.cells(at + Vec2(0.05f * r.soft(at, 1.5, 1), 0.05f * r.soft(at, 1.5, 2)), {1.5, 1.67}, 3, 0.75f);
		const float level = 0.16f * column.dice, rim = float(smoothstep(0.0, 0.1, column.edge));
		const float turn = column.dice * 40;
		const float tilt = (column.away.x * std::cos(turn) + column.away.y * std::sin(turn)) * 0.16f;
		const float rough = r.clouds(at, 3.5, 4, 4);
		// rim multiplies level and tilt together, so columns of all heights drop to the same
		// joint.
		s.height = rim * (0.1f + level + tilt) + 0.03f * rough;
		const auto bubble = r.cells(at, 7, 5);
		const float hole = bubble.dice > 0.6f ? std::max(0.0f, 1 - glm::length(bubble.away) * 4) : 0;
		s.height -= 0.05f * hole;
		s.color = lerp(Color(0.2, 0.23, 0.22), Color(0.46, 0.5, 0.47), part(0.2f + 0.6f * column.dice + 0.35f * rough));
		// Joints turn fully dark, the middle of a bubble halfway.
		s.color = lerp(Color(0.13, 0.14, 0.14), s.color, rim * (1 - 0.5 * hole));
		s.gloss = 0.3f;
	});
}

void bonebeds(Patch& patch) {
	Relief& r = patch.relief;
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const auto lump = r.cells(at + Vec2(r.soft(at, 1.2, 1), r.soft(at, 1.2, 2)) * 0.15f, 2.4, 3);
		const float soft = r.clouds(at, 1, 4, 4), bed = r.clouds(at, {0.4, 3}, 3, 5);
		s.height = 0.05f * float(smoothstep(0.0, 0.3, lump.edge)) + 0.08f * soft + 0.03f * bed;
		s.color = lerp(Color(0.46, 0.39, 0.32), Color(0.7, 0.62, 0.5), part(0.45f + soft * 0.6f + bed * 0.5f + (lump.dice - 0.5f) * 0.2f));
	});
	const Color BONE(0.84, 0.77, 0.63);
	for (int i = 0; i < 4; ++i) {
		const Vec2 at = patch.anywhere();
		const double angle = patch.random.real(-0.5, 0.5), size = patch.random.real(0.5, 0.75);
		// Five ribs, 0.27 tiles apart along a line that leans by angle from straight down. The
		// outermost are 0.86 of the middle one's size, and every second set is turned round by
		// half a turn.
		for (int k = 0; k < 5; ++k) Bits::rib(r, at + Vec2(std::sin(angle), std::cos(angle)) * (0.27 * k), size * (1 - 0.07 * std::abs(k - 2)), angle - PI / 2 + PI * (i % 2), BONE);
	}
	for (int i = 0; i < 13; ++i) Bits::bone(r, patch.anywhere(), patch.random.real(0.4, 1.0), patch.random.real(0, TAU), BONE);
	for (int i = 0; i < 12; ++i) Bits::stone(r, patch.anywhere(), patch.random.real(0.05, 0.1), {0.88, 0.8, 0.64}, patch.random, 0.2);
}

void glimmer(Patch& patch) {
	Relief& r = patch.relief;
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const auto facet = r.cells(at, 1.6, 1), chip = r.cells(at, 4.2, 2);
		const float turn = facet.dice * 50, small = chip.dice * 50;
		// Each facet slopes in a direction drawn from its dice, so neighbours catch the sun
		// differently; the smaller chips break up the flat faces.
		s.height = 0.13f * (facet.away.x * std::cos(turn) + facet.away.y * std::sin(turn)) +
			0.05f * (chip.away.x * std::cos(small) + chip.away.y * std::sin(small)) + 0.07f * std::min(facet.edge * 4, 0.5f);
		s.color = lerp(Color(0.2, 0.17, 0.4), Color(0.37, 0.34, 0.66), part(0.2f + 0.5f * facet.dice + 0.25f * chip.dice));
		s.gloss = 0.55f;
		// Threads of light run between some of them.
		const float vein = 1 - std::min(facet.edge * 16, 1.0f), where = r.soft(at, 0.7, 3);
		// A vein follows the border between facets and is gone 1/16 of a cell from it. It shows
		// only where the slow noise passes 0.2, and its glow grows until 0.5, so the threads end
		// softly.
		if (vein > 0 && where > 0.2f) {
			const Color light = r.soft(at, 0.4, 4) > 0 ? Color(0.35, 0.95, 1) : Color(1, 0.45, 0.95);
			s.color = lerp(s.color, light, vein), s.glow = vein * float(smoothstep(0.2, 0.5, where)) * 0.55f;
		}
	});
	for (int i = 0; i < 26; ++i) {
		const Color color = i % 3 == 0 ? Color(1, 0.5, 0.95) : i % 3 == 1 ? Color(0.4, 0.9, 1) : Color(0.7, 0.55, 1);
		Bits::crystal(r, patch.anywhere(), patch.random.real(0.12, 0.3), patch.random.real(0, TAU), color, 0.35);
	}
}

void oldworks(Patch& patch) {
	Relief& r = patch.relief;
	// Dressed stone in courses, hacked with picks and black with soot.
	constexpr int COURSES = 8, BRICKS = 5;  // in all, and in each
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const Vec2 bent = at + Vec2(r.soft(at, 1.3, 1), r.soft(at, 1.3, 2)) * 0.05f;
		const float row = bent.y * COURSES / TILES;
		const int course = floor_mod(int(std::floor(row)), COURSES);
		// Each course slides by a fixed amount of its own, so the upright joints don't line up.
		// Wrapping the course and brick numbers keeps a brick cut by the edge the same on both
		// sides.
		const float along = bent.x * BRICKS / TILES + Noise::dot(course, 3, 7), in = along - std::floor(along);
		const int brick = floor_mod(int(std::floor(along)), BRICKS);
		// The dice takes no seed, so both variants share the same bricks; the bending, roughness
		// and soot come from the Relief and differ.
		const float dice = Noise::dot(brick, course, 5), rough = r.clouds(at, 3, 4, 3), soot = r.clouds(at, 0.6, 3, 4);
		const float edge = std::min(std::min(in, 1 - in) * 1.2f, 0.5f - std::abs(row - std::floor(row) - 0.5f)) * 0.75f;
		// Four strokes to a tile make 24 over the square and close at the seam. The dice chooses
		// the diagonal for each brick.
		const float pick = std::max(0.0f, std::sin((at.x + at.y * (dice > 0.5f ? 1.0f : -1.0f)) * float(TAU) * 4 + rough * 4));
		const float up = float(smoothstep(0.01, 0.09, edge + 0.04f * rough));
		// A missing brick: its place sinks to 0.05 below zero and keeps at least 0.6 of the
		// joint's dark colour.
		const bool gone = dice > 0.93f;
		s.height = up * (gone ? -0.05f : 0.07f + 0.05f * dice) + 0.04f * rough - 0.014f * pick * up;
		s.color = lerp(Color(0.4, 0.32, 0.24), Color(0.63, 0.53, 0.41), part(0.2f + 0.6f * dice + 0.6f * rough - 0.12f * pick));
		s.color = lerp(Color(0.24, 0.18, 0.14), s.color, up * (gone ? 0.4 : 1));
		s.color = lerp(s.color, Color(0.17, 0.14, 0.12), 0.65 * smoothstep(0.1, 0.45, soot));
	});
	// Spikes that held something.
	for (int i = 0; i < 12; ++i)
		r.stamp(patch.anywhere(), 0.12, 0, [&](Relief::Spot& s, const Vec2& p) {
			// The spike ends at 0.075 tiles and its rust at 1.5 times that, 0.1125, just within
			// the stamp's reach of 0.12.
			const float far = glm::length(p) / 0.075f;
			if (far > 1.5f) return;
			// Rust is full against the iron and has faded into the untouched stone at 1.5.
			if (far > 1) return void(s.color = lerp(Color(0.5, 0.22, 0.08), s.color, (far - 1) * 2));
			s.height = 0.24f + 0.05f * std::sqrt(1 - far * far), s.color = {0.5, 0.36, 0.28}, s.gloss = 0.5f;
		});
}

void furnace(Patch& patch) {
	Relief& r = patch.relief;
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const Vec2 bent = at + Vec2(r.clouds(at, 1.1, 3, 1), r.clouds(at, 1.1, 3, 2)) * 0.3f;
		const auto plate = r.cells(bent, 0.84, 3), shard = r.cells(bent, 2.6, 4);
		const float rough = r.clouds(at, 3, 4, 5), open = 0.5f + 0.9f * r.soft(at, 0.5, 6);
		// Wide cracks burn only where the slow noise opens them: nothing at 0.25 or less, all of
		// it from 0.6. Fine cracks never pass 0.35.
		const float heat = float(smoothstep(0.045, 0.0, plate.edge - 0.02f * open) * smoothstep(0.25, 0.6, open)), fine = float(smoothstep(0.05, 0.0, shard.edge)) * std::clamp(open * 0.4f - 0.1f, 0.0f, 0.35f);
		s.height = 0.1f * float(smoothstep(-0.02, 0.12, plate.edge)) + 0.035f * float(smoothstep(0.0, 0.15, shard.edge)) + 0.07f * rough;
		s.color = lerp(Color(0.26, 0.12, 0.1), Color(0.5, 0.25, 0.18), part(0.35f + 0.7f * rough + 0.4f * (plate.dice - 0.5f)));
		const float ember = std::max(heat, fine);
		// Colour goes by heat squared and leaves fine out, so fine cracks stay red while the
		// hottest wide ones turn yellow.
		s.color = lerp(s.color, lerp(Color(1, 0.22, 0.02), Color(1, 0.75, 0.25), heat * heat), ember);
		s.glow = ember * (0.25f + 0.5f * heat), s.gloss = 0.2f;
	});
}

void hush(Patch& patch) {
	Relief& r = patch.relief;
	// Smooth and heavy; rings run out from nowhere, as if a sound had set in stone.
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const Vec2 bent = at + Vec2(r.soft(at, 0.7, 1), r.soft(at, 0.7, 2)) * 0.25f;
		const auto body = r.cells(bent, 0.67, 3);
		// Rings are counted from the body's middle, 5.5 to a cell's length, and the dice shifts
		// where they begin. fade levels them before the border, where the rings of two bodies
		// would clash.
		const float far = glm::length(body.away), ring = 0.5f + 0.5f * std::cos((far * 5.5f - body.dice) * float(TAU));
		const float fade = float(smoothstep(0.0, 0.16, body.edge)), grain = r.clouds(at, 5, 3, 4);
		s.height = 0.3f * std::exp(-2.2f * far * far) + 0.02f * ring * fade;
		s.color = lerp(Color(0.13, 0.15, 0.25), Color(0.27, 0.32, 0.46), part(0.25f + 0.3f * body.dice + 0.22f * ring * fade + 0.2f * grain));
		s.gloss = 0.45f;
		const auto speck = r.cells(at, 2.5, 5);
		if (speck.dice > 0.9f) {
			// A point 1/22 of a cell in radius: with 15 cells across the square, about three
			// pixels.
			const float star = std::max(0.0f, 1 - glm::length(speck.away) * 22);
			s.color = lerp(s.color, Color(0.7, 0.85, 1), star), s.glow = star * 0.9f;
		}
	});
}

void basement(Patch& patch) {
	Relief& r = patch.relief;
	// A cellar wall: cast panels, screwed on, stained under every seam.
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		// at.y stays below six, so there are four rows; an even number keeps the shifted and
		// unshifted ones alternating across the seam.
		const int row = int(std::floor(at.y / 1.5f));
		const float x = at.x + (row % 2 ? 1.0f : 0.0f), in_x = x / 2 - std::floor(x / 2), in_y = at.y / 1.5f - std::floor(at.y / 1.5f);
		const float edge = std::min(std::min(in_x, 1 - in_x) * 2, std::min(in_y, 1 - in_y) * 1.5f);
		// Panels are two tiles wide, three to a row. In a shifted row x runs up to 7, so the
		// fourth number wraps to 0 and a panel cut by the edge has one dice on both sides.
		const float dice = Noise::dot(floor_mod(int(std::floor(x / 2)), 3), row, 3);
		const float cast = r.clouds(at, 2, 4, 1), pore = r.cells(at, 6, 2).dice > 0.8f ? std::max(0.0f, 1 - glm::length(r.cells(at, 6, 2).away) * 6) : 0;
		const float up = float(smoothstep(0.0, 0.06, edge - 0.025f));
		s.height = up * (0.12f + 0.05f * dice) + 0.03f * cast - 0.03f * pore;
		const float run = r.clouds(at, {4, 0.35}, 3, 3) + 0.25f - in_y * 0.7f;  // rust that ran down
		s.color = lerp(Color(0.55, 0.52, 0.47), Color(0.8, 0.76, 0.69), part(0.5f + 0.5f * cast + 0.35f * (dice - 0.5f)));
		s.color = lerp(s.color, Color(0.62, 0.4, 0.24), 0.55 * smoothstep(0.05, 0.5, run));
		s.color = lerp(Color(0.2, 0.18, 0.17), s.color, up);
		// Folding both ways puts a screw in each corner of the panel, 0.16 tiles from both sides.
		const Vec2 corner(std::min(in_x, 1 - in_x) * 2 - 0.16f, std::min(in_y, 1 - in_y) * 1.5f - 0.16f);
		if (const float far = glm::length(corner) / 0.055f; far < 1.4f)
			s.height += far < 1 ? 0.04f * std::sqrt(1 - far * far) : -0.02f, s.color = far < 1 ? Color(0.7, 0.72, 0.74) : s.color * 0.6, s.gloss = 0.6f;
	});
	// Pipes across, cables down.
	for (int i = 0; i < 2; ++i) {
		// Drawn outside the cover, since one height must hold for the whole pipe. The thinner pipe
		// comes second and so lies over the first where they overlap.
		const float y = float(patch.random.real(0, TILES)), radius = i ? 0.13f : 0.2f;
		const Color paint = i ? Color(0.85, 0.45, 0.2) : Color(0.45, 0.62, 0.6);
		r.cover([&](Relief::Spot& s, const Vec2& at) {
			float off = std::abs(at.y - y);
			// The shorter way round: with the pipe at 5.9, a spot at 0.1 is 5.8 away directly but
			// 0.2 across the seam.
			off = std::min(off, TILES - off);
			// Joints sit at 1.5 and 4.5, each 0.24 tiles wide and 1.3 times as thick as the pipe.
			const float joint = std::abs(at.x / 3 - std::floor(at.x / 3) - 0.5f) * 3 < 0.12f ? 1.3f : 1.0f;
			const float across = off / (radius * joint);
			// Close beside the pipe the wall sinks by up to 0.012, which sets the pipe off;
			// further away it is left as it was.
			if (across >= 1) return void(s.height -= 0.03f * std::max(0.0f, 1.4f - across));
			// Sets the height rather than adding to it, so panels and screws vanish under the
			// round of the pipe.
			s.height = 0.22f + radius * joint * std::sqrt(1 - across * across);
			const float worn = r.clouds(at, 2.5, 4, 20 + i);
			s.color = worn > 0.2f ? Color(0.46, 0.27, 0.16) : joint > 1 ? Color(0.62, 0.6, 0.56) : paint;
			s.gloss = worn > 0.2f ? 0.1f : 0.5f;
		});
	}
	for (int i = 0; i < 3; ++i)
		Bits::thread(r, patch.anywhere(), PI / 2, {.length = 4.5, .radius = 0.05, .color = i % 2 ? Color(0.14, 0.14, 0.16) : Color(0.6, 0.12, 0.1), .wind = 0.5, .gloss = 0.6, .level = 0.22}, patch.random);
}

struct Stratum {
	void (*work)(Patch&);
	Relief::Light light;
};
// The index is the layer, in the order of KEYS in main.cpp. An empty light takes the defaults of
// Relief::Light; a stratum that needs its own gets it here.
const Stratum STRATA[] = {
	{topsoil, {}}, {clay, {}}, {sandstone, {}}, {slate, {}}, {sump, {}}, {basalt, {}},
	{bonebeds, {}}, {glimmer, {}}, {oldworks, {}}, {furnace, {}}, {hush, {}}, {basement, {}},
};

}  // namespace

// layer must be 0 to 11, as it indexes the table directly.
Picture Ground::stratum(int layer, int variant) {
	Patch patch(layer, variant);
	STRATA[layer].work(patch);
	return patch.relief.lit(STRATA[layer].light);
}
