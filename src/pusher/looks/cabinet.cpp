#include "src/pusher/looks/cabinet.h"

#include <cstdio>

namespace {

using Look = TableLook;
using T = Table;

constexpr double BED = T::BED_HALF_WIDTH;             // half the first machine's bed
constexpr double GLASS = BED + T::WALL_THICKNESS;     // the outer face of its glass
constexpr double EDGE = T::BED_FRONT_Z;               // where coins are won
constexpr double SCRAPER = T::SCRAPER_FRONT_Z;
constexpr double OUTER = Look::OUTER, GUTTER = Look::GUTTER, SHOULDER = Look::SHOULDER_Y, COUNTER = Look::COUNTER_Y;
constexpr double FACE = Look::FACE_Z, BACK = -5.6;
constexpr double HOOD_TOP = Look::MARQUEE_Y;
const Vec3 UP(0, 1, 0), AHEAD(0, 0, 1);
const Color GUTTER_LIGHT(1.0, 0.16, 0.2), ENGRAVED(0.16, 0.1, 0.04);

std::string numbered(const std::string& key, double measure) {
	char text[32];
	std::snprintf(text, sizeof text, "/%.4f", measure);
	return key + text;
}

}  // namespace

Cabinet::Cabinet(Spatial& parent, const Palette& colors, const std::string& key, uint64_t seed, double wall_end,
                 const Shape& shape)
	: colors(colors), wall_end(wall_end), shape(shape), decor(parent.make<Spatial>("Decor")),
	  kit(Kit::cached(numbered(key, wall_end), seed)), show(std::make_unique<LightShow>()), key_(key) {
	show->bulb_color = colors.bulb;
	show->accent_a = colors.accent_a;
	show->accent_b = colors.accent_b;
}

std::vector<double> Cabinet::spread(double from, double to, int count) {
	std::vector<double> places;
	for (int i = 0; i < count; ++i) places.push_back(lerp(from, to, i / (count - 1.0)));
	return places;
}

// ---- screws

Transform Cabinet::screw_at(const Vec3& at, const Vec3& normal, double size) {
	Vec3 x = normalized(glm::cross(normal, std::abs(normal.x) < 0.9f ? Vec3(1, 0, 0) : Vec3(0, 1, 0)));
	Basis facing(x, normal, glm::cross(x, normal));
	double turn = floor_mod(12.9898 * at.x + 78.233 * at.y + 37.719 * at.z, TAU);
	return {scaled(facing * turned(UP, turn), Vec3(size)), at};
}

void Cabinet::add_screws(Spatial& parent, const std::vector<Transform>& at, const Color& steel) {
	if (at.empty()) return;
	static const Kit::Profile HEAD = {{0.1, 0},       {0.1, 0.012},   {0.086, 0.024}, {0.068, 0.012},
	                                  {0.057, 0.012}, {0.055, 0.032}, {0.038, 0.044}, {0, 0.048}};
	static const Kit::Profile FROM_AFAR = {{0.1, 0}, {0.086, 0.024}, {0, 0.032}};
	static const MaterialRef material = [&] {
		auto made = std::make_shared<Material>("screw");
		made->set("color", steel);
		return made;
	}();
	Instances& heads = parent.make<Instances>("Screws", Kit::lathe_mesh(HEAD, 12, FROM_AFAR), material);
	heads.shadow = Drawn::NO_SHADOW;
	heads.set_count(static_cast<int>(at.size()));
	for (int i = 0; i < heads.count(); ++i) heads.set_placement(i, at[i]);
}

void Cabinet::screw(const Vec3& at, const Vec3& normal, double size) { screws_.push_back(screw_at(at, normal, size)); }

void Cabinet::screws(const std::vector<Vec3>& at, const Vec3& normal, double size) {
	for (const Vec3& one : at) screw(one, normal, size);
}

// ---- lamps

LightShow::Strip Cabinet::add_strip(Node& parent, const Vec3& size, const Vec3& at, const Color& color, double energy) {
	LightShow::Strip made{Parts::glow(color, energy), static_cast<int>(show->tubes.size()), energy};
	Parts::add_part(parent, Mesh::box(size), made.material, at);
	int along = size.x > size.z ? 0 : 2;
	Vec3 half(0, 0, 0);
	half[along] = size[along] / 2;
	double wide = std::max(size[1], size[2 - along]);
	show->tubes.push_back({at - half, at + half, color, energy * wide});
	return made;
}

LightShow::Strip Cabinet::strip(const Vec3& size, const Vec3& at, const Color& color, double energy) {
	return add_strip(decor, size, at, color, energy);
}

LightShow::Strip Cabinet::strip_on(Spatial& rides, const Vec3& size, const Vec3& at, const Color& color, double energy) {
	LightShow::Strip made = add_strip(rides, size, at, color, energy);
	const Surface::Tube& tube = show->tubes.back();
	show->riders.push_back({made.near, rides, tube.from, tube.to});
	return made;
}

void Cabinet::bulbs(Spatial& sign, const std::vector<Vec3>& spots, double radius, bool in_sockets) {
	const Parts::Bulbs made = Parts::bulbs(sign, spots, radius, 0.07, in_sockets ? Look::chrome(colors) : nullptr, colors.bulb);
	show->bulbs = made.lamps;
	show->halos = made.halos;
}

MaterialRef Cabinet::lit_board(const Color& face) {
	const Surface::Inputs lit = {{"wear", 0.0}, {"grime", 0.25}, {"energy", 0.5}};
	show->board = {Surface::paint(Look::GROUP, face, 0.4, lit), -1, 0.5};
	return show->board.material;
}

void Cabinet::framed(const Vec2& a, const Vec2& b, const MaterialRef& panel, const Transform& at) {
	const MaterialRef chrome = Look::chrome(colors);
	const double edge = 0.04;
	kit.box(Vec3(a, -0.02), Vec3(b, 0.02), panel, 0, at);
	for (double y : {a.y, b.y}) kit.box(Vec3(a.x, y - edge, 0), Vec3(b.x, y + edge, 0.07), chrome, 0.03, at);
	for (double x : {a.x, b.x}) kit.box(Vec3(x - edge, a.y, 0), Vec3(x + edge, b.y, 0.07), chrome, 0.03, at);
}

void Cabinet::title(Spatial& sign, const std::string& text, double height, const Vec2& middle, double energy) {
	const bool first = !show->title.material;
	const MaterialRef shadow = Material::unlit(colors.body_dark.darkened(0.6), Material::OPAQUE);
	if (first) show->title = {Parts::lit_letters(colors.title_glow, energy, height), static_cast<int>(show->tubes.size()), energy};
	MeshNode& letters = Parts::letters(sign, text, height, 0.14, show->title.material, Vec3(middle, 0.06));
	Parts::letters(sign, text, height, 0.05, shadow, Vec3(middle + Vec2(0.06, -0.07), 0.021));
	if (!first) return;
	Vec3 low, high;
	letters.mesh()->bounds(low, high);
	const Transform& at = sign.transform();
	show->tubes.push_back({at * Vec3(low.x, middle.y, 0.3), at * Vec3(high.x, middle.y, 0.3), colors.title_glow, 0.1});
}

void Cabinet::wash(Spatial& sign, const Vec3& at, double energy, double range, double specular) {
	Light& light = sign.make<Light>("Wash");
	light.set_position(at);
	light.color = colors.bulb;
	light.set_energy(energy);
	light.range = range;
	light.attenuation = 1.3;
	light.specular = specular;
	show->wash = light;
}

// ---- sections

void Cabinet::body() {
	MaterialRef lacquer = Look::lacquer(colors), wood = Look::counter(colors), chrome = Look::chrome(colors);
	const double glass = shape.bed + T::WALL_THICKNESS, from = shape.from_z;
	const double seam = from + 0.45 * (wall_end - from), lip = 0.035;
	const double plate_z = (seam + wall_end) / 2;
	for (int s : {-1, 1}) {
		kit.box(Vec3(s * glass, Look::FLOOR_Y, shape.back_z), Vec3(s * OUTER, SHOULDER, wall_end), lacquer, 0.07, {}, true);
		kit.box(Vec3(s * GUTTER, Look::FLOOR_Y, wall_end), Vec3(s * OUTER, SHOULDER, FACE), lacquer, 0.07, {}, true);
		double inner = s * (glass + 0.22), outer = s * (OUTER + lip);
		kit.box(Vec3(inner, SHOULDER, from), Vec3(outer, COUNTER, seam), wood);
		kit.box(Vec3(inner, SHOULDER, seam), Vec3(outer, COUNTER, wall_end), wood);
		kit.box(Vec3(s * (GUTTER - lip), SHOULDER, wall_end), Vec3(outer, COUNTER, FACE + lip), wood);
		kit.box(Vec3(s * glass, SHOULDER, from), Vec3(inner, SHOULDER + 0.2, wall_end + 0.05), chrome, 0.05);
		kit.box(Vec3(s * (OUTER - 0.5), -1.25, FACE - 0.02), Vec3(s * (OUTER - 0.15), -0.85, FACE + 0.04), chrome, 0.03);
		screw(Vec3(s * (OUTER - 0.32), -1.05, FACE + 0.04), AHEAD);
		for (double z : {from + 0.4, seam - 0.22, seam + 0.22, wall_end - 0.25})
			for (double x : {OUTER - 0.2, glass + 0.42}) screw(Vec3(s * x, COUNTER, z), UP);
		for (double z : spread(wall_end + 0.3, FACE - 0.25, 4)) screw(Vec3(s * (OUTER - 0.13), COUNTER, z), UP);
		for (double y : {-1.55, -5.95}) screw(Vec3(s * (OUTER - 0.25), y, FACE), AHEAD);
	}

	// Its upper edge lies just below the rail: worn, it would be a ragged line.
	const MaterialRef unworn = Surface::paint(Look::GROUP, colors.body, 0.3, {{"wear", 0.0}, {"grime", 0.55}});
	kit.box(Vec3(-OUTER, Look::FLOOR_Y, Look::TRAY_FRONT_Z), Vec3(OUTER, -1.0, FACE), unworn, 0.07, {}, true);
	kit.rod(Vec3(-OUTER - 0.04, -0.95, FACE - 0.125), Vec3(OUTER + 0.04, -0.95, FACE - 0.125), 0.12, chrome, 12);
	kit.box(Vec3(-OUTER - 0.05, Look::FLOOR_Y, shape.back_z - 0.1), Vec3(OUTER + 0.05, Look::FLOOR_Y + 0.5, FACE + 0.05), Look::worn_steel(colors));
	Vec2 print(8.8, 4.4);
	Parts::decal(decor, Surface::printed(Look::GROUP, shape.apron, print, {colors.body, colors.body_dark, colors.panel, colors.trim}, {{"wear", 0.15}}), print,
	            Transform::at(Vec3(0, -3.75, FACE + 0.006)));

	const double plate_x = (glass + OUTER) / 2 + 0.13;
	kit.box(Vec3(plate_x - 0.23, COUNTER, plate_z - 0.6), Vec3(plate_x + 0.23, COUNTER + 0.02, plate_z + 0.6), Look::brass(), 0.008);
	for (double z : {-0.55, 0.55}) screw(Vec3(plate_x, COUNTER + 0.02, plate_z + z), UP, 0.4);
	decor.add(Parts::label("LAST CHANCE NOVELTY CO.\nPATENT PENDING SINCE 1961\nDO NOT FEED BY HAND", 0.07, ENGRAVED,
	                      {Parts::lying(Vec3(1, 0, 0)), Vec3(plate_x, COUNTER + 0.024, plate_z)}));
	Look::add_house_rules(decor, colors.rules, colors.branded,
	                      Vec3(-(glass + OUTER) / 2 - 0.1, COUNTER + 0.004, plate_z), Look::RULES_FROM_Z);
}

// The gutters beside the bed, where lost coins fall, and the edge over which they are won.
void Cabinet::trough() {
	MaterialRef steel = Look::worn_steel(colors), chrome = Look::chrome(colors), black = Look::black(), lacquer = Look::lacquer(colors);
	const double bed = shape.bed, lit_edge = EDGE - 0.085;  // the gutters' strips end where that along the edge begins
	for (int s : {-1, 1}) {
		kit.box(Vec3(s * (GUTTER - 0.035), -3.2, wall_end + 0.05), Vec3(s * GUTTER, SHOULDER - 0.02, EDGE - 0.1), steel, 0.015);
		kit.rod(Vec3(s * (bed + 0.03), -0.06, wall_end + 0.06), Vec3(s * (bed + 0.03), -0.06, EDGE + 0.02), 0.055, chrome);
		kit.box(Vec3(s * (bed - 0.25), -4.6, wall_end), Vec3(s * bed, -1.0, EDGE - 0.05), black, 0);
		kit.box(Vec3(s * bed, -4.6, wall_end), Vec3(s * GUTTER, -4.4, EDGE), black, 0);
		// Low enough for the catcher's tray, which hangs over it where the glass is long.
		kit.box(Vec3(s * bed, -4.6, EDGE - 0.06), Vec3(s * GUTTER, -0.66, EDGE), Look::ink(colors), 0.03);
		show->gutters.push_back(
			strip(Vec3(0.06, 0.05, lit_edge - wall_end), Vec3(s * (bed - 0.03), 0.012, (lit_edge + wall_end) / 2), GUTTER_LIGHT, 1.4));
		double rail = s * (GUTTER - 0.06);
		kit.rod(Vec3(rail, Look::TRAY_FLOOR_Y - 0.02, EDGE - 0.2), Vec3(rail, Look::TRAY_FLOOR_Y - 0.02, Look::TRAY_FRONT_Z), 0.06, chrome);
		for (double z : {EDGE + 0.1, 7.4})
			kit.box(Vec3(s * (GUTTER - 0.01), -2.52, z - 0.12), Vec3(s * (GUTTER - 0.13), -2.3, z + 0.12), chrome, 0.02);
		for (double z : spread(wall_end + 0.3, EDGE - 0.35, 3))
			for (double y : {-0.25, -2.6}) screw(Vec3(s * (GUTTER - 0.035), y, z), Vec3(-s, 0, 0), 0.6);
	}
	show->win_edge = strip(Vec3(2 * bed, 0.05, 0.08), Vec3(0, 0.012, lit_edge + 0.04), colors.trim, 2.6);
	kit.box(Vec3(-bed - 0.05, -0.2, EDGE - 0.02), Vec3(bed + 0.05, -0.03, EDGE + 0.08), Look::gold(colors));
	kit.box(Vec3(-bed, -1.0, EDGE), Vec3(bed, -0.22, EDGE + 0.045), lacquer, 0.02);
	kit.rod(Vec3(-bed, -0.25, EDGE + 0.05), Vec3(bed, -0.25, EDGE + 0.05), 0.035, chrome);
	kit.box(Vec3(-bed, -1.0, EDGE + 0.02), Vec3(bed, -0.9, EDGE + 0.07), chrome, 0.02);
	for (double x : spread(-bed + 0.35, bed - 0.35, static_cast<int>(2 * bed))) screw(Vec3(x, -0.58, EDGE + 0.045), AHEAD, 0.65);
}

void Cabinet::glass_frame(const Color& left, const Color& right) {
	MaterialRef chrome = Look::chrome(colors);
	const double from = shape.from_z, top = shape.glass_top;
	for (int s : {-1, 1}) {
		double x = s * (shape.bed + T::WALL_THICKNESS / 2);
		kit.box(Vec3(x - 0.2, top - 0.02, from), Vec3(x + 0.2, top + 0.12, wall_end + 0.07), chrome, 0.05);
		for (double beside : {-0.13, 0.13})
			kit.rod(Vec3(x + beside, top + 0.075, from + 0.02), Vec3(x + beside, top + 0.075, wall_end + 0.05), 0.06, chrome);
		kit.box(Vec3(x - 0.15, top - 0.3, wall_end - 0.02), Vec3(x + 0.2, top, wall_end + 0.07), chrome, 0.03);
		kit.box(Vec3(x - 0.15, SHOULDER, wall_end - 0.02), Vec3(x + 0.2, SHOULDER + 0.42, wall_end + 0.07), chrome, 0.03);
		screw(Vec3(x, top - 0.15, wall_end + 0.07), AHEAD, 0.6);
		screw(Vec3(x, SHOULDER + 0.21, wall_end + 0.07), AHEAD, 0.6);
		strip(Vec3(0.05, 0.03, wall_end - from - 0.1), Vec3(x, top + 0.13, (wall_end + from + 0.1) / 2), s < 0 ? left : right, 2.2);
	}
}

void Cabinet::back() {
	MaterialRef lacquer = Look::lacquer(colors), cream = Look::cream(colors), chrome = Look::chrome(colors), steel = Look::worn_steel(colors);
	const double hood = Look::HOOD_Y, mouth = -3.25;
	Vec2 print(2 * BED, hood - 0.9);
	Parts::decal(decor, Surface::printed(Look::GROUP, 0, print, {colors.body, colors.body_dark, colors.panel, colors.trim}), print,
	            Transform::at(Vec3(0, 2.85, SCRAPER + 0.012)));
	for (int s : {-1, 1}) {
		kit.box(Vec3(s * GLASS, SHOULDER, BACK), Vec3(s * OUTER, HOOD_TOP, SCRAPER + 0.25), lacquer, 0.08, {}, true);
		kit.box(Vec3(s * (GLASS + 0.2), 1.0, SCRAPER + 0.22), Vec3(s * (OUTER - 0.2), 4.5, SCRAPER + 0.29), cream, 0.03);
		kit.box(Vec3(s * 3.38, 4.52, SCRAPER + 0.02), Vec3(s * 3.84, 5.4, mouth + 0.1), chrome, 0.03);
		for (double y : {1.2, 4.3}) screw(Vec3(s * (GLASS + OUTER) / 2, y, SCRAPER + 0.29), AHEAD);
		screw(Vec3(s * 3.3, 5.04, mouth), AHEAD);
		for (double y : {4.7, 5.2}) screw(Vec3(s * 3.61, y, mouth + 0.1), AHEAD);
	}
	kit.box(Vec3(-3.45, hood, SCRAPER), Vec3(3.45, HOOD_TOP, mouth), cream, 0.08, {}, true);
	show->sheen = {Parts::effect("sheen", {{"grime_tex", Surface::grime()}}), -1, 0.6};
	show->sheen.material->blend = Material::ADD;
	Parts::decal(decor, show->sheen.material, Vec2(6.9, 1.3), {turned(Vec3(-PI / 2, 0, 0)), Vec3(0, HOOD_TOP + 0.005, -3.75)});
	kit.box(Vec3(-3.5, 5.23, -3.35), Vec3(3.5, 5.34, -3.19), chrome);
	kit.box(Vec3(-3.5, 4.76, -3.35), Vec3(3.5, 4.85, -3.19), chrome);
	kit.box(Vec3(-3.3, hood - 0.02, SCRAPER), Vec3(3.3, hood, -3.35), Look::black(), 0);
	kit.box(Vec3(-3.4, 4.63, mouth - 0.08), Vec3(3.4, 4.77, mouth), steel, 0.025);
	for (double x : spread(-3, 3, 13)) kit.box(Vec3(x - 0.012, 4.6, SCRAPER + 0.1), Vec3(x + 0.012, 4.79, -3.35), chrome, 0.008);
	for (double x : spread(-2.9, 2.9, 5)) screw(Vec3(x, 4.7, mouth), AHEAD, 0.6);
	show->chute = strip(Vec3(6.2, 0.03, 0.5), Vec3(0, hood - 0.03, T::DROP_Z), colors.bulb, 3.0);
	Parts::letters(decor, colors.tagline + "   " + colors.small_print, 0.3, 0.02, Look::ink(colors), Vec3(0, 5.04, mouth), Parts::small_print());
}

void Cabinet::marquee() {
	MaterialRef lacquer = Look::lacquer(colors), chrome = Look::chrome(colors);
	const double height = Look::MARQUEE_HEIGHT, depth = Look::MARQUEE_DEPTH;
	Spatial& sign = decor.make<Spatial>("Marquee");
	const Transform at(turned(Vec3(Look::MARQUEE_TILT, 0, 0)), Vec3(0, Look::MARQUEE_Y, Look::MARQUEE_Z));
	sign.set_transform(at);
	Vec3 face_normal = at.basis[2];

	kit.box(Vec3(-OUTER, 0, -depth), Vec3(OUTER, height, 0), lacquer, 0.09, at);
	for (double y : {0.0, height})
		kit.box(Vec3(-OUTER - 0.04, y - (y > 0 ? 0.03 : 0.09), -depth - 0.04), Vec3(OUTER + 0.04, y + (y > 0 ? 0.09 : 0.03), 0.07), chrome, 0.04, at);
	framed(Vec2(4.54, 0.36), Vec2(-4.54, 2.64), lit_board(colors.panel * 0.93), at);
	for (double x : {-4.38, 4.38})
		for (double y : {0.5, 2.5}) screw(at * Vec3(x, y, 0.02), face_normal);
	kit.occluders.push_back(Parts::box_between(Vec3(-OUTER, Look::MARQUEE_Y, BACK), Vec3(OUTER, Look::MARQUEE_Y + 0.6, Look::MARQUEE_Z)));

	title(sign, colors.title, 1.4, Vec2(0, 1.5));

	// Clockwise from the top left, as seen from the front.
	const Vec3 corner(-4.72, 2.82, 0), across(9.44, 0, 0), down(0, -2.64, 0);
	std::vector<Vec3> spots;
	for (int i = 0; i < 20; ++i) spots.push_back(corner + across * (i / 20.0));
	for (int i = 0; i < 5; ++i) spots.push_back(corner + across + down * (i / 5.0));
	for (int i = 0; i < 20; ++i) spots.push_back(corner + across * (1 - i / 20.0) + down);
	for (int i = 0; i < 5; ++i) spots.push_back(corner + down * (1 - i / 5.0));
	bulbs(sign, spots, 0.095);
	wash(sign, Vec3(0, 1.6, 3.2), 1.5, 11, 0.15);
}

void Cabinet::drive() {
	MaterialRef chrome = Look::chrome(colors);
	for (int s : {-1, 1}) {
		double x = s * Look::DRIVE_X;
		kit.rod(Vec3(x, Look::DRIVE_Y, Look::DRIVE_FROM_Z), Vec3(x, Look::DRIVE_Y, Look::DRIVE_TO_Z), 0.05, chrome, 12);
		for (double z : {Look::DRIVE_FROM_Z, Look::DRIVE_TO_Z}) {
			kit.box(Vec3(x - 0.16, COUNTER, z - 0.1), Vec3(x + 0.16, 0.64, z + 0.1), chrome, 0.03);
			screw(Vec3(x, 0.64, z), UP, 0.5);
		}
	}
}

void Cabinet::dress_pusher(Spatial& on, const Vec3& size, const Color& light, bool on_rails) {
	Spatial& decor = on.make<Spatial>("Decor");
	const double half = size.x / 2, high = size.y / 2, face = size.z / 2;
	strip_on(decor, Vec3(size.x - 0.86, 0.08, 0.03), Vec3(0, -0.05, face + 0.012), light, 2.6);
	std::vector<Transform> screws;

	Kit body = Kit::cached(numbered(key_ + "/pusher-body", size.y), 5);
	body.box(Vec3(-half, -high, -face), Vec3(half, high, face), Look::pusher(), 0.035);
	for (double x : spread(0.3 - half, half - 0.3, static_cast<int>(std::lround(size.x)))) {
		body.box(Vec3(x - 0.05, 0.1 - high, face - 0.01), Vec3(x + 0.05, high - 0.12, face + 0.035), Look::pusher(), 0.015);
		for (double y : {0.2 - high, high - 0.22}) screws.push_back(screw_at(Vec3(x, y, face + 0.035), AHEAD, 0.5));
	}
	body.commit(decor);

	Kit trim = Kit::cached(numbered(key_ + "/pusher-trim", size.y), 3);
	MaterialRef gold = Look::gold(colors);
	trim.box(Vec3(-half, high - 0.12, face - 0.02), Vec3(half, high - 0.005, face + 0.03), gold, 0.02);
	trim.box(Vec3(-half, -high, face - 0.02), Vec3(half, 0.1 - high, face + 0.03), gold, 0.02);
	for (int s : {-1, 1}) {
		screws.push_back(screw_at(Vec3(s * (half - 0.23), -0.02, face), AHEAD, 0.8));
		if (!on_rails) continue;
		Vec3 block(s * Look::DRIVE_X, Look::DRIVE_Y - high, face - Look::DRIVE_BACK), half_block(0.17, 0.13, 0.2);
		trim.box(block - half_block, block + half_block, gold);
		trim.box(Vec3(s * 3.43, 0.21, 1.76), Vec3(s * 4.36, 0.33, 1.94), gold, 0.03);
		for (double z : {-0.12, 0.12}) screws.push_back(screw_at(block + Vec3(0, 0.13, z), UP, 0.55));
	}
	trim.commit(decor, false);
	add_screws(decor, screws, colors.steel);
}

std::vector<Aabb> Cabinet::table_boxes(double wall_end) {
	auto box = Parts::box_between;
	return {box(Vec3(-BED, -1, T::BED_BACK_Z), Vec3(BED, 0, EDGE)), box(Vec3(-4.1, T::PUSHER_HEIGHT, BACK), Vec3(4.1, 6, SCRAPER)),
	        box(Vec3(-GLASS, -1, T::WALL_BACK_Z), Vec3(-BED, T::WALL_HEIGHT, wall_end)),
	        box(Vec3(BED, -1, T::WALL_BACK_Z), Vec3(GLASS, T::WALL_HEIGHT, wall_end)),
	        box(Vec3(-GUTTER, -2.7, 5.2), Vec3(GUTTER, Look::TRAY_FLOOR_Y, Look::TRAY_FRONT_Z))};
}

void Cabinet::finish(const std::vector<Aabb>& fixed) {
	kit.commit(decor);
	add_screws(decor, screws_, colors.steel);
	std::vector<Aabb> boxes = kit.occluders;
	boxes.insert(boxes.end(), fixed.begin(), fixed.end());
	Surface::set_occluders(Look::GROUP, boxes);
	Surface::surround(decor, Look::GROUP);
	decor.add(std::move(show));
}
