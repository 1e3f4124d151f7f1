/*
 * Dresses the peg machine: its colours, the field of pegs and wedges behind a pane, the sign on
 * top, and a small dim copy of it for the hall. PegWorksLook::build drives a Cabinet through its
 * steps and puts build_field and build_sign between the glass frame and the drive. Pegs and wedges
 * both come from PegWorks::spots(), so what is drawn stands where the rules have it. The bed's
 * material is a single shared one, which build tells where the walls end. The lights that change
 * during play are not built here but in PegLights, a node that dress_parts hangs on the table.
 */
#include "src/pusher/looks/pegs_look.h"

#include "src/pusher/looks/cards.h"
#include "src/pusher/looks/neighbours.h"
#include "src/pusher/looks/peg_lights.h"

namespace {

using Look = TableLook;
using T = Table;
using P = PegWorks;

constexpr double GLASS = T::BED_HALF_WIDTH + T::WALL_THICKNESS, OUTER = Look::OUTER;
constexpr double HALF = P::FIELD_HALF, BACK = P::FIELD_BACK, FRONT = P::FIELD_FRONT, FOOT = P::FIELD_BOTTOM, TOP = P::FIELD_TOP;
constexpr double SIGN_HEIGHT = 1.4, SIGN_TILT = -0.3;
// The sign's own space: x across, y up from its foot, z toward the player, with its face at z = 0.
// Boxes of the kit get this transform as an argument, while nodes below "Marquee" inherit it, so a
// piece must take one way or the other and not both.
const Transform SIGN(turned(Vec3(SIGN_TILT, 0, 0)), Vec3(0, TOP + 0.3, BACK + 0.15));
const Vec3 AHEAD(0, 0, 1);
const Color BOARD(0.03, 0.06, 0.14), BRASS(0.86, 0.66, 0.32);

const Palette COLORS = {
	.title = "RAV IRUZU",
	.tagline = "EVERY COIN TAKES THE SCENIC ROUTE",
	.small_print = "*the pegs decide",
	.body = Color(0.04, 0.4, 0.24),
	.body_dark = Color(0.02, 0.2, 0.12),
	.panel = Color(0.98, 0.93, 0.76),
	.bed = Color(0.07, 0.12, 0.3),
	.bed_print = Color(0.169, 0.2784, 0.291),
	.steel = Color(0.8, 0.82, 0.86),
	.trim = Color(0.95, 0.68, 0.26),
	.accent_a = Color(0.62, 1.0, 0.25),
	.accent_b = Color(1.0, 0.55, 0.12),
	.bulb = Color(1.0, 0.86, 0.5),
	.title_glow = Color(0.3, 0.92, 0.36),
};

// Static, so that build and material("pegs_bed") get the same object and a new wall_end shows
// wherever the bed is used. The walls' end given here holds until the first build.
MaterialRef bed() {
	static const MaterialRef material = Look::bed(COLORS, Look::GROUP, HALF, T::BED_FRONT_Z, T::WALL_END_Z);
	return material;
}

MaterialRef board() { return Surface::paint(Look::GROUP, BOARD, 0.5, {{"wear", 0.2}, {"grime", 0.1}, {"scratches", 0.0}, {"energy", 2.5}}); }
MaterialRef brass() { return Surface::metal(Look::GROUP, BRASS, 0.22); }

// The two values are set once, on the first call; later calls hand out the same pane.
MaterialRef pane() {
	static const MaterialRef material = [] {
		MaterialRef made = Parts::pane(AHEAD, P::GLASS_BOTTOM);
		made->set("face_alpha", 0.025).set("marks", 0.0);
		return made;
	}();
	return material;
}

// How a turned piece stands on the board.
Transform on_board(double x, double y, double z = BACK) { return {turned(Vec3(PI / 2, 0, 0)), Vec3(x, y, z)}; }

// Looks the way that its corners' normals do.
void add_triangle(Kit::Batch& batch, uint32_t a, uint32_t b, uint32_t c) {
	// The factors are in reverse of the usual order, so a triangle ends up clockwise when seen
	// from the side its normals point to. With a = (0,0,0), b = (1,0,0), c = (0,1,0) and normals
	// along +z this gives (0,0,-1), which is against them, so b and c change places. Callers can
	// therefore pass corners in either order, but the normals must be in the batch first.
	const Vec3 way = glm::cross(batch.verts[c] - batch.verts[a], batch.verts[b] - batch.verts[a]);
	if (glm::dot(way, batch.normals[a] + batch.normals[b] + batch.normals[c]) < 0) std::swap(b, c);
	batch.indices.insert(batch.indices.end(), {a, b, c});
}

// A solid wedge at a side wall, from the board to the glass, with a round nose and a bevel toward the player.
void add_wedge(Kit::Batch& batch, const P::Spot& spot) {
	// The wedge is made in the plane of the board as an outline from the wall over the nose and
	// back to the wall, then drawn out from BACK to NEAR. The side along the wall gets no faces.
	constexpr double ROUND = 0.06, BEVEL = 0.06, NEAR = FRONT - 0.04;
	constexpr int TURNS = 4;
	// Spots left of the middle have a negative x, so `out` is -1 there and mirrors the normals
	// below; the rest of the method needs no case for the side.
	const double wall = std::copysign(HALF, spot.x), out = std::copysign(1, spot.x);
	const Vec2 nose(spot.x, spot.y), top(wall, spot.y + P::BUMPER_RISE), foot(wall, spot.y - P::BUMPER_DROP);
	// Directions from the nose along the upper and the lower edge, and the line halfway between
	// them, which points into the wedge.
	const Vec2 above = glm::normalize(top - nose), below = glm::normalize(foot - nose), inward = glm::normalize(above + below);
	// Both edges turned by a right angle, away from the wedge: `up` for the upper edge, `down` for
	// the lower one.
	const Vec2 up(-above.y * out, above.x * out), down(below.y * out, -below.x * out);
	// Centre of the nose's arc, set back so far that a circle of radius ROUND touches both edges.
	// If they are 60 degrees apart the dot product is 0.5, and the centre lies 0.12 behind the
	// sharp tip.
	const Vec2 middle = nose + inward * static_cast<float>(ROUND / glm::dot(-inward, up));

	struct Place {
		Vec2 at, normal;
	};
	std::vector<Place> outline = {{top, up}};
	for (int i = 0; i <= TURNS; ++i) {
		// Five normals fan from `up` to `down`. In a very flat wedge those two nearly cancel
		// halfway, and the small push outward keeps a direction there to normalize.
		const Vec2 normal = glm::normalize(lerp(up, down, i / double(TURNS)) - inward * 0.001f);
		outline.push_back({middle + normal * static_cast<float>(ROUND), normal});
	}
	outline.push_back({foot, down});

	// Two rows of corners for its side, two for the bevel, and the face's.
	constexpr uint32_t COUNT = 5;
	const auto first = static_cast<uint32_t>(batch.verts.size());
	for (const Place& place : outline) {
		// The face is drawn in by BEVEL along the normals. As BEVEL equals ROUND, the nose's
		// points all meet in `middle`; a larger bevel would carry them past it and fold the face
		// over.
		const Vec3 side(place.normal, 0), before(place.at, NEAR - BEVEL), face(place.at - place.normal * static_cast<float>(BEVEL), NEAR);
		const Vec3 bevel = glm::normalize(side + AHEAD);
		// How much a point belongs to the nose: 1 where the normal looks straight out of the tip
		// (3 - 2), 0.4 at a dot product of -0.8, and 0 from -2/3 upward, as on sides that are far
		// from facing outward.
		const double rounded = clamped(-3 * glm::dot(place.normal, inward) - 2, 0, 1);
		// Points on an edge are stored twice with different normals, so that side, bevel and face
		// are shaded apart instead of blending into one another. The order of these five is what
		// the row numbers below count on.
		batch.verts.insert(batch.verts.end(), {Vec3(place.at, BACK), before, before, face, face});
		batch.normals.insert(batch.normals.end(), {side, side, bevel, bevel, AHEAD});
		for (double polished : {rounded, rounded, 1.0, 1.0, 0.0}) batch.colors.emplace_back(polished, 0.5, 0, 1);
	}
	// Joins each place to the next one and stops before the last, which has no successor. That
	// works because this wedge's corners are the last in the batch: 7 places make 35 corners and 6
	// strips.
	for (uint32_t here = first; here + COUNT < batch.verts.size(); here += COUNT) {
		// Row 0 with 1 is the side, row 2 with 3 the bevel.
		for (uint32_t row : {here, here + 2}) {
			add_triangle(batch, row, row + COUNT, row + COUNT + 1);
			add_triangle(batch, row, row + COUNT + 1, row + 1);
		}
		const uint32_t face = COUNT - 1;
		// The face is a fan around the first place's corner. The first step is left out, as its
		// triangle would have that corner twice.
		if (here > first) add_triangle(batch, first + face, here + face, here + face + COUNT);
	}
}

// One mesh for the wedges of both sides, made at the first call and shared after that. The corners
// are already in the table's space, so it is placed at the origin.
MeshRef wedges() {
	static const MeshRef mesh = [] {
		Kit::Batch batch;
		for (const P::Spot& spot : P::spots())
			if (spot.bumper) add_wedge(batch, spot);
		return Kit::mesh_from(batch);
	}();
	return mesh;
}

// Builds the posts, the board with its printed lines, the pegs, the wedges and the pane. The posts
// are written once for the right side and mirrored by s, so their boxes get their corners in
// swapped x order on the left.
void build_field(Cabinet& c) {
	MaterialRef lacquer = Look::lacquer(COLORS), chrome = Look::chrome(COLORS), cream = Look::cream(COLORS), gold = brass();
	MaterialRef line = Surface::paint(Look::GROUP, COLORS.panel * 0.9, 0.4, {{"wear", 0.3}});
	const MaterialRef stem = Parts::effect("rod", {{"along", -AHEAD}, {"color", Color(0.09, 0.1, 0.14)}, {"hall", BLACK},
	                                               {"lamp", Color(0.72, 0.76, 0.9)}, {"slim", 30.0}});
	for (int s : {-1, 1}) {
		const double middle = s * (GLASS + OUTER) / 2;
		c.kit.box(Vec3(s * GLASS, Look::SHOULDER_Y, -5.6), Vec3(s * OUTER, TOP + 0.35, BACK + 0.25), lacquer, 0.08, {}, true);
		c.kit.box(Vec3(s * (GLASS + 0.2), 1.0, BACK + 0.22), Vec3(s * (OUTER - 0.2), TOP - 0.2, BACK + 0.29), cream, 0.03);
		for (double y : Cabinet::spread(1.35, TOP - 0.55, 7))
			c.kit.lathe({{0.11, 0}, {0.11, 0.03}, {0.07, 0.07}, {0, 0.08}}, 10, gold, on_board(middle, y, BACK + 0.29));

		c.kit.box(Vec3(s * HALF, P::GLASS_BOTTOM - 0.05, BACK), Vec3(s * (HALF + 0.25), TOP, FRONT + 0.14), lacquer, 0.05);
		c.kit.box(Vec3(s * (HALF - 0.03), P::GLASS_BOTTOM - 0.06, FRONT), Vec3(s * (HALF + 0.04), TOP + 0.02, FRONT + 0.17), chrome, 0.03);
		c.kit.box(Vec3(s * (HALF - 0.04), TOP - 0.02, BACK), Vec3(s * (HALF + 0.29), TOP + 0.05, FRONT + 0.18), gold, 0.03);
		for (double y : {P::GLASS_BOTTOM + 0.3, TOP - 0.4}) c.screw(Vec3(s * 3.62, y, FRONT + 0.14), AHEAD, 0.55);
		c.kit.box(Vec3(s * HALF, FOOT, BACK), Vec3(s * (HALF - 0.05), TOP, BACK + 0.02), line, 0);
	}
	c.kit.box(Vec3(-HALF - 0.25, 5.93, BACK - 0.4), Vec3(HALF + 0.25, TOP + 0.3, BACK), board(), 0);
	// The layers in front of the board step forward by 0.01: this sheet ends at BACK + 0.01 and
	// the lines at BACK + 0.02, so that no two faces share a depth and flicker.
	c.kit.box(Vec3(-HALF, FOOT, BACK), Vec3(HALF, TOP, BACK + 0.01), board(), 0);
	for (double y : {FOOT, TOP - 0.05}) c.kit.box(Vec3(-HALF, y, BACK), Vec3(HALF, y + 0.05, BACK + 0.02), line, 0);
	for (double x : Cabinet::spread(-3.1, 3.1, 9))
		c.kit.box(Vec3(x - 0.015, FOOT + 0.06, BACK), Vec3(x + 0.015, FOOT + 0.2, BACK + 0.02), line, 0);

	for (const P::Spot& spot : P::spots()) {
		// Bumpers have no stem; they are in the mesh from wedges(), added below.
		if (spot.bumper) continue;
		c.kit.rod(Vec3(spot.x, spot.y, BACK), Vec3(spot.x, spot.y, FRONT - 0.07), P::PEG_RADIUS, stem, 10);
		c.kit.lathe({{0.2, 0}, {0.2, 0.02}, {0.12, 0.05}, {0, 0.05}}, 12, gold, on_board(spot.x, spot.y));
	}
	Parts::add_part(c.decor, wedges(), Parts::effect("wedge"), {0, 0, 0}).shadow = Drawn::CASTS;
	const double high = TOP - P::GLASS_BOTTOM;
	// The box is placed by its middle: half its height below TOP, so it reaches from GLASS_BOTTOM
	// to TOP. Its back lies at FRONT + 0.025, clear of the stems, which end at FRONT - 0.07, and
	// of the wedges at FRONT - 0.04.
	Parts::add_part(c.decor, Mesh::box({2 * HALF, high, 0.05}), pane(), {0, TOP - high / 2, FRONT + 0.05});
	c.show->chute = c.strip(Vec3(6.6, 0.06, 0.03), Vec3(0, TOP - 0.12, BACK + 0.03), COLORS.bulb, 3.0);
}

// Dark green around letters that would be lost on cream. It is only seen from before.
void add_edge(Node& sign, const std::string& text, double height, const Vec3& at) {
	constexpr double WIDE = 0.035, DEEP = 0.05, COARSE = 3;
	const MeshRef letters = solid_text(text, height, DEEP, Font::display(), 3, COARSE);
	Mesh face;
	face.positions = letters->positions;
	face.normals = letters->normals;
	// Keeps the triangles that look forward, judged by their first corner, and drops sides and
	// backs. The corners are copied whole, so the indices stay valid without renumbering.
	for (size_t i = 0; i < letters->indices.size(); i += 3)
		if (letters->normals[letters->indices[i]].z > 0.5f) face.indices.insert(face.indices.end(), &letters->indices[i], &letters->indices[i] + 3);
	const auto edge = std::make_shared<Mesh>();
	// Four copies, each moved diagonally by WIDE, together stick out on all sides of the letters
	// and read as an outline.
	for (int x : {-1, 1})
		for (int y : {-1, 1}) edge->append(face, Transform::at({x * WIDE, y * WIDE, DEEP / 2}));
	Parts::add_part(sign, edge, Material::unlit(COLORS.body_dark.darkened(0.35), Material::OPAQUE), at);
}

// The kit's boxes, the framed board and the screws are brought into place with SIGN; title, edge,
// bulbs and wash are children of the node that already has it and take plain local positions.
void build_sign(Cabinet& c) {
	constexpr double HIGH = 0.92;  // its letters
	MaterialRef chrome = Look::chrome(COLORS);
	Spatial& sign = c.decor.make<Spatial>("Marquee");
	sign.set_transform(SIGN);
	c.kit.box(Vec3(-OUTER, 0, -0.7), Vec3(OUTER, SIGN_HEIGHT, 0), Look::lacquer(COLORS), 0.08, SIGN);
	c.kit.box(Vec3(-OUTER - 0.04, -0.08, -0.74), Vec3(OUTER + 0.04, 0.03, 0.06), chrome, 0.04, SIGN);
	c.kit.box(Vec3(-OUTER - 0.04, SIGN_HEIGHT - 0.03, -0.74), Vec3(OUTER + 0.04, SIGN_HEIGHT + 0.08, 0.06), chrome, 0.04, SIGN);
	c.framed(Vec2(-4.58, 0.24), Vec2(4.58, 1.16), c.lit_board(COLORS.panel * 0.93), SIGN);
	for (int s : {-1, 1}) c.screw(SIGN * Vec3(s * 4.42, 0.7, 0.02), SIGN.basis[2], 0.6);
	c.title(sign, COLORS.title, HIGH, Vec2(0, 0.7), 0.18);
	add_edge(sign, COLORS.title, HIGH, Vec3(0, 0.7, 0.025));
	std::vector<Vec3> spots;
	// The rows run 0.12 outside the framed board, which reaches from 0.24 to 1.16.
	for (double x : Cabinet::spread(-4.7, 4.7, 19))
		for (double y : {1.28, 0.12}) spots.emplace_back(x, y, 0);
	c.bulbs(sign, spots, 0.08);
	c.wash(sign, Vec3(0, -0.6, 1.6), 1.3, 10, 0.5);
}

}  // namespace

const Palette& PegWorksLook::palette() const { return COLORS; }

// Null for a part that this look has no surface for.
MaterialRef PegWorksLook::material(Id part) {
	if (part == "pegs_bed") return bed();
	if (part == "pegs_board") return board();
	return nullptr;
}

PlainLook PegWorksLook::plain_look() const {
	return {COLORS.title, COLORS.body, COLORS.body_dark, COLORS.panel, COLORS.trim, COLORS.title_glow};
}

// Its sign stands higher than the others'.
std::vector<Vec3> PegWorksLook::frame_points() const {
	// Adds the two upper back corners of the sign to the shared points, so a camera fitted to them
	// keeps it in the picture.
	std::vector<Vec3> points = Look::frame_points();
	for (int s : {-1, 1}) points.push_back(SIGN * Vec3(s * OUTER, SIGN_HEIGHT, -0.7));
	return points;
}

void PegWorksLook::dress_parts(Table& table) {
	hide_boxes(*table.pusher());
	round_edges(table.child("Scraper"));
	// If the layout is not a PegWorks the cast gives null, and PegLights then shows all pegs lit
	// and stays idle.
	table.make<PegLights>(std::dynamic_pointer_cast<PegWorks>(table.layout));
}

// Needs at least one pusher, as it dresses the front one. The bed is shared, so the walls' end set
// here also holds for a bed that is already in use.
void PegWorksLook::build(Spatial& parent, const std::vector<Spatial*>& pushers, double wall_end) {
	bed()->set("wall_end", wall_end);
	Cabinet cabinet(parent, COLORS, "pegworks", 11, wall_end, {});
	cabinet.body();
	cabinet.trough();
	cabinet.glass_frame(COLORS.accent_a, COLORS.accent_b);
	build_field(cabinet);
	build_sign(cabinet);
	cabinet.drive();
	cabinet.dress_pusher(*pushers.front(), Cabinet::PUSHER, COLORS.accent_a, true);
	cabinet.finish(Cabinet::table_boxes(wall_end));
}

// Puts up samples of the surfaces, and PegLights without a machine, which needs no table to show
// its jewels.
std::vector<Spatial*> PegWorksLook::warm_parts(Spatial& parent, const MachineLayout&) {
	add_sample(parent, Kit::box_mesh({8.2, T::SCRAPER_HEIGHT, 1}, 0.035), board(), {0, 3.43, -5.1});
	add_sample(parent, Mesh::box({7, 1, 4}), bed(), {0, -0.5, 0});
	parent.make<PegLights>(nullptr);
	return {&add_place(parent, {0, T::PUSHER_HEIGHT / 2, -6})};
}

void PegWorksLook::build_neighbour(Spatial& root, Kit& kit, Id group) {
	// Passed to the paints made here, so the copy stays darker than the machine that is played.
	const std::pair<Id, ShaderValue> dim = {"dim", Neighbours::DIM};
	const double inner = Neighbours::HALF - 1, deck = Neighbours::DECK;
	Neighbours::build_stage(kit, group, COLORS);
	kit.box(Vec3(-inner - 0.3, deck + 0.9, -5.0), Vec3(inner + 0.3, deck + 5, -4.6), Surface::paint(group, BOARD, 0.5, {dim}), 0.06, {},
	        true);
	for (int s : {-1, 1})
		kit.box(Vec3(s * (inner + 0.05), deck + 0.9, -5.0), Vec3(s * (inner + 0.35), deck + 5, -3.3),
		        Surface::paint(group, COLORS.body, 0.32, {{"wear", 0.34}, dim}), 0.06);

	auto lamp = std::make_shared<Material>("bulb");
	lamp->set("energy", 0.7);
	Instances& pegs = root.make<Instances>("Pegs", Kit::lathe_mesh({{0, -0.25}, {0.13, -0.25}, {0.13, 0.25}, {0, 0.25}}, 10), lamp);
	pegs.shadow = Drawn::NO_SHADOW;
	for (int row = 0; row < 6; ++row) {
		// Rows of 5 and 4 take turns, 27 pegs in all. Centring each row staggers them by half a
		// gap: x runs from -2.2 to 2.2 in the long rows and from -1.65 to 1.65 in the short ones.
		for (int i = 0, count = 5 - row % 2; i < count; ++i) {
			const int peg = pegs.count();
			// The new peg's index is the old count, so the count must grow before the peg can be
			// placed or coloured.
			pegs.set_count(peg + 1);
			pegs.set_placement(peg, on_board((i - (count - 1) / 2.0) * 1.1, deck + 1.45 + 0.66 * row, -4.4));
			// Counted row by row from below: the second peg of row 1, the middle one of row 2 and
			// the fourth of row 4, with rows from 0. Another row length would move them.
			const bool lit = peg == 6 || peg == 11 || peg == 21;
			pegs.set_color(peg, lit ? LIT : Color(0.75, 0.55, 0.25, 0.25));
		}
	}
	Neighbours::add_coins(root, inner - 0.5, Neighbours::one_stage(12, 48), 9);
}

void PegWorksLook::draw_card(Canvas& canvas, const Rect& rect, bool playable) { Cards::draw_pegs(canvas, rect, COLORS, playable); }
