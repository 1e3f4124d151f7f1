/*
 * Builds the cabinet once, in the constructor; after that its look changes through shine() and
 * through the materials and the button it hands out. The builders hang their parts under this node
 * at places taken from CabinetPlan, so the prints and lights here have to agree with the boxes
 * that build_body() makes first. Materials made by lamp() also go into the list lamps, where
 * whoever drives the show can reach them, while the neon lines and the button's glow are kept
 * apart. shine() does double duty: it sets the neon lines' own energy and the light that they cast
 * on the surfaces of GROUP.
 */
#include "src/tall_order/stage/cabinet.h"

#include "src/looks/cabinet_text.h"
#include "src/looks/parts.h"
#include "src/tall_order/stage/tall_order_blocks.h"

using namespace CabinetPlan;
using Blocks = TallOrderBlocks;

static constexpr double TUBE = 0.028;  // radius of the neon lines
// The colour inputs that the side art and the lightboxes have in common. Each print copies the
// list and appends its own inputs.
static const Surface::Inputs RAMP = {{"low", Blocks::LOW}, {"minor", Blocks::MINOR}, {"high", Blocks::HIGH}};

TallOrderCabinet::TallOrderCabinet()
	: Spatial("Cabinet"), minor_line_(Parts::glow(Blocks::MINOR, 0)), top_line_(Parts::glow(Blocks::HIGH, 0)) {
	build_body();
	light_well();
	close_well();
	print_sides();
	print_scale();
	build_sign();
	add_button();
	// The neon lines were made with energy 0, so this gives them their resting light, and the
	// surfaces their first tubes.
	shine(0, 0);
}

// Stores the new material and returns a reference to the same one, so that what a driver sets on
// the entry in lamps shows on the part that wears it.
MaterialRef TallOrderCabinet::lamp(const char* shader, const Surface::Inputs& inputs) {
	return lamps.emplace_back(Parts::effect(shader, inputs));
}

// ---- The well

// The wall of lamps: a face for each, which knows the lamp's middle, so that its light is worked out at corners.
static MeshRef wall_of_lamps(const Vec2& low, const Vec2& high, const Vec2& apart) {
	auto wall = std::make_shared<Mesh>();
	// Rows start at a plain floor, so the lowest one may be cut by the wall's edge. Columns start
	// at the nearest cell border instead: if low.x / apart.x comes out as -6.0001, floor alone
	// would give -7 and a sliver of a lamp, but with 0.5 added it gives -6. The 0.01 does the same
	// for the right edge.
	for (Vec2 cell = glm::floor(low / apart); cell.y * apart.y < high.y; ++cell.y)
		for (cell.x = std::floor(low.x / apart.x + 0.5f); cell.x * apart.x < high.x - 0.01f; ++cell.x) {
			const Vec2 from = glm::max(cell * apart, low), to = glm::min((cell + 1.0f) * apart, high);
			const MeshRef lamp = Mesh::quad(to - from);
			// The middle of the uncut cell, also where the face was clipped to the wall, so a cut
			// lamp is lit like a whole one.
			lamp->uv2.assign(lamp->positions.size(), (cell + 0.5f) * apart);
			wall->append(*lamp, Transform::at(Vec3((from + to) * 0.5f, 0)));
		}
	return wall;
}

void TallOrderCabinet::light_well() {
	std::vector<Vec3> colors;
	// Two rows more than TOP, so that the list also covers the top row and one above it when
	// counting from 0. Linear, since a plain Vec3 doesn't say that it is a colour.
	for (int row = 0; row < Game::TOP + 2; ++row) {
		const Color color = Blocks::color(row).to_linear();
		colors.emplace_back(color.r, color.g, color.b);
	}
	// Half a row high, so the edges of rows, at multiples of ROW_H, fall between lamps. The mesh
	// and the shader's lamp_size must keep the same value.
	const Vec2 apart(Game::BLOCK / 2, Game::ROW_H / 2);
	board = lamp("tall_order/backboard", {{"minor_y", MINOR_Y}, {"top_y", TOP_Y}, {"minor_color", Blocks::MINOR}, {"top_color", Blocks::HIGH},
	                                      {"row_colors", colors}, {"lamp_size", apart}, {"row_h", Game::ROW_H}});
	// 0.005 in front of the dark back wall, whose face build_well() puts at INNER_BACK - 0.04. At
	// equal depth the two would flicker.
	Parts::add_part(*this, wall_of_lamps({-HALF, DECK_Y}, {HALF, RAIL_Y}, apart), board, {0, 0, INNER_BACK - 0.035});

	Kit kit(3);
	for (const auto& [y, line] : {std::pair(MINOR_Y, minor_line_), std::pair(TOP_Y, top_line_)})
		kit.rod(Vec3(-HALF + 0.03, y, INNER_BACK + 0.02), Vec3(HALF - 0.03, y, INNER_BACK + 0.02), TUBE, line, 8);
	const MaterialRef strips = lamp("tall_order/look_strip", {{"low", Blocks::LOW}, {"mid", Blocks::MINOR}, {"high", Blocks::HIGH}, {"top_y", TOP_Y}});
	auto bar = [&](double x, double z, double low, double high, double wide) {
		kit.box(Vec3(x - wide / 2, low, z - wide / 2), Vec3(x + wide / 2, high, z + wide / 2), strips, 0.01);
	};
	// A bar's outer side is at HALF - 0.04 + 0.022 = HALF - 0.018, just clear of the glossy side
	// walls, which reach in to HALF - 0.012.
	for (double z : {GLASS_Z - 0.06, INNER_BACK + 0.05})
		for (int s : {-1, 1}) bar(s * (HALF - 0.04), z, DECK_Y + 0.05, RAIL_Y - 0.02, 0.044);
	for (double x : {CHUTE_LEFT + 0.02, CHUTE_RIGHT - 0.02}) bar(x, CHUTE_Z - 0.2, CHUTE_LOW, CHUTE_HIGH, 0.03);
	const MaterialRef bright = lamp("tall_order/look_strip", {{"low", lerp(Blocks::LOW, WHITE, 0.3) * 1.6}});
	kit.box(Vec3(-OUTER + 0.1, -0.5, DECK_DEPTH - 0.01), Vec3(OUTER - 0.1, -0.45, DECK_DEPTH + 0.03), bright, 0.01, deck_frame());
	kit.commit(*this, false);
	// A wider, see-through panel around the bright strip on the deck's front, centred on the
	// strip's middle at -0.475.
	const MaterialRef on_panel = Parts::effect("tall_order/lit_panel", {{"color", Color(0.35, 0.95, 1.0)}});
	on_panel->blend = Material::MIX;
	Parts::decal(*this, on_panel, {2 * OUTER, 0.72}, deck_frame() * Transform::at({0, -0.475, DECK_DEPTH + 0.005}));
}

void TallOrderCabinet::close_well() {
	const Vec2 size(Game::WELL, RAIL_Y - DECK_Y);
	Parts::add_part(*this, Mesh::box({size.x, size.y, 0.03}),
	                Parts::front_pane({{"tint", Color(0.5, 0.85, 1.0)}, {"marks", 0.9}, {"marks_at", Vec2(0.7, 1.3)}, {"roof_y", RAIL_Y},
	                                   {"strip_at", Vec2(-HALF + 0.04, HALF - 0.04)}, {"strip_energy", 0.45}}),
	                {0, DECK_Y + size.y / 2, GLASS_Z});
}

// At 0 the lines rest at energies 2.6 and 2.8; at 1 they reach 6.6 and 7.8. The same sums go to
// the rods' materials and to the tubes below, and have to be changed in both places.
void TallOrderCabinet::shine(double minor, double top) {
	minor_line_->set("energy", 2.6 + 4 * minor);
	top_line_->set("energy", 2.8 + 5 * top);
	auto line = [](double y, const Color& color, double energy) {
		// The light grows with the rod's thickness: 2.6 * 2 * 0.028 is about 0.15 at rest.
		return Surface::Tube{{-HALF, y, INNER_BACK + 0.02}, {HALF, y, INNER_BACK + 0.02}, color, energy * 2 * TUBE};
	};
	// The full list is built anew on each call, with the steady side strips and the deck's strip
	// too, because set_tubes() gets the tubes of the whole group at once.
	std::vector<Surface::Tube> tubes = {line(MINOR_Y, Blocks::MINOR, 2.6 + 4 * minor), line(TOP_Y, Blocks::HIGH, 2.8 + 5 * top)};
	for (int s : {-1, 1}) {
		const double x = s * (HALF - 0.04), z = GLASS_Z - 0.06;
		tubes.push_back({{x, DECK_Y, z}, {x, RAIL_Y, z}, Blocks::MID, 0.05});
	}
	const double front = DECK_DEPTH + 0.02;
	tubes.push_back({deck_frame() * Vec3(-OUTER, -0.47, front), deck_frame() * Vec3(OUTER, -0.47, front), Blocks::LOW, 0.06});
	Surface::set_tubes(GROUP, tubes);
}

// ---- Prints

void TallOrderCabinet::print_sides() {
	const Vec2 size(FRONT - BACK - 0.16, WIN_Y1 - DECK_Y - 0.1);
	Surface::Inputs inputs = RAMP;
	inputs.insert(inputs.end(), {{"size", size}, {"body", BODY}});
	const MaterialRef art = Surface::adopt(GROUP, Parts::effect("tall_order/art_side", inputs));
	// The quarter turn faces the print outward, to the left or right by the sign of s, and 0.004
	// keeps it off the column.
	for (int s : {-1, 1})
		Parts::decal(*this, art, size, {turned(Vec3(0, s * PI / 2, 0)), {s * (OUTER + 0.004), (WIN_Y1 + DECK_Y) / 2, (FRONT + BACK) / 2}});
}

void TallOrderCabinet::print_scale() {
	// The left column's counterpart of the chute: same width, mirrored x. It runs from y 0 to
	// TOP_Y, so its steps meet the rows in the well.
	const Vec2 size(CHUTE_W, TOP_Y);
	const double x = -CHUTE_X, z = FRONT + 0.01;
	Surface::Inputs inputs = RAMP;
	inputs.insert(inputs.end(), {{"motif", 2}, {"size", size}, {"steps", double(Game::TOP)}, {"minor_row", double(Game::MINOR)}, {"energy", 1.4}});
	Parts::decal(*this, lamp("tall_order/art_lightbox", inputs), size, Transform::at({x, TOP_Y / 2, FRONT + 0.003}));

	auto print = [&](const std::string& text, double y, const Color& color, double height = 0.2) {
		CabinetText::print(*this, text, height, CHUTE_W - 0.04, color, Transform::at({x, y, z}));
	};
	// The word goes one row above the MINOR row and the bonus one below, which leaves the row
	// itself clear.
	print("MINOR", Game::row_y(Game::MINOR + 1), Blocks::MINOR * 1.7);
	print("+" + std::to_string(Game::MINOR_BONUS), Game::row_y(Game::MINOR - 1), Blocks::MINOR * 1.7);
	print("TOP", TOP_Y + 0.42, Blocks::HIGH * 1.7);
	for (int row : {5, 10, 15}) print(std::to_string(row), Game::row_y(row), CREAM * 1.3, 0.26);
	// The rail stands out to FRONT + 0.1, so this line needs more depth than the column's prints.
	CabinetText::print(*this, "STACK TO THE TOP AND WIN IT", 0.16, Game::WELL - 0.5, GOLD * 1.5,
	                   Transform::at({0, (RAIL_Y + WIN_Y0) / 2, FRONT + 0.111}));
}

// ---- The sign

void TallOrderCabinet::build_sign() {
	// Everything below is placed in the leaning frame, where z 0 is the front of the sign's box
	// and y runs from 0 to MARQUEE_H.
	Spatial& sign = make<Spatial>("Marquee");
	sign.set_transform(sign_frame());
	const Vec2 face(2 * OUTER - 0.5, MARQUEE_H - 0.42);
	const double middle = MARQUEE_H / 2;
	auto picture = [&](const Vec2& size, double energy, const Transform& at) {
		Surface::Inputs inputs = RAMP;
		inputs.insert(inputs.end(), {{"motif", 1}, {"size", size}, {"energy", energy}});
		Parts::decal(sign, lamp("tall_order/art_lightbox", inputs), size, at);
	};
	picture(face, 1.25, Transform::at({0, middle, 0.01}));
	const double deep = FRONT - BACK;
	// A separate lamp for each side, since the picture's size is an input of the material.
	for (int s : {-1, 1}) picture({deep - 0.3, face.y}, 0.8, {turned(Vec3(0, s * PI / 2, 0)), {s * (OUTER + 0.084), middle, -deep / 2}});

	const double high = 0.74, wide = 2 * OUTER - 1.1;
	CabinetText::raise(sign, "TALL ORDER", high, wide, 0.07, Parts::lit_letters({1.0, 0.89, 0.68}, 1.8, high, 0.07), {0, middle + 0.17, 0.05});
	// The same words again, dark, a little right, lower and further back: a drop shadow for the
	// lit letters.
	CabinetText::raise(sign, "TALL ORDER", high, wide, 0.03, Material::unlit(BODY_DARK * 0.4, Material::OPAQUE), {0.05, middle + 0.11, 0.015});
	CabinetText::raise(sign, "STACK IT HIGH", 0.22, 2 * OUTER - 2, 0.03, Parts::glow(PINK, 1.8), {0, middle - 0.36, 0.02});
	add_bulbs(sign);
}

// ---- Bulbs

void TallOrderCabinet::add_bulbs(Spatial& sign) {
	struct Bulb {
		Vec3 at;
		Color color;
		double height;  // in towers
	};
	auto add = [this](Spatial& on, const std::vector<Bulb>& all, bool around_sign) {
		std::vector<Vec3> spots;
		for (const Bulb& bulb : all) spots.push_back(bulb.at);
		const Parts::Bulbs made = Parts::bulbs(on, spots, 0.075, 0.03, Surface::trim(GROUP, CHROME, 0.1), GOLD);
		made.lamps.material = lamp("tall_order/chase", {});
		made.halos.material = lamp("tall_order/chase", {{"halo", 1.0}});
		made.halos.material->blend = Material::ADD;
		for (Instances* each : {&made.lamps, &made.halos})
			for (int i = 0; i < each->count(); ++i) {
				each->set_color(i, all[i].color);
				// Spots, colours and data share one index, so the order of the list is the order
				// that the shader gets in the third value. The first is the height, the second
				// tells the sign's bulbs from the columns'.
				each->set_data(i, Vec4(all[i].height, around_sign, i, 0));
			}
	};

	constexpr int HIGH = 28;
	std::vector<Bulb> columns, ring;
	for (int s : {-1, 1})
		for (int i = 0; i < HIGH; ++i) {
			const double y = lerp(DECK_Y + 0.25, WIN_Y1 - 0.25, i / (HIGH - 1.0));
			// The lowest bulbs sit at DECK_Y + 0.25 = -0.37, below the tower's foot, so their
			// height is negative. The colour is clamped for that, the height is not.
			columns.push_back({{s * (OUTER - 0.15), y, FRONT}, lerp(Blocks::LOW, GOLD, clamped(y / TOP_Y, 0, 1)), y / TOP_Y});
		}
	add(*this, columns, false);

	// Clockwise from the top left.
	const double half = OUTER - 0.05, low = 0.12, high = MARQUEE_H - 0.12;
	// Bulbs first to first + count - 1 of a side that is split into "of" equal steps.
	auto line = [&](const Vec2& from, const Vec2& to, int count, int of, int first) {
		for (int i = first; i < first + count; ++i) ring.push_back({Vec3(lerp(from, to, i / double(of)), 0), GOLD, 1.25});
	};
	line({-half, high}, {half, high}, 15, 14, 0);
	// The long sides hold both of their corners, 0/14 to 14/14. The short ones take just 1/3 and
	// 2/3, so no corner gets two bulbs: 15 + 2 + 15 + 2 = 34.
	line({half, high}, {half, low}, 2, 3, 1);
	line({half, low}, {-half, low}, 15, 14, 0);
	line({-half, low}, {-half, high}, 2, 3, 1);
	add(sign, ring, true);
}

// ---- The button

void TallOrderCabinet::add_button() {
	Spatial& seat = make<Spatial>("Button");
	seat.set_transform(deck_frame() * Transform(scaled(Basis(1), Vec3(0.94)), {0, 0, DECK_DEPTH / 2 - 0.02}));
	Kit kit = Kit::cached("tall_order/button", 5);
	kit.lathe({{0.62, 0}, {0.62, 0.06}, {0.55, 0.1}, {0.5, 0.06}, {0, 0.06}}, 40, Surface::trim(GROUP, CHROME, 0.1));
	kit.commit(seat);

	// A node of its own, so that the dome and its word go down together while the chrome ring
	// stays.
	Spatial& cap = seat.make<Spatial>("Cap");
	button_glow = Material::plain({0.9, 0.12, 0.2}, 0.18);
	button_glow->set("emission", Color(1.0, 0.18, 0.3)).set("coat", 1.0).set("coat_roughness", 0.06);
	// The dome begins at 0.04, below the ring's floor at 0.06, so no gap shows at rest. Its widest
	// radius, 0.48, passes the ring's inner 0.5.
	cap.make<MeshNode>("Dome", Kit::lathe_mesh({{0.47, 0.04}, {0.48, 0.14}, {0.42, 0.2}, {0.24, 0.23}, {0, 0.24}}, 40), button_glow);
	CabinetText::print(cap, "STACK", 0.22, 0.62, {1.0, 0.92, 0.85}, {Parts::lying(Vec3(0, 0, -1)), {0, 0.25, 0.03}});
	for (const auto& [x, text] : {std::pair(-1.85, "ONE BUTTON"), std::pair(1.85, "ONE NERVE")})
		CabinetText::print(*this, text, 0.26, 1.9, BODY, deck_frame() * Transform(Parts::lying(Vec3(0, 0, -1)), {x, 0.006, DECK_DEPTH / 2}));
	button = cap;
}
