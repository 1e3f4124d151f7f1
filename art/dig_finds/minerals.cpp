/*
 * Shapes the minerals of the dig and lists them as icons, once as fine pieces for cards and once
 * as they lie in the wall. A mineral is either a lump, made of solids with a stuff that is
 * recoloured point by point, or a gem, mostly built of planes. The same maker serves both lists:
 * the card calls it once at size 1, while vein and gem_vein call it several times at smaller
 * sizes. Makers therefore scale all lengths by size and divide noise frequencies by it, so that a
 * crumb looks like the whole. Random numbers start from fixed seeds.
 */
#include "finds.h"

#include "gem.h"

#include "art/paint/noise.h"
#include "engine/base/random.h"

using namespace Solids;
using namespace Stuffs;

namespace {

// Lumps of metal as a river leaves them, or one as a card shows it.
Solid nugget(double size, double seed) { return rough(egg(Vec3(size, size * 0.78, size * 0.8)), size * 0.3, 1.4 / size, seed); }

using Lump = std::function<void(Thing&, double size, const Transform& at, int which)>;
// The same stuff twice: a fine piece, and crumbs of it as they lie in a vein.
void vein(Thing& thing, const Lump& lump) {
	struct Place {
		double x, y, size;
	};
	static constexpr Place PLACES[] = {{-0.5, 0.62, 0.76}, {0.68, 0.86, 0.56}, {0.5, -0.42, 0.74}, {-0.68, -0.7, 0.56}, {0.22, -1.24, 0.34}, {1.2, 0.22, 0.26}};
	// With the same seed for each metal, the crumbs of all veins lie and turn alike; which, from 0
	// to 5, is what varies their shapes.
	Random random(5);
	int which = 0;
	for (const Place& place : PLACES)
		lump(thing, place.size, {turned(Vec3(random.real(-0.4, 0.4), random.real(-0.5, 0.5), random.real(-0.5, 0.5))), {place.x, place.y, -place.size * 0.3}}, which++);
}

void lump_of(Thing& thing, const Solid& solid, const Stuff& stuff, const Transform& at, const Finish& finish = {}) {
	thing.put(solid.form(), stuff, at, finish);
}

void coal(Thing& thing, double size, const Transform& at, int which) {
	const Solid solid = chipped(egg(Vec3(size, size * 0.9, size * 0.8)), size * 0.3, 1.7 / size, which * 3.1);
	Stuff stuff = paint({0.1, 0.1, 0.13}, 0.16);
	stuff.shine = 1;
	lump_of(thing, solid, stuff, at, [size](Stuff& s, const Vec3& p) {
		const Noise::Cell cell = Noise::cells(p * (1.7 / size));
		// Squaring the dice keeps most faces dark: 0.5 gives only a quarter of the way to the pale
		// blue. Faces above 0.5 are also smoother and catch the light.
		s.color = lerp(Color(0.06, 0.06, 0.09), Color(0.5, 0.56, 0.72), cell.dice * cell.dice), s.rough = cell.dice > 0.5f ? 0.1f : 0.4f;
	});
}

void copper(Thing& thing, double size, const Transform& at, int which) {
	Solid solid = nugget(size * 0.62, which);
	for (int i = 0; i < 4; ++i) {
		// Steps of 1.7, a little over a quarter turn, spread four branches around the lump
		// unevenly; which turns them all, so that crumbs differ.
		const double angle = i * 1.7 + which;
		solid = join(solid, rod({0, 0, 0}, {std::cos(angle) * size * 0.85, std::sin(angle) * size * 0.85, 0.1 * size}, size * 0.28, size * 0.17), size * 0.16);
	}
	lump_of(thing, rough(solid, size * 0.1, 4 / size, which), metal({1, 0.62, 0.42}, 0.26), at, [size](Stuff& s, const Vec3& p) {
		// Where the noise passes 0.16 the patina sets in, full at 0.34. It takes the metal away
		// and roughens as it colours, or the green would gleam like copper.
		const double green = smoothstep(0.16, 0.34, Noise::clouds(p * (2.2 / size) + 4.0f, 4));
		s.color = lerp(s.color, Color(0.3, 0.85, 0.72), green), s.metal *= float(1 - green), s.rough += float(green) * 0.4f;
	});
}

// Kidney ore: round on round, rust in between.
void iron(Thing& thing, double size, const Transform& at, int which) {
	Random random(which + 3);
	Solid solid = ball(size * 0.6);
	for (int i = 0; i < 9; ++i) {
		const Vec3 way = normalized(Vec3(random.real(-1, 1), random.real(-0.9, 0.9), random.real(-0.2, 1)));
		solid = join(solid, ball(size * random.real(0.28, 0.42), way * (size * 0.56)), size * 0.05);
	}
	lump_of(thing, solid, metal({0.66, 0.64, 0.68}, 0.34), at, [size](Stuff& s, const Vec3& p) {
		// The edges are reversed: rust is full below 0.66 and gone above 0.9. The core ball has
		// radius 0.6 and the knobs reach 0.84 to 0.98, so rust gathers in the hollows and the tops
		// stay bare, with noise to blur the border.
		const double rust = smoothstep(0.9, 0.66, glm::length(p) / size + 0.25 * Noise::clouds(p * (3 / size), 3));
		s.color = lerp(s.color, Color(0.72, 0.27, 0.12), rust), s.metal *= float(1 - rust), s.rough += float(rust) * 0.5f;
	});
}

// Wires of it, curled like horns.
void silver(Thing& thing, double size, const Transform& at, int which) {
	lump_of(thing, nugget(size * 0.5, which + 9), metal({0.84, 0.89, 0.97}, 0.2), at);
	for (int k = 0; k < 3; ++k) {
		std::vector<Vec3> way;
		for (int i = 0; i <= 14; ++i) {
			// The wire winds 4.2 radians around the lump. Its distance grows from 0.38 to about
			// 0.71 of size near i = 11, and the cubic term then draws the end back to 0.68, which
			// gives the curl.
			const double turn = k * 2.1 + which + i * 0.3, far = size * (0.38 + 0.62 * i / 14 - 0.32 * std::pow(i / 14.0, 3));
			way.push_back({far * std::cos(turn), far * std::sin(turn), size * (0.3 - 0.02 * i)});
		}
		lump_of(thing, tube(way, size * 0.13), metal({0.9, 0.94, 1}, 0.14), at);
	}
}

void gold(Thing& thing, double size, const Transform& at, int which) {
	// Different offsets to which give the joined nuggets different seeds, so no two within a lump
	// are copies.
	Solid solid = join(nugget(size * 0.74, which + 2), nugget(size * 0.5, which + 5).at({size * 0.5, size * 0.28, size * 0.1}), size * 0.14);
	solid = join(solid, nugget(size * 0.4, which + 7).at({-size * 0.5, -size * 0.36, size * 0.2}), size * 0.12);
	lump_of(thing, solid, metal({1, 0.7, 0.16}, 0.2), at);
}

void platinum(Thing& thing, double size, const Transform& at, int which) {
	const Stuff stuff = metal({0.86, 0.97, 1}, 0.3);
	struct Cube {
		double x, y, z, half, turn;
	};
	for (const Cube& c : {Cube{0, 0, 0, 0.56, 0.4}, Cube{0.5, 0.46, 0.1, 0.34, 0.9}, Cube{-0.52, -0.36, 0.3, 0.32, 0.1}, Cube{0.44, -0.5, 0.24, 0.26, 1.3}}) {
		const Vec3 place = Vec3(c.x, c.y, c.z) * size;
		lump_of(thing, box(Vec3(c.half * size), size * 0.06).at(place, {0.5, c.turn + which, 0.2}), stuff, at);
	}
}

// A stone of one's own shape for each gem; in the wall three of them look out.
void gem_vein(Thing& thing, const std::function<void(Thing&, double, const Transform&)>& gem) {
	struct Place {
		double x, y, size, turn;
	};
	for (const Place& p : {Place{-0.3, 0.22, 0.92, 0.25}, Place{0.86, -0.42, 0.52, -0.5}, Place{-0.62, -0.96, 0.42, 0.7}})
		gem(thing, p.size, {turned(Vec3(-0.25, 0.3, p.turn)), {p.x, p.y, 0}});
}
// Scales first and places afterwards, so the position in at is not scaled: with size 0.5 and an
// unturned at of (1, 0, 0), the point (1, 0, 0) lands on (1.5, 0, 0).
Transform sized(const Transform& at, double size) { return at * Transform(Basis(float(size)), {0, 0, 0}); }

void cluster(Thing& thing, const Color& color, double size, const Transform& at, int count, double wide, double glow, double spread, uint64_t seed) {
	Random random(seed);
	for (int i = 0; i < count; ++i) {
		// The leans run evenly from -spread to spread: four crystals with 0.55 get -0.55, -0.18,
		// 0.18 and 0.55. A single one stands upright, which also avoids dividing by zero. The more
		// a crystal leans, the shorter it is.
		const double lean = (count == 1 ? 0 : (double(i) / (count - 1) - 0.5) * 2 * spread), length = size * (1.5 - 0.5 * std::abs(lean) - 0.12 * random.real());
		const Transform place = at * Transform(turned(Vec3(random.real(-0.1, 0.35), 0, -lean)), {lean * 0.3 * size, -0.8 * size, 0.06 * (i % 3) * size});
		Gem::crystal(wide * size * random.real(0.8, 1.15), length, 6, false, random.real(0, 1)).put(thing, color, glow, place);
	}
}
void quartz(Thing& thing, double size, const Transform& at) { cluster(thing, {1, 0.62, 0.74}, size, at, 4, 0.27, 0.42, 0.55, 4); }
void amethyst(Thing& thing, double size, const Transform& at) {
	cluster(thing, {0.66, 0.34, 1}, size, at, 6, 0.22, 0.36, 1.1, 8);
	// A lump of rock at -0.78, right where the crystals have their feet at -0.8, hides their flat
	// ends.
	lump_of(thing, rough(egg(Vec3(0.85, 0.3, 0.5) * size), 0.12 * size, 3 / size).at({0, -0.78 * size, 0}), paint({0.4, 0.36, 0.42}, 0.8), at);
}
void garnet(Thing& thing, double size, const Transform& at) {
	Gem gem;
	for (int i = 0; i < 12; ++i) {
		// i / 4 picks the axis that stays zero, the two low bits the signs of the others: i = 5
		// gives (1, 0, -1). That makes twelve like faces, each 0.92 from the centre.
		const int zero = i / 4, a = i & 1 ? 1 : -1, b = i & 2 ? 1 : -1;
		gem.plane(zero == 0 ? Vec3(0, a, b) : zero == 1 ? Vec3(a, 0, b) : Vec3(a, b, 0), 0.92);
	}
	gem.put(thing, {0.66, 0.05, 0.1}, 0.12, sized(at, size) * Transform(turned(Vec3(0.35, 0.3, 0)), {0, 0, 0}));
}
void amber(Thing& thing, double size, const Transform& at) {
	const Solid drop = join(ball(0.78 * size, {0, -0.22 * size, 0}), rod({0, 0, 0}, {0.14 * size, 1.05 * size, 0}, 0.5 * size, 0.08 * size), 0.3 * size);
	lump_of(thing, drop, gloss({1, 0.5, 0.04}, 0.3), at, [size](Stuff& s, const Vec3& p) {
		const Vec3 q = p / size;
		const double deep = smoothstep(-0.9, 0.8, q.y + 0.4 * Noise::clouds(q * 2.0f, 3) + 0.3 * q.x);
		s.color = lerp(Color(0.85, 0.26, 0.01), Color(1, 0.72, 0.14), deep), s.glow = float(0.2 + 0.25 * deep);
		// A gnat that stayed.
		const Vec2 gnat(q.x - 0.05f, q.y + 0.25f);
		// Taking the absolute x draws both wings with one ellipse. The test of q.z below keeps the
		// gnat to the front, and its comma puts the dimmed glow under the same if.
		const bool body = glm::length(gnat / Vec2(0.1, 0.2)) < 1, wing = glm::length((Vec2(std::abs(gnat.x) - 0.2f, gnat.y - 0.07f - std::abs(gnat.x) * 0.4f)) / Vec2(0.17, 0.07)) < 1;
		if (q.z > 0 && (body || wing)) s.color = body ? Color(0.12, 0.04, 0.01) : s.color * 0.5, s.glow *= 0.3f;
	});
}
void jade(Thing& thing, double size, const Transform& at) {
	// The inner can is longer than the bead is thick, 1 against 0.36, so the hole goes right
	// through.
	const Solid bead = cut(rough(can(1.0 * size, 0.36 * size, 0.3 * size), 0.05 * size, 1.5 / size), can(0.3 * size, size, 0.02 * size), 0.16 * size);
	Stuff stone = gloss({0.3, 0.72, 0.46}, 0.06);
	stone.rough = 0.14f;
	lump_of(thing, bead.at({0, 0, 0}, {PI / 2 - 0.2, 0, 0}), stone, at, [size](Stuff& s, const Vec3& p) {
		const float cloud = Noise::clouds(p * (1.6 / size) + 2.0f, 4);
		s.color = lerp(Color(0.14, 0.52, 0.32), Color(0.72, 0.92, 0.74), std::clamp(0.4 + 1.3 * cloud, 0.0, 1.0));
	});
}
void emerald(Thing& thing, double size, const Transform& at) {
	// Long, with cut corners.
	Gem gem;
	gem.plane({0, 0, 1}, 0.36);
	for (int i = 0; i < 8; ++i) {
		// Sides at left and right lie 0.72 out, top and bottom 1.12, the diagonals 1.02. Uncut,
		// the corners would reach 1.3 along the diagonal, so these planes do take them off.
		const double angle = i * TAU / 8, far = i % 2 ? 1.02 : i % 4 ? 1.12 : 0.72;
		const Vec3 out(std::cos(angle), std::sin(angle), 0);
		gem.plane(out, far);
		gem.plane(out + Vec3(0, 0, 0.7), (far + 0.08) * 0.82);
		gem.plane(out + Vec3(0, 0, 1.5), (far + 0.32) * 0.55);
		gem.plane(out - Vec3(0, 0, 1.1), far * 0.68);
	}
	gem.put(thing, {0.02, 0.7, 0.3}, 0.16, sized(at, size * 0.98));
}
void sapphire(Thing& thing, double size, const Transform& at) { Gem::cut(6, 0.95, 0.95, 2, PI / 6, 0.5).put(thing, {0.07, 0.26, 0.95}, 0.16, sized(at, size)); }
void ruby(Thing& thing, double size, const Transform& at) {
	// A heart's worth of red: pear-shaped, its point down.
	Gem gem;
	gem.plane({0, 0, 1}, 0.4);
	for (int i = 0; i < 11; ++i) {
		const double angle = -PI / 2 + (i + 0.5) * TAU / 11, down = std::max(0.0, -std::sin(angle));
		const Vec3 out(std::cos(angle), std::sin(angle), 0);
		// The sides next to the two lowest, drawn in to 0.78, meet in the point, about 1.19 below
		// the centre. The two lowest are pushed out to 1.16 to stay clear of it; at 0.86 they
		// would cut it off.
		const double far = 0.86 + (down > 0.9 ? 0.3 : down > 0.4 ? -0.08 : 0);
		gem.plane(out, far), gem.plane(out + Vec3(0, 0, 0.85), far * 0.76 + 0.08), gem.plane(out + Vec3(0, 0, 2.1), far * 0.43 + 0.24), gem.plane(out - Vec3(0, 0, 1), far * 0.7);
	}
	gem.put(thing, {0.95, 0.04, 0.12}, 0.2, sized(at, size));
}
void fireopal(Thing& thing, double size, const Transform& at) {
	lump_of(thing, egg(Vec3(1.08, 0.8, 0.5) * size), gloss({1, 0.35, 0.08}, 0.25), at, [size](Stuff& s, const Vec3& p) {
		const Vec3 q = p / size;
		const Noise::Cell fleck = Noise::cells(Vec3(q.x * 3.1f, q.y * 3.1f, 0.5f) + Noise::soft(q * 2.0f) * 0.6f);
		const Color FIRE[] = {{1, 0.25, 0.02}, {1, 0.62, 0.05}, {0.2, 0.9, 0.4}, {1, 0.12, 0.2}, {0.1, 0.75, 0.95}, {1, 0.42, 0.05}, {1, 0.85, 0.2}};
		// The 7 is the length of FIRE and has to follow it; the dice must stay below 1 for the
		// index to be valid. Towards the borders of the flecks the colours melt into orange.
		s.color = lerp(FIRE[int(fleck.dice * 7)], Color(1, 0.4, 0.08), smoothstep(0.12, 0.0, fleck.edge) * 0.8);
		s.glow = 0.2f + 0.3f * fleck.dice;
	});
}
void diamond(Thing& thing, double size, const Transform& at) {
	Gem::brilliant(1.1).put(thing, {0.72, 0.92, 1}, 0.26, sized(at, size) * Transform(turned(Vec3(0.25, 0.2, 0)), {0, 0, 0}), 1.2);
}
void starglass(Thing& thing, double size, const Transform& at) {
	Random random(2);
	for (int i = 0; i < 8; ++i) {
		const Transform place = at * Transform(turned(Vec3(0, 0, -i * TAU / 8)), {0, 0, 0});
		// Crystals with a single point begin at y = 0, so all eight rays start from the centre,
		// long and short in turn. The glowing ball laid below covers the place where they meet.
		Gem::crystal(0.17 * size, (i % 2 ? 0.72 : 1.25) * size, 4, false, 0.78).put(thing, i % 2 ? Color(0.75, 0.7, 1) : Color(0.45, 0.95, 1), 0.75, place, 0.5);
	}
	lump_of(thing, ball(0.3 * size), light({0.9, 1, 1}, 2), at);
	thing.shine(at * Vec3(0, 0, size), {0.5, 0.9, 1}, 8);
}
void hushstone(Thing& thing, double size, const Transform& at) {
	// It drinks light; only its rings give some back.
	lump_of(thing, egg(Vec3(0.86, 1.1, 0.7) * size), gloss({0.035, 0.03, 0.08}), at, [size](Stuff& s, const Vec3& p) {
		const float far = glm::length(Vec2(p.x, p.y * 0.8f) / float(size) - Vec2(0.08, 0.05));
		// The distance to the nearest ring; rings lie 1 / 4.2, about 0.24, apart. The next line
		// drops the one at distance 0, which would be a dot, and those on the back.
		const float ring = std::abs(far * 4.2f - std::round(far * 4.2f)) / 4.2f;
		const double line = smoothstep(0.035, 0.012, ring) * (far > 0.12f) * (p.z > 0);
		s.color = lerp(s.color, Color(0.5, 0.35, 1), line), s.glow = float(line * 1.1);
	});
}

// Exactly one of lump and gem is set in each entry; the lists below test lump and otherwise call
// gem.
struct Mineral {
	const char* name;
	Lump lump;
	std::function<void(Thing&, double, const Transform&)> gem;
};
// The place in this list is also the icon's cell, 0 to 17, so inserting a mineral moves all that
// follow on both sheets. The geode has its own cell, 20. The names are what FINDS is matched
// against.
const std::vector<Mineral>& all() {  // in the order of DigData::MINERALS
	static const std::vector<Mineral> minerals = {
		{"coal", coal, {}}, {"copper", copper, {}}, {"iron", iron, {}}, {"silver", silver, {}}, {"quartz", {}, quartz}, {"gold", gold, {}},
		{"garnet", {}, garnet}, {"amber", {}, amber}, {"jade", {}, jade}, {"emerald", {}, emerald}, {"amethyst", {}, amethyst},
		{"sapphire", {}, sapphire}, {"platinum", platinum, {}}, {"ruby", {}, ruby}, {"fireopal", {}, fireopal}, {"diamond", {}, diamond},
		{"starglass", {}, starglass}, {"hushstone", {}, hushstone},
	};
	return minerals;
}

}  // namespace

std::vector<Finds::Icon> Finds::minerals() {
	std::vector<Icon> icons;
	for (size_t i = 0; i < all().size(); ++i)
		icons.push_back({int(i), all()[i].name, [mineral = all()[i]](Thing& thing) {
			// Here a lump is shown straight, as variant 0, while a gem is tilted a little so that
			// its facets catch the light differently.
			if (mineral.lump) mineral.lump(thing, 1, {}, 0);
			else mineral.gem(thing, 1, {turned(Vec3(-0.2, 0.25, 0.08)), {0, 0, 0}});
		}});
	icons.push_back({20, "geode", geode});
	return icons;
}

std::vector<Finds::Icon> Finds::ores() {
	std::vector<Icon> icons;
	for (size_t i = 0; i < all().size(); ++i)
		icons.push_back({int(i), all()[i].name, [mineral = all()[i]](Thing& thing) {
			if (mineral.lump) vein(thing, mineral.lump);
			else gem_vein(thing, mineral.gem);
		}});
	icons.push_back({20, "geode", geode});
	return icons;
}

// A dull ball that broke open a little, and shows why one cracks them.
void Finds::geode(Thing& thing) {
	thing.pose({0.15, -0.25, 0});
	const Vec3 heart(0.08, 0.04, 0.85), wide(0.72, 0.58, 0.5);
	thing.put(cut(rough(egg({1.1, 0.98, 1}), 0.14, 2.2), egg(wide, heart), 0.04), paint({0.6, 0.52, 0.44}, 0.85), [=](Stuff& s, const Vec3& p) {
		// Measured in the hollow's own proportions, 1 is its wall: up to 1.04 the purple lining,
		// to 1.16 a pale band, beyond that the dull rock.
		const float in = glm::length((p - heart) / wide);
		if (in < 1.04f) s.color = {0.24, 0.06, 0.42}, s.rough = 0.3f;
		else if (in < 1.16f) s.color = {0.96, 0.93, 0.98};
		else s.color = s.color * (1 + 0.7 * Noise::clouds(p * 3.0f, 4));
	});
	Random random(3);
	for (int i = 0; i < 34; ++i) {
		// A turn of 2.4 radians and the root of i spread the 34 crystals evenly over the opening.
		// Their feet follow a bowl, lowest in the middle at -0.42 and rising by 0.32 towards the
		// rim.
		const double turn = i * 2.4, far = std::sqrt((i + 0.5) / 34);
		const Vec3 at = heart + Vec3(0.62 * far * std::cos(turn), 0.48 * far * std::sin(turn), -0.42 + 0.32 * far * far);
		// They look at each other, and at whoever opens it.
		const Vec3 way = normalized(Vec3(heart.x, heart.y, 1.5) - at), side = normalized(glm::cross(way, Vec3(0.1, 1, 0.2)));
		// The basis takes the crystal's y axis to way, which points to a spot in front of the
		// heart at z = 1.5. Every fourth crystal is paler.
		Gem::crystal(0.085, random.real(0.2, 0.34), 6).put(thing, i % 4 ? Color(0.6, 0.22, 1) : Color(0.95, 0.6, 1), 0.25, {Basis(side, way, glm::cross(side, way)), at});
	}
}
