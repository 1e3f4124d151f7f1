/*
 * Paints the sheet of fills, four by four squares of 512 pixels, fourteen of them used. Eleven
 * come from patch, which makes a Relief and a Random from one seed, lets a painter set height,
 * colour, gloss and glow, and has the result lit. A painter covers the square first and lays
 * stones, bones or crystals afterwards, since a later cover would overwrite them. grain skips the
 * lighting and stores three noises as red, green and blue, while loose and plug are solid scenes
 * sharing one lamp and sky.
 */
#include "ground.h"

#include "bits.h"

#include "art/paint/diorama.h"
#include "art/paint/noise.h"
#include "art/paint/parallel.h"

namespace {

// Pixels and tiles along a side: about 171 pixels to a tile, the same scale as 1024 over 6 in
// strata.cpp. timber counts on exactly three tiles.
constexpr int SIDE = 512, TILES = 3;

// Sums of noise can run past either end; held to 0 to 1, a blend stays between its two colours.
double part(float v) { return std::clamp(double(v), 0.0, 1.0); }

// Chiselled blocks with salt and pepper in them: the same in every stratum, and always harder than it.
void granite(Relief& r, Random&) {
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		// The last number picks a noise of its own, so the four patterns don't line up. Relief
		// rounds to whole cells over the square: 1.34 * 3 is 4.02, so four blocks across.
		const auto block = r.cells(at, 1.34, 1), chip = r.cells(at, 3.4, 2), grain = r.cells(at, 17, 3), fleck = r.cells(at, 9, 4);
		const float turn = block.dice * 40, small = chip.dice * 40;
		// The offset from a cell's middle, taken along a direction drawn from its dice, makes a
		// flat slope. 40 radians are over six turns, so cells with nearly the same dice still face
		// different ways.
		s.height = 0.13f * float(smoothstep(0.0, 0.1, block.edge)) + 0.12f * (block.away.x * std::cos(turn) + block.away.y * std::sin(turn)) +
			0.05f * (chip.away.x * std::cos(small) + chip.away.y * std::sin(small));
		s.color = lerp(Color(0.56, 0.53, 0.54), Color(0.8, 0.76, 0.76), part(block.dice));
		if (fleck.dice > 0.6f) s.color = lerp(s.color, Color(0.86, 0.64, 0.6), smoothstep(0.5, 0.25, glm::length(fleck.away)));
		const double speck = smoothstep(0.46, 0.3, glm::length(grain.away));
		if (grain.dice > 0.72f) s.color = lerp(s.color, Color(0.24, 0.22, 0.26), speck);
		else if (grain.dice < 0.16f) s.color = lerp(s.color, Color(0.96, 0.95, 0.93), speck);
		// Comes after the flecks and grains, so that they don't cross the dark joints.
		s.color = lerp(Color(0.2, 0.18, 0.2), s.color, smoothstep(0.0, 0.07, block.edge));
		s.gloss = 0.45f;
	});
}

void gravel(Relief& r, Random& random) {
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		s.height = -0.1f + 0.05f * r.clouds(at, 2, 3, 1);
		s.color = lerp(Color(0.2, 0.15, 0.11), Color(0.36, 0.28, 0.2), part(0.5f + r.clouds(at, 5, 3, 2)));
	});
	const Color TONES[] = {{0.72, 0.62, 0.48}, {0.58, 0.54, 0.5}, {0.82, 0.75, 0.64}, {0.56, 0.43, 0.33}, {0.48, 0.5, 0.53}};
	for (int i = 0; i < 420; ++i)
		Bits::stone(r, Bits::anywhere(random, TILES), i < 200 ? random.real(0.06, 0.1) : random.real(0.09, 0.17), TONES[i % 5], random, 0.25, 0.25);
}

void lava(Relief& r, Random&) {
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const Vec2 bent = at + Vec2(r.clouds(at, 0.67, 3, 1), r.clouds(at, 0.67, 3, 2)) * 0.5f;
		const auto skin = r.cells(bent, {1, 1.34}, 3);
		// Crust is missing at a cell's border and whole from 0.34 inward: edge 0.3 with no flow
		// gives about 0.86. Cells with a dice of 0.3 or less get a quarter of that and stay mostly
		// molten.
		const float flow = r.clouds(bent, {1.4, 3}, 4, 4), crust = float(smoothstep(0.17, 0.34, skin.edge + 0.14f * flow)) * (skin.dice > 0.3f ? 1 : 0.25f);
		s.height = 0.1f * crust;
		const double heat = part(0.62f + 0.6f * flow);
		s.color = lerp(lerp(Color(0.95, 0.2, 0.02), Color(1, 0.5, 0.06), heat), Color(1, 0.88, 0.42), heat * heat * heat * 0.8);
		s.color = lerp(s.color, Color(0.3, 0.08, 0.05), crust * 0.86);
		// Bare melt glows at 0.65, whole crust at 0.065; lit multiplies this by the spot's colour.
		s.glow = 0.65f * (1 - 0.9f * crust);
	});
}

// Light that water has bundled.
void water(Relief& r, Random&) {
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const Vec2 bent = at + Vec2(r.soft(at, 1, 1), r.soft(at, 1, 2)) * 0.22f;
		// The borders of two cell patterns make the bright net. On a border the first adds 0.85, a
		// tenth of a cell away about 0.23. A constant shift of 0.13 leaves the repeat intact.
		const float a = r.cells(bent, 2, 3).edge, b = r.cells(bent + 0.13f, 1.34, 4).edge;
		const double net = part(0.85f * std::exp(-a * 13) + 0.6f * std::exp(-b * 12)), deep = part(0.5f + 0.7f * r.clouds(at, 0.67, 3, 5));
		s.color = lerp(lerp(Color(0.03, 0.24, 0.34), Color(0.08, 0.42, 0.5), deep), Color(0.62, 0.96, 0.95), net * 0.8);
		s.glow = 0.12f + float(net) * 0.3f, s.gloss = 0;
	});
}

// Pit props: each tile a frame of its own, since a trap drops them one by one.
void timber(Relief& r, Random& random) {
	// One throw for each tile, made before cover: its rows run in parallel, and a draw in there
	// would depend on which place came first.
	std::array<float, 9> dice;
	for (float& d : dice) d = float(random.real());
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		// cover passes pixel centres, from about 0.003 to 2.997, so dropping the fraction gives 0
		// to 2 and the index below stays within nine.
		const Vec2i tile(at);
		const Vec2 in = at - Vec2(tile);
		const float own = dice[tile.y * 3 + tile.x];
		const float rim = std::min({in.x, in.y, 1 - in.x, 1 - in.y});
		// Two boards lie on the front, between posts at the sides.
		const bool post = std::min(in.x, 1 - in.x) < 0.15f;
		// Three strips to a tile; seam is the way to the nearest strip border, in tiles. At in.y
		// 0.4 board is 1.2, and seam 0.2 / 3, about 0.07.
		const float board = in.y * 3, seam = std::min(board - std::floor(board), 1 - board + std::floor(board)) / 3;
		// Swapping the axes turns the same streaks upright for the posts.
		const Vec2 along = post ? Vec2(at.y, at.x) : at;
		const float grain = r.clouds(along + Vec2(0, post ? 0 : std::floor(board) * 0.31f), {1.4, 13}, 3, post ? 1 : 2), ring = r.soft(along, Vec2(0.67, 4), 3);
		const float lines = 0.5f + 0.5f * std::sin((ring * 3 + along.y * 9) * float(TAU));
		s.height = post ? 0.2f : 0.1f + 0.03f * own;
		// The distance to the nearest border of the piece itself: a post ends at the tile's rim
		// and 0.15 inward, a board at its seams and where the post begins.
		const float edge = post ? std::min({rim, std::abs(std::min(in.x, 1 - in.x) - 0.15f)}) : std::min(seam, std::abs(std::min(in.x, 1 - in.x) - 0.15f));
		s.height *= float(smoothstep(0.0, 0.035, edge));
		s.height += 0.012f * grain + 0.006f * lines;
		s.color = lerp(Color(0.4, 0.23, 0.11), post ? Color(0.82, 0.56, 0.3) : Color(0.72, 0.47, 0.25), part(0.5f + 0.6f * grain + 0.25f * lines + 0.25f * (own - 0.5f)));
		s.color = lerp(Color(0.14, 0.08, 0.05), s.color, smoothstep(0.0, 0.03, edge));
		// Iron nails.
		const Vec2 nail(std::min(in.x, 1 - in.x) - 0.075f, board / 3 - std::floor(board) / 3 - 1 / 6.0f);
		if (const float far = glm::length(nail) / 0.026f; far < 1)
			s.height = 0.24f + 0.03f * std::sqrt(1 - far * far), s.color = {0.42, 0.4, 0.42}, s.gloss = 0.6f;
	});
}

void crystal(Relief& r, Random& random) {
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const auto facet = r.cells(at, 2.7, 1);
		s.height = 0.05f * facet.dice;
		s.color = lerp(Color(0.1, 0.06, 0.26), Color(0.26, 0.15, 0.52), part(facet.dice)), s.gloss = 0.5f;
	});
	const Color TONES[] = {{0.38, 0.47, 0.8}, {0.46, 0.43, 0.82}, {0.34, 0.41, 0.72}};  // as the rock: gems are what shines
	for (int i = 0; i < 190; ++i) {
		// They lean together in bunches.
		const Vec2 at = Bits::anywhere(random, TILES);
		// With y downward, minus a quarter turn points up. The slow noise gives neighbours nearly
		// the same lean, and the draw adds up to half a radian either way.
		const double lean = -PI / 2 + 1.1 * r.soft(at, 0.67, 5) + random.real(-0.5, 0.5);
		Bits::crystal(r, at, i < 90 ? random.real(0.2, 0.4) : random.real(0.4, 0.62), lean, TONES[i % 3], 0);
	}
}

void bone(Relief& r, Random& random) {
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		s.height = 0.05f * r.clouds(at, 2, 4, 1) - 0.1f;
		s.color = lerp(Color(0.24, 0.17, 0.12), Color(0.46, 0.36, 0.26), part(0.5f + r.clouds(at, 3, 3, 2)));
	});
	const Color TONES[] = {{0.98, 0.93, 0.8}, {0.9, 0.82, 0.66}, {0.95, 0.88, 0.72}};
	for (int i = 0; i < 12; ++i) Bits::rib(r, Bits::anywhere(random, TILES), random.real(0.35, 0.55), random.real(0, TAU), TONES[i % 3]);
	for (int i = 0; i < 56; ++i) Bits::bone(r, Bits::anywhere(random, TILES), random.real(0.4, 0.95), random.real(0, TAU), TONES[i % 3]);
}

// Nothing cuts this: dark plates that fit without a gap.
void floor(Relief& r, Random&) {
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const auto block = r.cells(at, {0.67, 1}, 1), scar = r.cells(at, 5, 2);
		const float rough = r.clouds(at, 2, 4, 3);
		s.height = 0.12f * float(smoothstep(0.0, 0.12, block.edge)) + 0.03f * rough + 0.05f * (block.dice - 0.5f);
		s.color = lerp(Color(0.13, 0.13, 0.17), Color(0.28, 0.28, 0.35), part(0.35f + 0.4f * block.dice + 0.4f * rough));
		// The scratch follows the diagonal on which the two offsets cancel and is gone where their
		// sum reaches 1/14. Cells with a dice up to 0.85 have none.
		if (scar.dice > 0.85f) s.color = s.color.lightened(0.25 * std::max(0.0f, 1 - std::abs(scar.away.x + scar.away.y) * 14));
		s.gloss = 0.62f;
	});
}

// The inside of a geode, as it were: what a hollow is lined with.
void shell(Relief& r, Random&) {
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const auto tooth = r.cells(at, 4, 1), big = r.cells(at, 1.34, 2);
		const float turn = tooth.dice * 40;
		// Each a little pyramid of its own.
		const Vec2 q(tooth.away.x * std::cos(turn) + tooth.away.y * std::sin(turn), tooth.away.y * std::cos(turn) - tooth.away.x * std::sin(turn));
		// The greatest of three widths, sixty degrees apart, is a six-sided distance, so the
		// height falls in flat faces from the middle. With q at (0.2, 0) the widths are 0.2, 0.1
		// and 0.1, and up is 0.32.
		const float up = std::max(0.0f, 0.52f - std::max({std::abs(q.x), std::abs(q.x * 0.5f + q.y * 0.87f), std::abs(q.x * 0.5f - q.y * 0.87f)}));
		s.height = 0.3f * up + 0.05f * float(smoothstep(0.0, 0.3, big.edge));
		s.color = lerp(lerp(Color(0.3, 0.3, 0.52), Color(0.66, 0.8, 0.92), part(up * 2)), Color(0.75, 0.55, 0.95), 0.5 * big.dice);
		s.gloss = 0.75f, s.glow = 0.1f * up;
	});
}

void rubble(Relief& r, Random& random) {
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		s.height = -0.1f, s.color = lerp(Color(0.14, 0.1, 0.08), Color(0.28, 0.2, 0.15), part(0.5f + r.clouds(at, 4, 3, 1)));
	});
	for (int i = 0; i < 170; ++i)
		Bits::stone(r, Bits::anywhere(random, TILES), random.real(0.1, 0.22), lerp(Color(0.34, 0.26, 0.2), Color(0.54, 0.43, 0.32), random.real()), random, 0.9);
}

// Grooves of the bit, in curves as it swung.
void wall(Relief& r, Random&) {
	r.cover([&](Relief::Spot& s, const Vec2& at) {
		const auto bite = r.cells(at, {1, 1.34}, 1);
		// The rings are centred 0.8 cells above the middle of the bite, so it is mostly arcs that
		// cross a cell.
		const float rough = r.clouds(at, 2, 4, 2), far = glm::length(bite.away + Vec2(0, 0.8f));
		const float groove = 0.5f + 0.5f * std::sin((far * 4.5f + 0.3f * rough) * float(TAU));
		// Grooves die out towards the border, where the arcs of two bites would clash.
		const float deep = groove * float(smoothstep(0.0, 0.2, bite.edge));
		s.height = 0.022f * deep + 0.07f * rough;
		const double tone = 0.68 + 0.1 * deep + 0.2 * rough;
		s.color = Color(tone, tone, tone);
	});
}

// Data rather than a lit picture: red holds slow clouds, green the distance to a crack, zero on it
// and full from half a cell, and blue fine grit. The Relief serves for its seamless noise alone.
Picture grain() {
	const Relief r(SIDE, TILES, 77);
	Picture picture(SIDE, SIDE);
	in_parallel(SIDE, [&](int y) {
		for (int x = 0; x < SIDE; ++x) {
			const Vec2 at = Vec2(x, y) * (float(TILES) / SIDE);
			const auto crack = r.cells(at + Vec2(r.soft(at, 2, 8), r.soft(at, 2, 9)) * 0.1f, 2, 2);
			picture.set(x, y, Color(part(0.5f + 0.7f * r.clouds(at, 1.34, 5, 1)), part(crack.edge * 2), part(0.5f + 0.5f * r.soft(at, 24, 3))));
		}
	});
	return picture;
}

// In the light of all ground.
Picture shot(Diorama& scene, double tall) {
	scene.lamp_panel({-3.5, 4, 4}, {0, 0, 0}, 2, 2, {1, 0.92, 0.8}, 13);
	scene.sky = [](const Vec3& way) { return Vec3(0.42f, 0.42f, 0.46f) * (way.y * 0.7f + 1.0f); };
	return scene.shoot({.at = {0, 0, 9}, .field = 0, .tall = tall}, SIDE, SIDE, 64).developed({}, SIDE, SIDE);
}

Picture loose() {
	Diorama scene;
	auto boulder = Form::cast(Vec3(-1.4f), Vec3(1.4f), [](const Vec3& p) {
		const Noise::Cell chip = Noise::cells(p * 1.5f + 3.0f);
		// Adding to a distance moves the surface inward, so the chip term cuts grooves: 0.2 * 0.4
		// = 0.08 on a cell's border, nothing from an edge of 0.25 on.
		return Distance::box(p, {0.86f, 0.8f, 0.8f}, 0.34f) + 0.16f * Noise::soft(p * 1.3f) + 0.2f * (0.4f - std::min(chip.edge * 1.6f, 0.4f)) + 0.05f * Noise::clouds(p * 4.0f, 3);
	}, 0.03f, 0.5f);
	scene.put(boulder, Stuff::paint({0.6, 0.52, 0.45}, 0.8), {turned(Vec3(0.3, 0.5, 0.2)), {0, 0, 0}}, [](Stuff& stuff, const Vec3& p) {
		stuff.color = lerp(Color(0.42, 0.38, 0.36), Color(0.7, 0.66, 0.62), part(0.5f + Noise::clouds(p * 2.0f, 4)));
	});
	return shot(scene, 2.5);
}

// The one at the bottom of everything: brass and black rubber, with a ring to pull.
Picture plug() {
	Diorama scene;
	// The quarter turn brings the flat ends of the cans round to the camera at z 9. In facing *
	// at(...) the shift comes before the turn, so its y is height towards the viewer.
	const Transform facing(turned(Vec3(PI / 2, 0, 0)), {0, 0, 0});
	scene.put(Form::box({1, 1, 0.1}, 0.02f), Stuff::paint({0.78, 0.74, 0.66}, 0.6), Transform::at({0, 0, -0.25}), [](Stuff& stuff, const Vec3& p) {
		stuff.color = stuff.color * (1 + 0.4 * Noise::clouds(p * 3.0f, 4));
	});
	auto brass = [](Stuff& stuff, const Vec3& p) {
		const float tarnish = Noise::clouds(p * 4.0f, 4);
		stuff.rough += 0.3f * std::max(0.0f, tarnish);
		stuff.color = lerp(stuff.color, Color(0.35, 0.55, 0.45), 0.7 * smoothstep(0.2, 0.45, tarnish));
	};
	scene.put(Form::can(0.93f, 0.12f, 0.06f), Stuff::metal_of({0.9, 0.68, 0.32}, 0.28), facing * Transform::at({0, -0.08, 0}), brass);
	scene.put(Form::can(0.74f, 0.2f, 0.1f), Stuff::paint({0.07, 0.07, 0.08}, 0.35), facing * Transform::at({0, 0.02, 0}));
	scene.put(Form::can(0.3f, 0.1f, 0.04f), Stuff::metal_of({0.9, 0.68, 0.32}, 0.25), facing * Transform::at({0, 0.24, 0}), brass);
	auto ring = Form::make({-0.5, -0.1, -0.5}, {0.5, 0.1, 0.5}, [](const Vec3& p) { return Distance::ring(p, 0.36f, 0.07f); });
	scene.put(ring, Stuff::metal_of({0.92, 0.9, 0.86}, 0.16), Transform(turned(Vec3(PI / 2 + 0.25, 0, 0)), {0, -0.3, 0.5}));
	// Spaced evenly at radius 0.84, between the rubber's 0.74 and the brass rim at 0.93.
	for (int i = 0; i < 8; ++i)
		scene.put(Form::ball(0.05f), Stuff::metal_of({0.75, 0.6, 0.36}, 0.3), Transform::at({0.84 * std::cos(i * TAU / 8), 0.84 * std::sin(i * TAU / 8), 0.05}));
	return shot(scene, 2);
}

// One seed feeds both the noises and the draws. The painter has to finish before lit, which looks
// at neighbouring spots for shade and glow.
Picture patch(void (*work)(Relief&, Random&), int seed) {
	Relief relief(SIDE, TILES, seed);
	Random random(seed);
	work(relief, random);
	return relief.lit({});
}

}  // namespace

// In the order of DigArt::Fill.
Picture Ground::fills() {
	const std::function<Picture()> FILLS[] = {
		[] { return patch(granite, 41); }, [] { return patch(gravel, 42); }, [] { return patch(lava, 43); }, [] { return patch(water, 44); },
		[] { return patch(timber, 45); }, [] { return patch(crystal, 46); }, [] { return patch(bone, 47); }, [] { return patch(floor, 48); },
		[] { return patch(shell, 49); }, [] { return patch(rubble, 50); }, loose, plug,
		[] { return patch(wall, 51); }, grain,
	};
	Picture sheet(SIDE * 4, SIDE * 4);
	// Left to right, then down: grain, with i = 13, lands in column 1 of row 3, at 512, 1536. The
	// list may grow to sixteen before the sheet is full.
	for (int i = 0; i < int(std::size(FILLS)); ++i) sheet.lay(FILLS[i](), i % 4 * SIDE, i / 4 * SIDE);
	return sheet;
}
