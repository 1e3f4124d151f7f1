/*
 * Builds the cabinets on both sides of the played machine. A Cabin carries the node, kit, colours
 * and side of one neighbour through three steps: the common body, a top that differs by machine,
 * and the sign. Boxes, rods and most turned shapes gather in the kit and reach the node when it is
 * committed at the end, while panels, decals, letters, panes and instanced balls go under the node
 * directly. The static helpers at the end supply machines' own tops with a dimmed stage, a print
 * and coins.
 */
#include "src/pusher/looks/neighbours.h"

#include "engine/base/text.h"
#include "src/looks/coin_look.h"
#include "src/pusher/rules/machines/machines.h"

namespace {

using N = Neighbours;

constexpr double SIGN_HEIGHT = 2.3;
constexpr double SIDE_SEEDS[] = {31, 47};

const PlainLook CRANE = {"VARUDOZO DEDED", Color(0.04, 0.34, 0.44), Color(0.02, 0.17, 0.25), Color(0.85, 0.97, 0.95), Color(1.0, 0.72, 0.3),
                         Color(0.35, 1.0, 0.85)};
const PlainLook ROLLER = {"RUZO VIREZ", Color(0.33, 0.12, 0.5), Color(0.16, 0.05, 0.27), Color(0.97, 0.92, 0.8), Color(1.0, 0.7, 0.2),
                          Color(1.0, 0.72, 0.25)};

// One neighbour while it is built.
struct Cabin {
	Spatial& root;
	Kit& kit;
	const PlainLook& look;
	Id group;
	int side;

	// Appends the dimming to whatever inputs a surface brings, so that the four materials below
	// all carry it.
	Surface::Inputs dimmed(Surface::Inputs inputs = {}) const {
		inputs.emplace_back("dim", N::DIM);
		return inputs;
	}
	MaterialRef body() const { return Surface::paint(group, look.body, 0.32, dimmed({{"wear", 0.34}, {"grime", 0.6}})); }
	MaterialRef cream() const { return Surface::paint(group, look.light * 0.9, 0.42, dimmed({{"wear", 0.34}, {"grime", 0.6}})); }
	MaterialRef chrome() const { return Surface::metal(group, Color(0.8, 0.82, 0.86), 0.16, dimmed()); }
	MaterialRef dark() const { return Surface::paint(group, look.dark, 0.6, dimmed()); }
};

void build_body(const Cabin& c) {
	const double lip = 0.035, foot = 0.05;
	c.kit.box(Vec3(-N::HALF, N::FLOOR, N::BACK), Vec3(N::HALF, N::DECK, N::FRONT), c.body(), 0.07, {}, true);
	c.kit.box(Vec3(-N::HALF - lip, N::DECK, N::BACK), Vec3(N::HALF + lip, N::DECK + 0.09, N::FRONT + lip), c.cream());
	c.kit.box(Vec3(-N::HALF - foot, N::FLOOR, N::BACK - 2 * foot), Vec3(N::HALF + foot, N::FLOOR + 0.5, N::FRONT + foot),
	          Surface::metal(c.group, Color(0.42, 0.43, 0.46), 0.4, c.dimmed({{"brushed", 0.4}, {"grime", 0.9}})));

	// What the played machine's side shows of it.
	Vec2 size(N::FRONT - N::BACK - 1, N::DECK - N::FLOOR - 1.4);
	// The print goes on the flank that faces the played machine. For the left cabinet side is -1,
	// so x is HALF + 0.006 and the quarter turn points it to the right; the 0.006 keeps it just
	// clear of the body. Left and right use different prints.
	MaterialRef print = Surface::printed(c.group, c.side < 0 ? 2 : 3, size, {c.look.body, c.look.dark, c.look.light, c.look.accent}, c.dimmed());
	Parts::decal(c.root, print, size, {turned(Vec3(0, -c.side * PI / 2, 0)), Vec3(-c.side * (N::HALF + 0.006), -3.15, 1.175)});
}

void build_sign(const Cabin& c) {
	// The boxes and the Sign node share this tilted frame. The big box ends at z = 0 in it, the
	// panel sits at 0.02 and the letters at 0.04, so each lies in front of the one before.
	const Transform at(turned(Vec3(TableLook::MARQUEE_TILT, 0, 0)), Vec3(0, 6.6, -4.3));
	c.kit.box(Vec3(-N::HALF, 0, -1.2), Vec3(N::HALF, SIGN_HEIGHT, 0), c.body(), 0.09, at);
	for (double y : {0.0, SIGN_HEIGHT})
		c.kit.box(Vec3(-N::HALF - 0.04, y - 0.06, -1.24), Vec3(N::HALF + 0.04, y + 0.06, 0.06), c.chrome(), 0.04, at);
	for (int s : {-1, 1}) c.kit.box(Vec3(s * 4.0, N::DECK, -5.5), Vec3(s * 4.6, 6.7, -4.7), c.body());
	Spatial& sign = c.root.make<Spatial>("Sign");
	sign.set_transform(at);
	Parts::lit_panel(sign, Vec3(9.1, 1.7, 0.04), Vec3(0, 1.15, 0.02), c.look.glow, 1.7);
	// Long names are narrower.
	MeshNode& name = Parts::letters(sign, c.look.name, 0.95, 0.06, Material::plain((c.look.dark * 0.5).with_alpha(1), 0.5), Vec3(0, 1.15, 0.04));
	Vec3 low, high;
	name.mesh()->bounds(low, high);
	// Names are squeezed in width only, and never stretched: one 10 wide is scaled by 0.85 to 8.5,
	// one 8 wide stays as it is. That leaves a margin on the panel, which is 9.1 wide.
	name.set_basis(scaled(Basis(1), Vec3(std::min(1.0, 8.5 / (high.x - low.x)), 1, 1)));
}

// The two corners give the size by their difference and the place by their middle. The axis is the
// pane's thin direction.
void add_pane(const Cabin& c, const Vec3& from, const Vec3& to, const Vec3& axis) {
	Parts::add_part(c.root, Mesh::box(to - from), Parts::pane(axis, N::DECK), (from + to) * 0.5);
}

void hang_claw(const Cabin& c, double top, double half) {
	const MaterialRef chrome = c.chrome();
	const double x = 1.6, z = 2.2;
	c.kit.rod(Vec3(-half, top - 0.35, z), Vec3(half, top - 0.35, z), 0.08, chrome);
	c.kit.box(Vec3(x - 0.4, top - 0.6, z - 0.35), Vec3(x + 0.4, top - 0.15, z + 0.35), c.body(), 0.08);
	c.kit.rod(Vec3(x, 4.0, z), Vec3(x, top - 0.5, z), 0.035, c.dark(), 6);
	c.kit.lathe({{0, 3.7}, {0.3, 3.75}, {0.34, 3.9}, {0.18, 4.05}, {0, 4.1}}, 16, chrome, Transform::at(Vec3(x, 0, z)));
	// Three fingers, 120 degrees apart. Each runs outwards and down from 0.2 to 0.75 off the hub's
	// axis, then back in to 0.35 at its tip, so the claw is widest at the bend.
	for (int i = 0; i < 3; ++i) {
		Vec3 out(std::cos(TAU * i / 3), 0, std::sin(TAU * i / 3)), hub(x, 0, z);
		Vec3 bend = hub + out * 0.75 + Vec3(0, 3.5, 0);
		c.kit.rod(hub + out * 0.2 + Vec3(0, 3.8, 0), bend, 0.06, chrome, 8);
		c.kit.rod(bend, hub + out * 0.35 + Vec3(0, 2.8, 0), 0.055, chrome, 8);
	}
}

// A claw machine full of balls.
void build_crane(const Cabin& c) {
	const double top = 6.0, x = N::HALF - 0.3, z0 = N::BACK + 1, z1 = N::FRONT - 0.5, deck = N::DECK;
	for (int s : {-1, 1})
		for (double z : {z0, z1}) c.kit.box(Vec3(s * x - 0.16, deck, z - 0.16), Vec3(s * x + 0.16, top, z + 0.16), c.chrome());
	c.kit.box(Vec3(-N::HALF, top, N::BACK), Vec3(N::HALF, top + 0.5, N::FRONT), c.body(), 0.07, {}, true);
	c.kit.box(Vec3(-x, deck, z0), Vec3(x, deck + 0.5, z1), c.dark());
	Parts::lit_panel(c.root, Vec3(2 * x - 0.4, top - deck - 0.8, 0.05), Vec3(0, (top + deck) / 2, z0 + 0.1), c.look.glow, 0.55);
	Parts::lit_panel(c.root, Vec3(2 * x - 1, 0.05, z1 - z0 - 1), Vec3(0, top - 0.03, (z0 + z1) / 2), c.look.light, 1.1);
	hang_claw(c, top, x);

	const Color colors[] = {c.look.accent, c.look.glow, c.look.light, Color(1.0, 0.35, 0.5), Color(0.55, 0.45, 1.0)};
	auto soft = std::make_shared<Material>("bulb");
	soft->set("energy", 0.6);
	Instances& balls = c.root.make<Instances>("Prizes", Mesh::sphere(0.48, 16, 8), soft);
	balls.shadow = Drawn::NO_SHADOW;
	balls.set_count(90);
	// The seed is fixed, so the balls lie the same way each time.
	Random random(12);
	for (int i = 0; i < balls.count(); ++i) {
		double at_x = random.real(-x + 0.6, x - 0.6), at_z = random.real(z0 + 0.6, z1 - 0.6);
		// The last factor falls from 1 at z0 to 0 at z1, so the balls pile up towards the back.
		// The heap value lies between 0.5 and 1.8, which puts the middle of a ball 0.9 to 1.94
		// above the deck.
		double heap = 0.5 + 1.3 * random.real() * (1 - (at_z - z0) / (z1 - z0));
		balls.set_placement(i, Transform::at(Vec3(at_x, deck + 0.5 + 0.8 * heap, at_z)));
		balls.set_color(i, colors[i % 5].with_alpha(0.5));
	}
	add_pane(c, Vec3(x - 0.03, deck, z0), Vec3(x + 0.03, top, z1), Vec3(1, 0, 0));
	add_pane(c, Vec3(-x, deck, z1 - 0.03), Vec3(x, top, z1 + 0.03), Vec3(0, 0, 1));
}

// Balls are rolled up a lane and over a ramp into rings.
void build_roller(const Cabin& c) {
	const double x = N::HALF - 0.9, deck = N::DECK;
	const MaterialRef body = c.body(), chrome = c.chrome();
	MaterialRef lane = Surface::paint(c.group, Color(0.72, 0.5, 0.26), 0.3, c.dimmed({{"brushed", 0.25}, {"wear", 0.2}}));
	// Lane, side walls and rails are laid out level and tilted together by this.
	Transform sloped(turned(Vec3(0.07, 0, 0)), Vec3(0, deck + 0.1, 1.6));
	c.kit.box(Vec3(-x, 0, -5.2), Vec3(x, 0.14, 5.9), lane, 0.03, sloped);
	c.kit.box(Vec3(-x, 0, -0.9), Vec3(x, 0.14, 0.9), lane, 0.04, {turned(Vec3(0.6, 0, 0)), Vec3(0, deck + 0.9, -3.5)});
	for (int s : {-1, 1}) {
		c.kit.box(Vec3(s * x, 0, -5.2), Vec3(s * (x + 0.3), 0.9, 5.9), body, 0.06, sloped);
		// A rail's two ends are put through the slope by hand, so that it follows the wall under
		// it: 0.05 above the wall's top and in the middle of its 0.3 width.
		c.kit.rod(sloped * Vec3(s * (x + 0.15), 0.95, -5.2), sloped * Vec3(s * (x + 0.15), 0.95, 5.9), 0.07, chrome);
		c.kit.box(Vec3(s * x, deck, -5.0), Vec3(s * (x + 0.5), 4.4, -4.4), body);
	}
	Transform board(turned(Vec3(-0.5, 0, 0)), Vec3(0, deck + 1, -3.6));
	c.kit.box(Vec3(-x, 0, -0.4), Vec3(x, 5.2, 0), body, 0.08, board, true);
	c.kit.box(Vec3(-x + 0.2, 0.2, -0.1), Vec3(x - 0.2, 5.0, 0.03), c.dark(), 0.03, board);

	MaterialRef lit = Material::plain(c.look.glow * 0.3, 0.4);
	lit->set("emission", c.look.glow).set("energy", 1.5);
	const Vec3 rings[] = {{0, 1.7, 1.25}, {0, 1.7, 0.7}, {0, 3.6, 0.55}, {-2.6, 4.1, 0.4}, {2.6, 4.1, 0.4}};  // x, y, radius
	for (const Vec3& ring : rings) {
		double in = ring.z - 0.18;
		// The profile is a closed rectangle, 0.18 wide and 0.2 deep, so turning it gives a ring
		// with a hole: radius 1.25 leaves a hole of 1.07. The quarter turn below makes the ring's
		// axis point out of the board.
		MeshRef mesh = Kit::lathe_mesh({{in, 0}, {ring.z, 0}, {ring.z, 0.2}, {in, 0.2}, {in, 0}}, 28);
		Parts::add_part(c.root, mesh, lit, Vec3(0, 0, 0)).set_transform(board * Transform(turned(Vec3(PI / 2, 0, 0)), Vec3(ring.x, ring.y, 0.02)));
	}
	MaterialRef wood = Surface::paint(c.group, c.look.light * 0.85, 0.35, c.dimmed({{"wear", 0.0}}));
	Kit::Profile ball;
	// Half a circle from pole to pole in ten steps: i = 0 gives (0, -0.28), i = 5 gives (0.28, 0)
	// and i = 10 gives (0, 0.28). Turned about the axis, it closes to a ball.
	for (int i = 0; i <= 10; ++i) ball.emplace_back(0.28 * std::sin(PI * i / 10), -0.28 * std::cos(PI * i / 10));
	// Balls are 0.56 across and 0.62 apart, so they stand in a row without touching.
	for (int i = 0; i < 5; ++i) c.kit.lathe(ball, 16, wood, Transform::at(Vec3(4.25, deck + 1.28, 6.6 - 0.62 * i)));
}

using Top = std::function<void(const Cabin&)>;

void build_one(Spatial& room, int side, const PlainLook& look, const std::string& name, Id group, const Top& top) {
	Spatial& root = room.make<Spatial>(name);
	root.set_position({side * N::SPACING, 0, 0});
	// Side is -1 or 1, so the comparison picks the first seed for the left cabinet and the second
	// for the right.
	Kit kit = Kit::cached("neighbours/" + group.text(), static_cast<uint64_t>(SIDE_SEEDS[side > 0]));
	Cabin cabin{root, kit, look, group, side};
	build_body(cabin);
	top(cabin);
	build_sign(cabin);
	// Comes last, since body, top and sign all add to the kit.
	kit.commit(root, false);
}

}  // namespace

// Goes through the machines in their listed order, leaving out the one being played. The first
// fills the left side (-1), the second the right (1); then side is 3 and the rest are skipped.
// With a single other machine the right side stays empty.
void Neighbours::build(Spatial& room) {
	int side = -1;
	for (const Machines::Listed& machine : Machines::ALL) {
		if (machine.id == Machines::playing || side > 1) continue;
		if (MachineLook* look = Machines::is_ready(machine.id) ? MachineLook::of(machine.id) : nullptr) {
			const std::string name = Text::capitalized(machine.id.text());
			build_one(room, side, look->plain_look(), name, machine.id, [look](const Cabin& c) { look->build_neighbour(c.root, c.kit, c.group); });
		} else {
			bool crane = machine.stand_in == "crane" || (machine.stand_in.empty() && side < 0);
			if (crane) build_one(room, side, CRANE, "Crane", "crane", build_crane);
			else build_one(room, side, ROLLER, "Roller", "roller", build_roller);
		}
		side += 2;
	}
}

// Kept by group and front edge alone. Colours, half width and wall end count only in the first
// call for such a pair, so a group has to pass the same ones each time.
MaterialRef Neighbours::bed(Id group, const Palette& colors, double half_width, double front_z, double wall_end) {
	static std::map<std::pair<Id, double>, MaterialRef> made;
	// A new key gets an empty entry, which is filled through this reference.
	MaterialRef& bed = made[{group, front_z}];
	if (bed) return bed;
	bed = TableLook::bed(colors, group, half_width, front_z, wall_end);
	bed->set("moved", true).set("dim", DIM);
	return bed;
}

void Neighbours::build_stage(Kit& kit, Id group, const Palette& colors) {
	// No Cabin adds the dimming here, so both metals take it explicitly; bed() sets its own.
	const std::pair<Id, ShaderValue> dim = {"dim", DIM};
	const double inner = HALF - 1;
	kit.box(Vec3(-inner, DECK, -4.4), Vec3(inner, DECK + 0.12, FRONT - 0.6), bed(group, colors, inner, FRONT - 0.6, 2.4), 0.03);
	kit.box(Vec3(-inner + 0.05, DECK + 0.12, -4.4), Vec3(inner - 0.05, DECK + 0.9, -1.6),
	        Surface::metal(group, Color(0.36, 0.38, 0.43), 0.42, {{"brushed", 0.35}, dim}), 0.05);
	const MaterialRef chrome = Surface::metal(group, colors.steel, 0.16, {dim});
	for (int s : {-1, 1}) kit.box(Vec3(s * inner, DECK, -4.4), Vec3(s * (inner + 0.25), DECK + 2, 2.4), chrome, 0.05);
}

void Neighbours::add_print(Spatial& root, Id group, const Palette& colors, const Vec2& size, const Vec3& at) {
	MaterialRef print = Surface::printed(group, 0, size, {colors.body, colors.body_dark, colors.panel, colors.trim}, {{"dim", DIM}});
	Parts::decal(root, print, size, Transform::at(at));
}

void Neighbours::add_coins(Spatial& root, double half, const std::vector<Heap>& heaps, uint64_t seed) {
	Instances& coins = root.make<Instances>("Coins", CoinLook::mesh(), CoinLook::material(Coin::GOLD));
	coins.shadow = Drawn::NO_SHADOW;
	Random random(seed);
	for (const Heap& heap : heaps) {
		// All heaps share one node. Each appends its coins behind those of the heaps before it,
		// which relies on set_count keeping what is already placed.
		const int first = coins.count();
		coins.set_count(first + heap.coins);
		for (int i = first; i < coins.count(); ++i) {
			double x = random.real(-half, half), z = random.real(heap.from_z, heap.to_z);
			// Layers are 0.1 apart: with high at 3 a coin lies at y, y + 0.1 or y + 0.2. A heap's
			// high must be at least 1, or the range is empty.
			double y = heap.y + 0.1 * static_cast<double>(random.whole(0, heap.high - 1));
			double tilt = random.real(-0.15, 0.15), turn = random.real(0, TAU);
			// The tilt applies first and the turn after it, so the slight lean can point in any
			// direction.
			coins.set_placement(i, {turned(Vec3(0, turn, 0)) * turned(Vec3(tilt, 0, 0)), Vec3(x, y, z)});
			coins.set_data(i, Vec4(0.5, -1, -1, -1));
		}
	}
}
