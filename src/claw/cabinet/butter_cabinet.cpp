#include "src/claw/cabinet/butter_cabinet.h"

#include "engine/base/text.h"
#include "src/common/games.h"
#include "src/looks/cabinet_text.h"

using namespace ButterPlan;

static const Vec2 SIGN(2 * SIDE - 0.5, MARQUEE_H - 0.42), BACK(2 * X, CEILING - 0.1);  // their lit films

ButterCabinet::ButterCabinet()
	: Spatial("Cabinet"), strips(Parts::effect("claw/strip", {{"color", LED}})), sign(Parts::effect("claw/sign", {{"size", SIGN}})),
	  back(Parts::effect("claw/back", {{"size", BACK}})), bulbs(build_sign()) {
	build_body();
	build_case();
}

// ---- The body

static void build_foot(Kit& kit, const MaterialRef& body) {
	const MaterialRef steel = Surface::metal(GROUP, {0.42, 0.43, 0.46}, 0.4, {{"brushed", 0.4}, {"grime", 0.9}});
	const double low = FLOOR_Y + 0.4;
	kit.box(Vec3(CHUTE_X, low, -FRONT), Vec3(SIDE, DECK_Y, FRONT), body, 0.08, {}, true);
	kit.box(Vec3(-SIDE, low, -FRONT), Vec3(CHUTE_X + 0.08, DECK_Y, CHUTE_Z), body, 0.08, {}, true);
	kit.box(Vec3(-SIDE, low, CHUTE_Z - 0.08), Vec3(-X, DECK_Y, FRONT), body, 0.06);
	kit.box(Vec3(-X - 0.02, low, Z), Vec3(CHUTE_X + 0.02, DOOR_LOW, FRONT), body, 0.05);
	kit.box(Vec3(-X - 0.02, DOOR_HIGH, Z), Vec3(CHUTE_X + 0.02, DECK_Y, FRONT), body, 0.04);
	kit.box(Vec3(-X - 0.02, DOOR_LOW - 0.02, Z), Vec3(DOOR_LEFT, DOOR_HIGH + 0.02, FRONT), body, 0.04);
	kit.box(Vec3(DOOR_RIGHT, DOOR_LOW - 0.02, Z), Vec3(CHUTE_X + 0.02, DOOR_HIGH + 0.02, FRONT), body, 0.04);
	kit.box(Vec3(-SIDE - 0.04, FLOOR_Y, -FRONT - 0.06), Vec3(SIDE + 0.04, low + 0.02, FRONT + 0.04), steel, 0.04);
}

// What frames the glass.
static void build_frame(Kit& kit, const MaterialRef& body) {
	const MaterialRef cream = Surface::paint(GROUP, CREAM, 0.34, {{"wear", 0.2}, {"grime", 0.3}});
	for (int s : {-1, 1}) {
		kit.box(Vec3(s * X, DECK_Y, -FRONT), Vec3(s * SIDE, 0.04, FRONT), cream, 0.04);
		kit.box(Vec3(-SIDE, DECK_Y, s * Z), Vec3(SIDE, 0.04, s * FRONT), cream, 0.04);
		for (double z : {-Z - 0.08, Z + 0.08})
			kit.box(Vec3(s * (X + 0.08) - 0.11, -0.02, z - 0.11), Vec3(s * (X + 0.08) + 0.11, CEILING + 0.05, z + 0.11), post(), 0.1);
	}
	kit.box(Vec3(-SIDE - 0.02, -0.03, FRONT - 0.03), Vec3(SIDE + 0.02, 0.07, FRONT + 0.03), bright_chrome(), 0.03);
	kit.box(Vec3(-SIDE, CEILING, -FRONT), Vec3(SIDE, CEILING + ROOF_H, FRONT), body, 0.08, {}, true);
	kit.box(Vec3(-SIDE - 0.03, CEILING - 0.06, -FRONT - 0.03), Vec3(SIDE + 0.03, CEILING + 0.06, FRONT + 0.03), chrome(), 0.04);
}

void ButterCabinet::build_body() {
	Kit kit = Kit::cached("butter/cabinet", 17);
	const MaterialRef body = Surface::paint(GROUP, BODY, 0.3, {{"wear", 0.2}, {"grime", 0.35}});
	build_foot(kit, body);
	build_frame(kit, body);
	const MaterialRef felt = Surface::felt(GROUP, FELT);
	kit.box(Vec3(CHUTE_X, DECK_Y, -Z), Vec3(X, 0, Z), felt, 0.02);
	kit.box(Vec3(-X, DECK_Y, -Z), Vec3(CHUTE_X, 0, CHUTE_Z), felt, 0.02);
	kit.box(Vec3(-X - 0.05, 0, -FRONT + 0.02), Vec3(X + 0.05, CEILING, -Z - 0.05), Surface::paint(GROUP, TEAL, 0.36), 0.04);
	kit.box(Vec3(1.0, -1.95, FRONT - 0.02), Vec3(1.6, -1.25, FRONT + 0.06), bright_chrome(), 0.05);
	kit.box(Vec3(1.18, -1.86, FRONT + 0.02), Vec3(1.42, -1.2, FRONT + 0.1), chrome(), 0.05);
	kit.box(Vec3(1.26, -1.77, FRONT + 0.05), Vec3(1.34, -1.4, FRONT + 0.105), Surface::paint(GROUP, {0.04, 0.03, 0.04}, 0.5), 0.01);
	kit.commit(*this, false);
	Surface::set_occluders(GROUP, kit.occluders);
	Surface::surround(*this, GROUP);

	CabinetText::print(*this, "THE CLAW IS HONEST. YOUR AIM ISN'T.", 0.24, 2 * SIDE - 0.7, TEAL_DARK, Transform::at({0, -0.24, FRONT + 0.004}));

	CabinetText::print(*this, "INSERT COIN", 0.18, 1.4, TEAL_DARK, Transform::at({0.14, -1.8, FRONT + 0.004}));

	const Vec2 band(2 * SIDE - 0.5, 0.74);
	Parts::decal(*this, Surface::printed(GROUP, 1, band, {TEAL, TEAL_DARK, CREAM, BODY}, {{"wear", 0.3}}), band,
	             Transform::at({0, FLOOR_Y + 0.82, FRONT + 0.006}));
}

// ---- The case

void ButterCabinet::build_case() {
	Parts::decal(*this, back, BACK, Transform::at({0, CEILING / 2, -Z - 0.04}));
	Parts::lit_panel(*this, {4.2, 0.04, 2.6}, {0, CEILING - 0.03, 0}, CREAM, 1.3);

	Kit kit(41);
	std::vector<Surface::Tube> tubes;
	for (int sx : {-1, 1})
		for (int sz : {-1, 1}) {
			const Vec3 foot(sx * (X - 0.07), 0.06, sz * (Z - 0.07));
			kit.box(foot - Vec3(0.035, 0, 0.035), Vec3(foot.x + 0.035, CEILING - 0.12, foot.z + 0.035), strips, 0.02);
			tubes.push_back({foot, {foot.x, CEILING - 0.12, foot.z}, LED, 0.16});
		}
	kit.commit(*this, false);
	Surface::set_tubes(GROUP, tubes);

	const auto pane = [this](const Vec3& size, const Vec3& at, Surface::Inputs inputs) {
		inputs.insert(inputs.end(), {{"strip_color", LED}, {"strip_energy", 0.3}, {"roof_y", CEILING}});
		Parts::add_part(*this, Mesh::box(size), Parts::front_pane(inputs), at);
	};
	pane({2 * X, CEILING, 0.06}, {0, CEILING / 2, Z + 0.02}, {{"marks_at", Vec2(0.7, 1.7)}, {"strip_at", Vec2(-X + 0.07, X - 0.07)}});
	for (int s : {-1, 1})
		pane({0.06, CEILING, 2 * Z}, {s * (X + 0.02), CEILING / 2, 0},
		     {{"pane_axis", Vec3(1, 0, 0)}, {"marks", 0.3}, {"strip_at", Vec2(-Z + 0.07, Z - 0.07)}});
}

// ---- The sign

static std::vector<Vec3> around(const Vec2& size, double low, int count) {
	std::vector<Vec3> spots;
	const double all = 2 * (size.x + size.y);
	for (int i = 0; i < count; ++i) {
		const double way = all * i / count, down = way - size.x, back = down - size.y, up = back - size.x;
		const double x = down < 0 ? way : back < 0 ? size.x : up < 0 ? size.x - back : 0;
		const double y = down < 0 ? size.y : back < 0 ? size.y - down : up < 0 ? 0 : up;
		spots.emplace_back(x - size.x / 2, y + low, 0.01);
	}
	return spots;
}

Parts::Bulbs ButterCabinet::build_sign() {
	Spatial& frame = make<Spatial>("Marquee");
	frame.set_transform(sign_frame());
	Kit kit = Kit::cached("butter/marquee", 29);
	kit.box(Vec3(-SIDE, 0, -0.9), Vec3(SIDE, MARQUEE_H, 0), Surface::paint(GROUP, BODY, 0.3, {{"wear", 0.2}, {"grime", 0.35}}), 0.09);
	for (double y : {0.0, MARQUEE_H}) kit.box(Vec3(-SIDE - 0.04, y - 0.05, -0.05), Vec3(SIDE + 0.04, y + 0.05, 0.07), chrome(), 0.04);
	for (int s : {-1, 1}) kit.box(Vec3(s * SIDE - 0.05, 0, -0.05), Vec3(s * SIDE + 0.05, MARQUEE_H, 0.06), chrome(), 0.04);
	kit.commit(frame, false);

	const double middle = MARQUEE_H / 2, high = 0.62, wide = 2 * SIDE - 0.86;
	Parts::decal(frame, sign, SIGN, Transform::at({0, middle, 0.012}));
	const std::string name = Text::upper(Games::name_of(*Games::find("vuzaredadarod")));
	CabinetText::raise(frame, name, high, wide, 0.03, Material::unlit({0.05, 0.01, 0.03}, Material::OPAQUE), {0.03, middle + 0.09, 0.02});
	CabinetText::raise(frame, name, high, wide, 0.08, Parts::lit_letters({1.0, 0.74, 0.3}, 1.5, high, 0.08), {0, middle + 0.12, 0.04});
	CabinetText::raise(frame, "GRAB A FRIEND", 0.2, wide, 0.03, Parts::glow(CREAM, 1.3), {0, middle - 0.33, 0.025});
	return Parts::bulbs(frame, around({2 * SIDE - 0.3, MARQUEE_H - 0.22}, 0.11, BULBS), 0.07, 0.03, chrome(), BODY);
}
