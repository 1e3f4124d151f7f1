/*
 * Sews the puppets from a table of recipes. Each recipe holds measures and two functions, one for
 * what belongs to the head and one for the belly; sewn() runs them on two builders of equal radii
 * and mouth, adds the eyes, and moves the meshes from the pillow's middle to where they are used:
 * the head around its hinge, the belly onto the floor. BeastKind::of() does this once for all rows
 * and then hands out the same kinds.
 */
#include "src/words/pantry/beast_kinds.h"

#include "src/words/pantry/beast_build.h"

namespace {

constexpr Color BLACK_FELT = PlushBuild::DARK, WHITE_FELT(0.97, 0.95, 0.9), CREAM(0.98, 0.9, 0.74), PINK(0.98, 0.62, 0.66), BEAK(1.0, 0.6, 0.14),
	TONGUE(0.98, 0.4, 0.46);
constexpr auto BEAD = PlushBuild::BEAD;
const Vec3 UP(0, 1, 0), AHEAD(0, 0, 1);

// What a recipe tells beside what it sews.
struct Face {
	// Spread and height give a direction from the pillow's middle, whose z is 1; on() finds the
	// skin there. Size is a radius in the pillow's units.
	double spread, height, size;  // of its eyes
	Color lids;
};

struct Recipe {
	Vec3 radii;
	BeastBuild::Mouth mouth;
	double opens;  // degrees
	Face face;
	void (*head)(BeastBuild& b);
	void (*belly)(BeastBuild& b);
};

// Sewn to the belly, so it stays below when the head opens. Its height comes from the lip and its
// depth from the radii, so it follows each recipe's mouth.
void tongue(BeastBuild& b) {
	const Vec3 at = b.edge(0);
	b.egg({0, at.y - 0.055, 0.42 * b.r.z}, {0.17, 0.05, 0.2}, TONGUE);
}

// ---- Heads and bellies

void cardinal_head(BeastBuild& b) {
	const Color red(0.9, 0.08, 0.1), dark = red.darkened(0.3);
	b.shell(red);
	b.spot({0, 0.12, 1}, {0.56, 0.36}, BLACK_FELT);
	const Vec3 crest = b.on({0, 1, 0.15});
	b.egg(b.edge(0) + Vec3(0, 0.055, 0.03), {0.155, 0.095, 0.18}, BEAK, turned({0.3, 0, 0}));
	// Each cone starts 0.09 below the crest's point, inside the head, so that no gap shows. The
	// tips rise 0.3, 0.23 and 0.16 and lean farther back each time; the middle one is dark.
	for (int k = 0; k < 3; ++k) b.cone(crest - Vec3(0, 0.09, 0.06 * k - 0.04), crest + Vec3(0, 0.3 - 0.07 * k, -0.1 - 0.07 * k), 0.15, k % 2 ? dark : red);
}

void cardinal_belly(BeastBuild& b) {
	const Color red(0.9, 0.08, 0.1), dark = red.darkened(0.35);
	b.shell(red);
	b.feet(BEAK);
	b.egg(b.edge(0) + Vec3(0, -0.02, 0.03), {0.125, 0.045, 0.14}, BEAK.darkened(0.15), turned({0.15, 0, 0}));
	// s mirrors a part: it turns the sign of what points sideways and of the roll, while heights
	// and depths stay the same.
	for (int s : {-1, 1}) {
		const Vec3 wing = b.on({s, -0.25, 0.1});
		b.egg(wing, {0.06, 0.19, 0.2}, dark, turned({0.2, 0, 0.3 * s}));
		b.egg(wing + Vec3(0.03 * s, -0.07, 0.03), {0.04, 0.12, 0.15}, red, turned({0.2, 0, 0.35 * s}));
	}
	tongue(b);
}

void corgi_head(BeastBuild& b) {
	const Color ginger(0.94, 0.58, 0.24);
	b.shell(ginger);
	b.spot({0, 0.62, 1}, {0.13, 0.42}, WHITE_FELT);
	b.pointed_ears(ginger, PINK, 0.58, 0.9, 0.34);
	const Vec3 muzzle = b.edge(0) + Vec3(0, 0.085, -0.03);
	for (int s : {-1, 1}) b.egg(muzzle + Vec3(0.085 * s, 0, 0), {0.15, 0.095, 0.13}, WHITE_FELT);
	b.egg(muzzle + Vec3(0, 0.075, 0.1), {0.075, 0.052, 0.05}, BLACK_FELT, Basis(1), BEAD);
}

void corgi_belly(BeastBuild& b) {
	b.shell({0.94, 0.58, 0.24});
	b.feet(WHITE_FELT);
	b.patch({0, -0.62, 1}, {0.7, 0.5}, WHITE_FELT);
	b.egg(b.edge(0) - Vec3(0, 0.07, 0.05), {0.17, 0.065, 0.11}, WHITE_FELT);
	tongue(b);
}

void turtle_head(BeastBuild& b) {
	const Color skin(0.5, 0.78, 0.46);
	b.shell(skin);
	for (const auto& [x, y, size] : {std::tuple(0.0, 0.95, 0.16), std::tuple(-0.3, 0.8, 0.12), std::tuple(0.32, 0.78, 0.13), std::tuple(0.12, 0.68, 0.07)})
		b.spot({x, y, 0.75}, {size, size}, skin.darkened(0.28));
	for (int s : {-1, 1}) b.egg(b.on({0.1 * s, 0.08, 1}), {0.014, 0.018, 0.01}, skin.darkened(0.7));
}

void turtle_belly(BeastBuild& b) {
	const Color skin(0.5, 0.78, 0.46), shell(0.16, 0.42, 0.32), plate(0.36, 0.64, 0.4);
	b.shell(skin);
	b.patch({0, -0.62, 1}, {0.6, 0.42}, CREAM);
	b.feet(skin.darkened(0.1));
	b.egg({0, 0.04, -0.52}, {0.6, 0.58, 0.12}, shell);
	for (int k = 0; k < 9; ++k) {  // its rim
		// The nine plates run a little past a half circle: k = 0 lies at about -3 degrees, k = 4
		// at 90 and k = 8 at about 183. The quarter turn added below lays each one's long side
		// along the rim.
		const double angle = PI * (k + 0.5) / 9 * 1.16 - 0.08 * PI;
		b.egg(Vec3(0.57 * std::cos(angle), 0.04 + 0.56 * std::sin(angle), -0.37), {0.115, 0.08, 0.09}, plate, turned(AHEAD, angle + PI / 2));
	}
	for (int s : {-1, 1}) b.egg(b.on({s, -0.42, 0.6}) + Vec3(0.04 * s, -0.03, 0.03), {0.17, 0.06, 0.12}, skin, turned({0.2, -0.3 * s, -0.95 * s}));
	tongue(b);
}

void narwhal_head(BeastBuild& b) {
	const Color blue(0.42, 0.62, 0.82), dark = blue.darkened(0.25);
	b.shell(blue);
	for (const auto& [x, y, size] : {std::tuple(-0.5, 0.75, 0.1), std::tuple(0.45, 0.85, 0.12), std::tuple(0.7, 0.6, 0.07), std::tuple(-0.25, 0.95, 0.07)})
		b.spot({x, y, 0.7}, {size, 1.2 * size}, dark);
	const Vec3 tusk = b.on({0, 0.8, 0.75}), way = glm::normalize(Vec3(0, 0.9, 0.38));
	// Starts 0.05 inside the skin, so that its foot is hidden.
	b.cone(tusk - way * 0.05, tusk + way * 0.46, 0.075, CREAM);
	std::vector<Vec3> twist;  // a golden thread winds up it
	for (int i = 0; i <= 30; ++i) {
		// Five turns in 30 steps, six points to a turn. The width shrinks from 0.074 to about 0.02
		// to stay on the narrowing tusk, and the thread ends at 0.36 of its 0.46.
		const double share = i / 30.0, wide = 0.068 * std::pow(1 - 0.9 * share, 0.7) + 0.006, angle = share * 5 * TAU;
		// Both stand square to the tusk, which has no sideways part, so the winding stays round.
		const Vec3 aside(1, 0, 0), back = glm::cross(aside, way);
		twist.push_back(tusk + way * (0.36 * share) + (aside * std::cos(angle) + back * std::sin(angle)) * wide);
	}
	b.thread(twist, 0.011, {0.95, 0.7, 0.28});
}

void narwhal_belly(BeastBuild& b) {
	const Color blue(0.42, 0.62, 0.82), dark = blue.darkened(0.25);
	b.shell(blue);
	b.patch({0, -0.55, 1}, {0.78, 0.46}, {0.92, 0.96, 0.98});
	for (int s : {-1, 1}) {
		b.egg(b.on({s, -0.4, 0.5}) + Vec3(0.05 * s, -0.03, 0.02), {0.18, 0.05, 0.12}, dark, turned({0.2, 0.2 * s, -0.95 * s}));
		b.egg(Vec3(0.25 * s, -0.72 * b.r.y, 0.6 * b.r.z), {0.13, 0.07, 0.13}, dark);
	}
	tongue(b);
}

void capybara_head(BeastBuild& b) {
	const Color brown(0.68, 0.47, 0.29), dark = brown.darkened(0.35);
	b.shell(brown);
	// Measured from the lip, so the muzzle and all that hangs on it move along if the mouth's
	// height changes.
	const Vec3 muzzle = b.edge(0) + Vec3(0, 0.12, -0.06);
	b.egg(muzzle, {0.25, 0.13, 0.17}, brown.darkened(0.12));
	b.egg(muzzle + Vec3(0, 0.065, 0.1), {0.14, 0.06, 0.07}, {0.3, 0.19, 0.14});
	for (int s : {-1, 1}) {
		b.egg(muzzle + Vec3(0.055 * s, 0.075, 0.165), {0.017, 0.024, 0.014}, BLACK_FELT, Basis(1), BEAD);
		// The muzzle's 0.12 is taken back here: the teeth are centred at the height of the lip,
		// and their lower halves hang below it.
		b.egg(muzzle + Vec3(0.04 * s, -0.12, 0.07), {0.038, 0.065, 0.018}, WHITE_FELT);  // its teeth
	}
	b.round_ears(brown, dark, 0.6, 0.9, 0.09);
	const Vec3 crown = b.on({0, 1, 0.1});  // an orange lies there
	// Its middle is 0.1 up and its half height 0.13, so it sinks 0.03 into the head instead of
	// touching at a point.
	b.egg(crown + UP * 0.1, {0.145, 0.13, 0.145}, {1.0, 0.58, 0.08});
	for (int s : {-1, 1}) b.egg(crown + Vec3(0.055 * s, 0.235, 0), {0.065, 0.016, 0.035}, {0.28, 0.6, 0.2}, turned(AHEAD, 0.5 * s));
}

void capybara_belly(BeastBuild& b) {
	const Color brown(0.68, 0.47, 0.29);
	b.shell(brown);
	b.feet(brown.darkened(0.35));
	b.patch({0, -0.7, 1}, {0.62, 0.42}, brown.lightened(0.3));
	b.paws(brown.darkened(0.2));
	tongue(b);
}

// The top shelf first: cardinal, corgi, sea turtle, narwhal, capybara.
const std::vector<Recipe>& recipes() {
	// BeastKind::of() counts rows in this order. The two numbers after the radii are the mouth's
	// height and smile, then come the degrees it opens, and the face with its eyes and lids.
	static const std::vector<Recipe> all = {
		{{0.46, 0.46, 0.4}, {-0.08, 0.3}, 34, {0.42, 0.42, 0.1, {0.78, 0.05, 0.08}}, cardinal_head, cardinal_belly},
		{{0.52, 0.45, 0.4}, {-0.12, 0.3}, 34, {0.4, 0.4, 0.1, {0.88, 0.52, 0.2}}, corgi_head, corgi_belly},
		{{0.5, 0.52, 0.42}, {-0.12, 0.35}, 32, {0.46, 0.42, 0.115, {0.42, 0.7, 0.4}}, turtle_head, turtle_belly},
		{{0.54, 0.5, 0.42}, {-0.1, 0.35}, 32, {0.48, 0.3, 0.1, {0.36, 0.55, 0.75}}, narwhal_head, narwhal_belly},
		{{0.54, 0.44, 0.42}, {-0.14, 0.22}, 30, {0.56, 0.46, 0.09, {0.6, 0.4, 0.24}}, capybara_head, capybara_belly},
	};
	return all;
}

// ---- Put together

BeastKind sewn(const Recipe& recipe) {
	const Vec3& r = recipe.radii;
	// All three share the measures, but the third never gets a shell: it only carries the lid,
	// which is 1 in radius whatever the radii are.
	BeastBuild head(r, BeastBuild::HEAD, recipe.mouth), belly(r, BeastBuild::BELLY, recipe.mouth), lid(r, BeastBuild::HEAD, recipe.mouth);
	recipe.head(head);
	recipe.belly(belly);
	lid.lid(recipe.face.lids);
	const auto& [spread, height, size, color] = recipe.face;
	BeastKind kind{.belly = belly.mesh(), .lid = lid.mesh(), .opens = recipe.opens};

	Vec3 top, foot;
	kind.belly->bounds(foot, top);
	// The belly's lowest point decides, feet included, so this must be measured before the belly
	// is moved.
	const Vec3 stands(0, -foot.y, 0);  // from the pillow's middle to the floor
	const Vec3 hinge(0, recipe.mouth.height * r.y, -0.35 * r.z);
	for (int s : {-1, 1}) {
		// Straight out from the skin the eyes would look apart; the added 0.8 along z bends both
		// forward.
		const Vec3 at = head.on({s * spread, height, 1}), way = glm::normalize(head.normal(at) + Vec3(0, 0, 0.8));
		head.eye(at, way, size);
		const Vec3 aside = glm::normalize(glm::cross(UP, way));
		// A quarter of its radius behind the skin. The hinge is taken off because the head's mesh,
		// still in the pillow's measures here, is moved by as much below.
		kind.eyes.push_back({at - way * (0.25 * size) - hinge, Basis(aside, glm::cross(way, aside), way), size});
	}
	// Taken only now, when the eyes are sewn on.
	kind.head = head.mesh();
	kind.head->move(-hinge);
	kind.belly->move(stands);
	kind.hinge = hinge + stands;
	kind.mouth = head.edge(0) * Vec3(1, 1, 0.55) + stands;
	kind.belly->bounds(kind.low, kind.high);
	Vec3 low, high;
	kind.head->bounds(low, high);
	// The head's box is measured around the hinge, so it goes back to its place above the floor
	// before the two are joined.
	kind.low = glm::min(kind.low, low + kind.hinge);
	kind.high = glm::max(kind.high, high + kind.hinge);
	return kind;
}

}  // namespace

// The first call sews all rows, and others wait for it, as C++ lets only one thread fill a local
// static. Nothing changes the list afterwards, so references into it stay good. A row outside the
// table throws.
const BeastKind& BeastKind::of(int row) {
	static const std::vector<BeastKind> all = [] {
		std::vector<BeastKind> sewn_all;
		for (const Recipe& recipe : recipes()) sewn_all.push_back(sewn(recipe));
		return sewn_all;
	}();
	return all.at(row);
}
