/*
 * Holds what the pusher cabinets have in common: the palette by theme, surfaces mixed from a
 * palette, the points a camera must keep in view, and the plate with the house's rules. The plate
 * is a text node that switches between its standing text and a lit sign. It is added below the
 * table's "Decor" node and later found there by name and type, so callers keep no pointer to it.
 */
#include "src/pusher/looks/table_look.h"

#include "src/pusher/rules/house_rules.h"

#include <map>

namespace {

constexpr double LABEL_PIXELS = 48;
// Both the plate's node name and the key by which light_house_rule finds it again.
constexpr const char* RULES = "HouseRules";
constexpr double PLAIN_TEXT = 0.1, LIT_TEXT = 0.15;  // heights
const Color LIT(0.45, 2.1, 2.4);

// The plate on the counter: as it was made, so that it can return to that.
class HouseRulesPlate : public Text3D {
public:
	// Style and flow come before rest, which measures the text to place it.
	HouseRulesPlate(const std::string& text, const Color& color, const Vec3& at, double clear_from_z)
		: Text3D(RULES, text, LABEL_PIXELS, PLAIN_TEXT / LABEL_PIXELS), plain_(text), color_(color), at_(at), clear_from_z_(clear_from_z) {
		set_style({.font = &Parts::small_print(), .size = LABEL_PIXELS});
		set_flow({.line_spacing = -6});
		rest();
	}

	void rest() {
		write(plain_, color_, PLAIN_TEXT);
		if (sign_) sign_->set_visible(false);
		// The text's width counts along z, as the plate lies turned on its counter; half of it
		// plus a margin of 0.05 is what must fit in front of clear_from_z.
		place(at_.y, 0.05 + extent().x / 2);
	}

	void light(const std::string& text) {
		write(text, LIT, LIT_TEXT);
		// Room around the letters plus the rim on both sides: a text of 1.0 by 0.3 gets a sign of
		// 1.19 by 0.37.
		Vec2 size = extent() + Vec2(0.16, 0.04) + Vec2(2 * TableLook::SIGN_RIM);
		// Made when the plate is first lit, then kept and merely hidden by rest.
		if (!sign_) {
			auto material = std::make_shared<Material>("lit_sign");
			material->set("border", TableLook::SIGN_RIM);
			sign_ = make<MeshNode>("Sign", nullptr, material);
			sign_->shadow = NO_SHADOW;
			// Just behind the letters, so that they are drawn in front of it.
			sign_->set_position({0, 0, -0.003});
		}
		// The size depends on the text, so the mesh and the material's size are set together on
		// every call.
		sign_->set_mesh(Mesh::quad(size));
		sign_->set("size", size);
		sign_->set_visible(true);
		place(at_.y + 0.008, size.x / 2);
	}

private:
	std::string plain_;
	Color color_;
	Vec3 at_;
	double clear_from_z_;
	Ref<MeshNode> sign_;

	void write(const std::string& text, const Color& color, double height) {
		// The letters grow by their scale, not by another font size: 48 pixels stand for 0.1 at
		// rest and for 0.15 when lit. This must be set before extent is asked.
		units_per_pixel = height / LABEL_PIXELS;
		set_text(text);
		set_color(color);
	}
	// Moves the plate forward when its text is too long for its place: with a limit of 0.62 and a
	// half of 0.595 its middle lies at z = 1.215 or further ahead. The default limit of -1e9
	// leaves at_.z alone.
	void place(double y, double half) { set_position(Vec3(at_.x, y, std::max<double>(at_.z, clear_from_z_ + half))); }
};

}  // namespace

const Palette& TableLook::palette() {
	static const std::map<Id, Palette> themes = {{"arcade",
		{.title = "QUORVALE",
		 .tagline = "EVERYBODY WINS*",
		 .small_print = "*eventually",
		 .body = Color(0.84, 0.07, 0.1),
		 .body_dark = Color(0.55, 0.03, 0.09),
		 .panel = Color(1.0, 0.93, 0.76),
		 .bed = Color(0.05, 0.27, 0.36),
		 .bed_print = Color(0.083, 0.4196, 0.5008),
		 .steel = Color(0.8, 0.82, 0.86),
		 .trim = Color(1.0, 0.72, 0.2),
		 .wood = Color(0.93, 0.8, 0.68),
		 .accent_a = Color(0.2, 0.95, 1.0),
		 .accent_b = Color(1.0, 0.25, 0.75),
		 .bulb = Color(1.0, 0.8, 0.42),
		 .title_glow = Color(1.0, 0.08, 0.2)}}};
	// Throws std::out_of_range for a theme that is not in the map. The map is static, so the
	// reference stays valid.
	return themes.at(theme);
}

std::vector<Vec3> TableLook::frame_points() {
	// The marquee's upper back edge, tilted around its foot and then lifted to its place. Four
	// such heights on two sides make 8 points.
	Vec3 top_back = turned(Vec3(MARQUEE_TILT, 0, 0)) * Vec3(0, MARQUEE_HEIGHT, -MARQUEE_DEPTH) + Vec3(0, MARQUEE_Y, MARQUEE_Z);
	std::vector<Vec3> points;
	for (const Vec3& at : {top_back, Vec3(0, MARQUEE_Y + 0.9 * MARQUEE_HEIGHT, MARQUEE_Z), Vec3(0, SHOULDER_Y, FACE_Z), Vec3(0, -1.6, FACE_Z)})
		for (int side : {-1, 1}) points.push_back(at + Vec3(side * OUTER, 0, 0));
	return points;
}

// ---- surfaces

MaterialRef TableLook::bed(const Palette& colors, Id group, double half_width, double front_z, double wall_end) {
	auto material = std::make_shared<Material>("bed");
	material->set("color", colors.bed).set("print", colors.bed_print).set("line", colors.panel);
	material->set("half_width", half_width).set("front", front_z).set("wall_end", wall_end);
	return Surface::adopt(group, material);
}

MaterialRef TableLook::pusher() {
	return Surface::metal(GROUP, Color(0.36, 0.38, 0.43), 0.42, {{"brushed", 0.35}, {"wear", 0.3}});
}

MaterialRef TableLook::lacquer(const Palette& colors) { return Surface::paint(GROUP, colors.body, 0.3, {{"wear", 0.36}, {"grime", 0.55}}); }
MaterialRef TableLook::cream(const Palette& colors) {
	return Surface::paint(GROUP, colors.panel * 0.93, 0.4, {{"wear", 0.3}, {"grime", 0.6}});
}
MaterialRef TableLook::chrome(const Palette& colors) { return Surface::trim(GROUP, colors.steel, 0.13); }
MaterialRef TableLook::counter(const Palette& colors) { return Surface::wood(GROUP, colors.wood); }
MaterialRef TableLook::worn_steel(const Palette& colors) {
	return Surface::metal(GROUP, colors.steel * 0.55, 0.38, {{"brushed", 0.4}, {"wear", 0.35}, {"grime", 0.9}});
}
MaterialRef TableLook::gold(const Palette& colors) { return Surface::trim(GROUP, colors.trim, 0.2); }
MaterialRef TableLook::brass() { return Surface::trim(GROUP, Color(0.86, 0.68, 0.34), 0.3, {{"brushed", 0.25}}); }
// For the depths, which mirror no lamps.
MaterialRef TableLook::black() { return Surface::paint(GROUP, Color(0.03, 0.027, 0.04), 0.6, {{"wear", 0.0}, {"dim", 0.85}}); }
MaterialRef TableLook::ink(const Palette& colors) { return Surface::paint(GROUP, colors.body_dark, 0.4, {{"wear", 0.0}}); }

// ---- by the table

LightShow* TableLook::light_show(const Table& table) {
	// Null as well when there is a child of that name but of another type.
	Node* decor = table.child("Decor");
	return decor ? dynamic_cast<LightShow*>(decor->child("LightShow")) : nullptr;
}

void TableLook::add_house_rules(Node& decor, const std::string& text, const Color& color, const Vec3& at, double clear_from_z) {
	// The side of the table decides which way the plate is turned; x = 0 counts as the right.
	decor.make<HouseRulesPlate>(text, color, at, clear_from_z).set_basis(Parts::lying(Vec3(at.x < 0 ? -1 : 1, 0, 0)));
}

// Brings the plate in line with the table's present rule, so it is to be called after the rule
// begins and again after it ends. Calling it twice does no harm.
void TableLook::light_house_rule(Table& table) {
	Node* decor = table.child("Decor");
	auto* plate = decor ? dynamic_cast<HouseRulesPlate*>(decor->child(RULES)) : nullptr;
	if (!plate) return;
	if (table.house_rule.empty()) plate->rest();
	else plate->light("HOUSE RULE\n" + HouseRules::title(table.house_rule, table.house_side));
}
