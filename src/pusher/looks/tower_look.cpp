#include "src/pusher/looks/tower_look.h"

#include "src/pusher/looks/cards.h"
#include "src/pusher/looks/neighbours.h"
#include "src/pusher/rules/machines/tower.h"

namespace {

using Look = TableLook;
using T = TwinShelfTower;

constexpr double INNER = T::HALF + Table::WALL_THICKNESS;  // the glass's outer face
constexpr double OUTER = Look::OUTER, SHOULDER = Look::SHOULDER_Y, HEAD = Look::MARQUEE_Y;
constexpr double SILL = T::DECK_FRONT, FACE = SILL + 0.3;  // of the towers
constexpr double BACK = -7.6, TOWER_TOP = 3.9, HOOD_Y = 4.95, MOUTH = -4.16;
constexpr double CROWN_MID = 3.15, CROWN_SIDE = 2.1, MID_X = 3.25;
const Vec3 AHEAD(0, 0, 1);

const Palette COLORS = {
	.title = "RORA RUZEV",
	.tagline = "DROP HIGH  ·  WIN LOW",
	.rules = "TWO SHELVES  ·  ONE WAY DOWN",
	.body = Color(0.07, 0.13, 0.36),
	.body_dark = Color(0.03, 0.06, 0.19),
	.panel = Color(0.96, 0.9, 0.76),
	.bed = Color(0.3, 0.05, 0.08),
	.bed_print = Color(0.45, 0.1, 0.12),
	.steel = Color(0.8, 0.82, 0.86),
	.trim = Color(0.95, 0.52, 0.24),
	.wood = Color(0.6, 0.47, 0.4),
	.branded = Color(0.93, 0.84, 0.66),
	.accent_a = Color(1.0, 0.55, 0.18),
	.accent_b = Color(0.35, 0.85, 1.0),
	.bulb = Color(1.0, 0.78, 0.45),
	.title_glow = Color(1.0, 0.45, 0.1),
};
const Cabinet::Shape SHAPE = {.bed = T::HALF, .back_z = BACK, .from_z = FACE, .glass_top = T::GLASS_HIGH, .apron = 0};
const Vec3 UPPER(2 * T::HALF - 0.04, T::UP_HEIGHT, T::UP_DEPTH), LOWER(2 * T::HALF - 0.04, T::LOW_HEIGHT, T::LOW_DEPTH);

MaterialRef bed() {
	static const MaterialRef material = Look::bed(COLORS, Look::GROUP, T::HALF, Table::BED_FRONT_Z, 3.9);
	return material;
}

MaterialRef deck() {
	static const MaterialRef material = Look::bed(COLORS, Look::GROUP, T::HALF, SILL, SILL + 1);
	return material;
}

MaterialRef scraper() { return Surface::paint(Look::GROUP, COLORS.body_dark, 0.4); }
MaterialRef lit(const Color& color, double energy) {
	return Surface::paint(Look::GROUP, color, 0.25, {{"wear", 0.0}, {"grime", 0.25}, {"energy", energy}});
}

// ---- sections, from the front to the back

// Lamplight on a wall.
void add_shine(Instances& halos, const Vec3& at, const Color& color) {
	const int here = halos.count();
	halos.set_count(here + 1);
	halos.set_placement(here, {scaled(Basis(1), Vec3(0.65)), at});
	halos.set_color(here, color);
}

void add_window(Cabinet& c, Instances& halos, const Vec3& at, const Color& color) {
	const MaterialRef copper = Look::gold(COLORS);
	const Vec3 half(0.325, 0.25, 0);
	c.kit.box(at - half - Vec3(0.07, 0.07, 0.02), at + half + Vec3(0.07, 0.07, 0.04), copper, 0.025);
	c.kit.box(at - half, at + half + Vec3(0, 0, 0.05), lit(color, 0.75), 0.02);
	c.kit.box(at - Vec3(0.02, half.y, 0), at + Vec3(0.02, half.y, 0.065), copper, 0.01);
	add_shine(halos, at + Vec3(0, 0, 0.01), color.with_alpha(0.9));
}

// One storey of a tower, set back from the one below, with a copper edge along its roof.
void add_storey(Cabinet& c, int side, double in, double low, double high, double front, const MaterialRef& paint, bool occlude = false) {
	auto block = [&](double inner, double outer, double from, double to, double ahead, const MaterialRef& material, double round, bool dark = false) {
		c.kit.box(Vec3(side * (INNER + in + inner), from, BACK), Vec3(side * (OUTER - in + outer), to, front + ahead), material, round, {}, dark);
	};
	block(0, 0, low, high, 0, paint, 0.03, occlude);
	block(-0.005, 0.03, high - 0.07, high + 0.01, 0.03, Look::gold(COLORS), 0.03);
	block(0.06, -0.06, high - 0.02, high + 0.015, -0.06, paint, 0);  // a dark edge there would be thinner than a pixel
}

// The towers beside the upper stage: each steps back twice below its skylight, and has three lit windows
// in its face.
void build_towers(Cabinet& c) {
	MaterialRef navy = Look::lacquer(COLORS), cream = Look::cream(COLORS), copper = Look::gold(COLORS);
	Instances& halos = Parts::halos(c.decor);
	const double eaves = TOWER_TOP - 0.6, middle = (INNER + OUTER) / 2;
	for (int s : {-1, 1}) {
		add_storey(c, s, 0, SHOULDER, eaves, FACE, navy, true);
		add_storey(c, s, 0.25, eaves, TOWER_TOP, SILL - 0.2, navy);
		add_storey(c, s, 0.5, TOWER_TOP, TOWER_TOP + 0.2, SILL - 0.75, Look::ink(COLORS));
		const Vec3 sky(s * middle, TOWER_TOP + 0.22, SILL - 1);
		c.kit.box(sky + Vec3(-0.18, 0, BACK - sky.z), sky + Vec3(0.18, 0.1, 0), lit(COLORS.bulb, 0.65), 0.03);
		for (double back = 0; back < 2.5; back += 0.55)
			c.kit.box(sky + Vec3(-0.21, 0, -back - 0.05), sky + Vec3(0.21, 0.13, 0.01 - back), copper, 0.015);

		c.kit.box(Vec3(s * (INNER + 0.2), SHOULDER + 0.35, FACE - 0.03), Vec3(s * (OUTER - 0.2), eaves - 0.25, FACE + 0.04), cream, 0.03);
		for (int floor : {0, 1, 2})
			add_window(c, halos, Vec3(s * middle, 1.1 + 0.75 * floor, FACE + 0.04), floor == 1 ? COLORS.accent_b : COLORS.bulb);
		add_shine(halos, Vec3(s * middle, HEAD - 0.4, MOUTH - 0.05), COLORS.bulb.with_alpha(0.5));  // from the crown's bulbs
		for (double y : {SHOULDER + 0.5, eaves - 0.4})
			for (double x : {INNER + 0.33, OUTER - 0.33}) c.screw(Vec3(s * x, y, FACE + 0.04), AHEAD, 0.7);
	}
}

// The front of the upper stage, over which coins fall to the lower one.
void build_sill(Cabinet& c) {
	const double half = T::HALF - 0.01;
	const double top = T::DECK_TOP, foot = T::DECK_BOTTOM;
	c.kit.box(Vec3(-half, top - 0.1, SILL - 0.03), Vec3(half, top + 0.03, SILL + 0.05), Look::gold(COLORS), 0.03);
	c.kit.box(Vec3(-half, foot, SILL - 0.02), Vec3(half, top - 0.1, SILL + 0.02), Look::ink(COLORS), 0.02);
	for (double x : Cabinet::spread(-2.6, 2.6, 5)) c.screw(Vec3(x, 1.2, SILL + 0.02), AHEAD, 0.6);
	c.strip(Vec3(2 * half - 0.3, 0.05, 0.03), Vec3(0, foot + 0.2, SILL + 0.03), COLORS.accent_a, 1.6);
	Parts::add_part(c.decor, Mesh::box({2 * half, 0.02, 0.05}), Parts::glow(COLORS.accent_b, 2.2), Vec3(0, top + 0.008, SILL - 0.12));
}

// A plate of cream enamel, sunk into a copper frame and held by one screw in a lozenge.
void add_enamel(Cabinet& c, const Vec3& middle) {
	const MaterialRef copper = Look::gold(COLORS);
	const Vec2 half((OUTER - INNER) / 2 - 0.2, (HEAD - TOWER_TOP) / 2 - 0.275);
	auto plate = [&](double inset, double from, double to, const MaterialRef& material, double round) {
		const Vec3 corner(half - Vec2(inset), 0);
		c.kit.box(middle - corner + AHEAD * float(from), middle + corner + AHEAD * float(to), material, round);
	};
	plate(0, -0.02, 0.045, copper, 0.03);
	plate(0.05, 0, 0.047, Look::black(), 0);
	plate(0.085, 0, 0.075, Look::cream(COLORS), 0.03);
	const Basis wide = scaled(turned(Vec3(PI / 2, 0, 0)), Vec3(1.9, 1, 1));
	c.kit.lathe({{0.2, 0}, {0.2, 0.015}, {0.17, 0.03}, {0, 0.03}}, 4, copper, {wide, middle + AHEAD * 0.075f});
	c.screw(middle + AHEAD * 0.105f, AHEAD, 0.7);
}

void build_back(Cabinet& c) {
	MaterialRef chrome = Look::chrome(COLORS), cream = Look::cream(COLORS);
	const double wall = T::SCRAPER_FRONT, half = T::HALF - 0.05;
	const Vec2 print(2 * T::HALF, HOOD_Y - T::UP_TOP - 0.1);
	Parts::decal(c.decor, Surface::printed(Look::GROUP, 0, print, {COLORS.body_dark, COLORS.body, COLORS.trim, COLORS.panel}), print,
	            Transform::at(Vec3(0, T::UP_TOP + 0.05 + print.y / 2, wall + 0.012)));
	for (int s : {-1, 1}) {
		c.kit.box(Vec3(s * INNER, TOWER_TOP, BACK), Vec3(s * OUTER, HEAD, MOUTH - 0.1), Look::lacquer(COLORS), 0.08, {}, true);
		add_enamel(c, Vec3(s * (INNER + OUTER) / 2, (TOWER_TOP + HEAD) / 2 + 0.025, MOUTH - 0.1));
		c.kit.box(Vec3(s * half, HOOD_Y - 0.05, wall), Vec3(s * (INNER + 0.05), HEAD, MOUTH + 0.03), chrome, 0.03);
		c.screw(Vec3(s * 2.95, HOOD_Y + 0.15, MOUTH + 0.03), AHEAD, 0.7);
	}
	c.kit.box(Vec3(-half, HOOD_Y, wall), Vec3(half, HEAD, MOUTH), cream, 0.06, {}, true);
	c.kit.box(Vec3(-half, HOOD_Y - 0.02, wall), Vec3(half, HOOD_Y, MOUTH - 0.1), Look::black(), 0);
	c.kit.box(Vec3(-half, HOOD_Y - 0.04, MOUTH - 0.1), Vec3(half, HOOD_Y + 0.04, MOUTH + 0.04), chrome, 0.03);
	c.kit.box(Vec3(-half, HEAD - 0.03, MOUTH - 0.1), Vec3(half, HEAD + 0.03, MOUTH + 0.015), Look::gold(COLORS), 0.03);
	for (double x : Cabinet::spread(-2.45, 2.45, 9))
		c.kit.box(Vec3(x - 0.012, HOOD_Y - 0.18, wall + 0.1), Vec3(x + 0.012, HOOD_Y - 0.01, -5.1), chrome, 0.008);
	c.show->chute = c.strip(Vec3(5.1, 0.03, 0.5), Vec3(0, HOOD_Y - 0.03, (wall + T::UP_FRONT_MIN) / 2), COLORS.bulb, 3.0);
	Parts::letters(c.decor, COLORS.tagline, 0.24, 0.02, Look::ink(COLORS), Vec3(0, HOOD_Y + 0.165, MOUTH), Parts::small_print());
}

void build_crown(Cabinet& c) {
	MaterialRef navy = Look::lacquer(COLORS), chrome = Look::chrome(COLORS), copper = Look::gold(COLORS);
	MaterialRef panel = Surface::paint(Look::GROUP, COLORS.body_dark, 0.25, {{"wear", 0.0}, {"grime", 0.0}, {"scratches", 0.3}, {"energy", 1.2}});
	Spatial& sign = c.decor.make<Spatial>("Marquee");
	const Transform at(turned(Vec3(Look::MARQUEE_TILT, 0, 0)), Vec3(0, HEAD, Look::MARQUEE_Z));
	sign.set_transform(at);
	const Vec3 ahead = at.basis[2];

	c.kit.box(Vec3(-MID_X, 0, -1.3), Vec3(MID_X, CROWN_MID, 0), navy, 0.09, at);
	c.kit.box(Vec3(-MID_X - 0.1, CROWN_MID, -1.34), Vec3(MID_X + 0.1, CROWN_MID + 0.1, 0.06), copper, 0.04, at);
	c.kit.box(Vec3(-MID_X + 0.05, CROWN_MID + 0.05, -1.2), Vec3(MID_X - 0.05, CROWN_MID + 0.12, -0.1), navy, 0.03, at);
	c.kit.box(Vec3(-OUTER - 0.04, -0.09, -1.34), Vec3(OUTER + 0.04, 0.03, 0.07), chrome, 0.04, at);
	for (int s : {-1, 1}) {
		c.kit.box(Vec3(s * MID_X, 0, -1.2), Vec3(s * OUTER, CROWN_SIDE, -0.1), navy, 0.07, at);
		c.kit.box(Vec3(s * MID_X, CROWN_SIDE, -1.24), Vec3(s * (OUTER + 0.04), CROWN_SIDE + 0.09, -0.04), copper, 0.04, at);
		c.kit.box(Vec3(s * (MID_X + 0.2), CROWN_SIDE, -1.1), Vec3(s * (OUTER - 0.12), CROWN_SIDE + 0.11, -0.2), navy, 0.03, at);
		c.kit.box(Vec3(s * (MID_X - 0.12), 0, -0.2), Vec3(s * (MID_X + 0.12), CROWN_MID + 0.12, 0.09), copper, 0.05, at);
		c.kit.box(Vec3(s * 4.075 - 0.62, 0.3, -0.12), Vec3(s * 4.075 + 0.62, 1.8, -0.08), panel, 0.02, at);
		for (double x : {-2.7, 2.7}) c.screw(at * Vec3(x, s < 0 ? 0.47 : 2.68, 0.02), ahead);
	}
	for (const Vec3& bar : {Vec3(-4.075, 1.05, -0.065), Vec3(4.075, 0.8, -0.065), Vec3(4.075, 1.3, -0.065)})
		c.kit.box(bar - Vec3(0.45, 0.08, 0.025), bar + Vec3(0.45, 0.08, 0.025), lit(COLORS.accent_b, 1.8), 0.02, at);

	c.framed(Vec2(-2.85, 0.32), Vec2(2.85, 2.83), panel, at);
	c.kit.occluders.push_back(Parts::box_between(Vec3(-OUTER, HEAD, -5.6), Vec3(OUTER, HEAD + 0.6, Look::MARQUEE_Z)));

	c.title(sign, COLORS.title, 0.73, Vec2(0, 1.98));
	c.title(sign, "· TOWER ·", 0.68, Vec2(0, 1.1));

	// Along the top from left to right, then back along the foot.
	std::vector<Vec3> spots;
	auto line = [&](const Vec3& from, const Vec3& to, int count) {
		for (int i = 0; i < count; ++i) spots.push_back(lerp(from, to, i / (count - 1.0)));
	};
	line({-4.72, 1.94, -0.1}, {-3.55, 1.94, -0.1}, 5);
	line({-3.0, 2.2, 0}, {-3.0, 2.8, 0}, 3);
	line({-2.8, 2.99, 0}, {2.8, 2.99, 0}, 15);
	line({3.0, 2.8, 0}, {3.0, 2.2, 0}, 3);
	line({3.55, 1.94, -0.1}, {4.72, 1.94, -0.1}, 5);
	line({4.7, 0.16, 0}, {-4.7, 0.16, 0}, 18);
	c.bulbs(sign, spots, 0.095, false);
	c.wash(sign, Vec3(0, 1.6, 3.2), 1.5, 11, 0);
}

}  // namespace

const Palette& TowerLook::palette() const { return COLORS; }

MaterialRef TowerLook::material(Id part) {
	if (part == "tower_bed") return bed();
	if (part == "tower_deck") return deck();
	if (part == "tower_pusher") return Look::pusher();
	if (part == "tower_scraper") return scraper();
	return nullptr;
}

PlainLook TowerLook::plain_look() const {
	return {COLORS.title, COLORS.body, COLORS.body_dark, COLORS.panel, COLORS.trim, lerp(COLORS.title_glow, COLORS.bulb, 0.4)};
}

void TowerLook::dress_parts(Table& table) {
	for (const Table::Drive& drive : table.pushers) hide_boxes(*drive.body);
	for (const char* part : {"Scraper", "Deck"}) round_edges(table.child(part));
}

void TowerLook::build(Spatial& parent, const std::vector<Spatial*>& pushers, double wall_end) {
	bed()->set("wall_end", wall_end);
	Cabinet cabinet(parent, COLORS, "tower/cabinet", 11, wall_end, SHAPE);
	cabinet.body();
	cabinet.trough();
	cabinet.glass_frame(COLORS.accent_a, COLORS.accent_a);
	build_towers(cabinet);
	build_sill(cabinet);
	build_back(cabinet);
	build_crown(cabinet);
	cabinet.dress_pusher(*pushers[0], UPPER, COLORS.accent_a, false);
	cabinet.dress_pusher(*pushers[1], LOWER, COLORS.accent_b, false);
	auto box = Parts::box_between;
	cabinet.finish({box(Vec3(-T::HALF, -1, T::BACK), Vec3(T::HALF, 0, Table::BED_FRONT_Z)),
	                box(Vec3(-T::HALF, T::DECK_BOTTOM, T::BACK), Vec3(T::HALF, T::DECK_TOP, SILL)),
	                box(Vec3(-3.4, T::UP_TOP, -7.4), Vec3(3.4, T::SCRAPER_TOP, T::SCRAPER_FRONT)),
	                box(Vec3(-Look::GUTTER, -2.7, 5.2), Vec3(Look::GUTTER, Look::TRAY_FLOOR_Y, Look::TRAY_FRONT_Z))});
}

std::vector<Spatial*> TowerLook::warm_parts(Spatial& parent, const MachineLayout&) {
	add_sample(parent, Kit::box_mesh({2 * T::HALF, 1, 4}, 0.035), bed(), {0, -0.5, 3});
	add_sample(parent, Kit::box_mesh({2 * T::HALF, 0.67, 4}, 0.035), deck(), {0, 1.2, -3});
	add_sample(parent, Kit::box_mesh({6.8, 2, 1}, 0.035), scraper(), {0, 3.5, -6.9});
	add_sample(parent, Mesh::box({Table::WALL_THICKNESS, 2, 4}), Parts::glass(), {2.95, 1, 0});
	return {&add_place(parent, {0, 1.85, -7.1}), &add_place(parent, {0, 0.4, -2.1})};
}

void TowerLook::build_neighbour(Spatial& root, Kit& kit, Id group) {
	const std::pair<Id, ShaderValue> dim = {"dim", Neighbours::DIM};
	const double inner = Neighbours::HALF - 1.3, deck = Neighbours::DECK, front = Neighbours::FRONT - 0.6;
	MaterialRef steel = Surface::metal(group, Color(0.42, 0.4, 0.4), 0.42, {{"brushed", 0.35}, dim});
	MaterialRef body = Surface::paint(group, COLORS.body, 0.32, {{"wear", 0.34}, {"grime", 0.6}, dim});
	MaterialRef dark = Surface::paint(group, COLORS.body_dark, 0.4, {dim});
	MaterialRef copper = Surface::metal(group, COLORS.trim, 0.26, {dim}), chrome = Surface::metal(group, COLORS.steel, 0.16, {dim});
	auto block = [&](double low, double high, double from, double to, const MaterialRef& material, bool occlude = false) {
		kit.box(Vec3(-inner, deck + low, from), Vec3(inner, deck + high, to), material, 0.04, {}, occlude);
	};
	block(0, 0.12, -4.4, front, Neighbours::bed(group, COLORS, inner, front, 3.4));
	block(0.12, 0.75, -0.9, 0.9, steel);
	block(0.78, 1.2, -5.0, -0.9, Neighbours::bed(group, COLORS, inner, -0.9, 0));
	block(1.1, 1.23, -0.93, -0.85, copper);
	block(1.2, 1.85, -5.0, -3.6, steel);
	block(0, 4.6, -5.4, -4.4, dark, true);
	for (int s : {-1, 1}) {
		kit.box(Vec3(s * inner, deck, -5.0), Vec3(s * 4.8, deck + 3.4, -0.9), body, 0.08, {}, true);
		kit.box(Vec3(s * (inner + 0.25), deck + 3.4, -5.0), Vec3(s * 4.55, deck + 3.9, -1.4), dark, 0.06);
		kit.box(Vec3(s * inner, deck + 2.8, -0.9), Vec3(s * (inner + 0.2), deck + 2.9, 3.4), chrome, 0.04);
		kit.box(Vec3(s * inner, deck, 3.3), Vec3(s * (inner + 0.2), deck + 2.85, 3.39), chrome, 0.04);
		for (int floor : {0, 1, 2})
			Parts::lit_panel(root, Vec3(0.6, 0.45, 0.04), Vec3(s * 4.2, deck + 0.9 + 0.85 * floor, -0.88),
			                    floor == 1 ? COLORS.accent_b : COLORS.bulb, 0.9);
	}
	Neighbours::add_print(root, group, COLORS, Vec2(5, 2.7), Vec3(0, deck + 3.2, -4.39));
	const std::vector<Neighbours::Heap> heaps = {{22, -3.4, -1.4, deck + 1.26}, {8, -0.7, 0.7, deck + 0.8, 2}, {34, 1.3, front - 0.6, deck + 0.17}};
	Neighbours::add_coins(root, 3.1, heaps, 9);
}

void TowerLook::draw_card(Canvas& canvas, const Rect& rect, bool playable) { Cards::draw_tower(canvas, rect, COLORS, playable); }
