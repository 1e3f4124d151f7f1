/*
 * Dresses the first machine from the shared palette of TableLook: surfaces for the table's parts,
 * the cabinet, and a simpler copy for the hall. Nearly all geometry comes from Cabinet, which
 * build leads through its steps from the body to finish. The bed's material is shared between
 * build and material(), so what build sets on it shows on the table too.
 */
#include "src/pusher/looks/ruvod_evezur_look.h"

#include "engine/base/text.h"
#include "src/pusher/looks/cards.h"
#include "src/pusher/looks/neighbours.h"
#include "src/pusher/rules/machines/machine_layout.h"

namespace {

using Look = TableLook;
using T = Table;

// The palette is read at the first call and the material kept from then on. Its wall_end is a
// starting value that build replaces.
MaterialRef bed() {
	static const MaterialRef material =
		Look::bed(Look::palette(), Look::GROUP, T::BED_HALF_WIDTH, T::BED_FRONT_Z, T::WALL_END_Z);
	return material;
}

MaterialRef scraper() { return Surface::paint(Look::GROUP, Look::palette().body_dark, 0.4); }

}  // namespace

// Null for a part that this look has no surface for.
MaterialRef RuvodEvezurLook::material(Id part) {
	if (part == "bed") return bed();
	if (part == "pusher") return Look::pusher();
	if (part == "scraper") return scraper();
	return nullptr;
}

PlainLook RuvodEvezurLook::plain_look() const {
	const Palette& p = palette();
	// The glow is mixed a little more than halfway toward the bulbs: green goes from 0.08 to about
	// 0.48 and blue from 0.2 to 0.32, which turns the red into a warm orange.
	return {"RUVOD EVEZUR", p.body, p.body_dark, p.panel, p.trim, lerp(p.title_glow, p.bulb, 0.55)};
}

void RuvodEvezurLook::dress_parts(Table& table) {
	hide_boxes(*table.pusher());
	round_edges(table.child("Scraper"));
}

// Needs at least one pusher, as it dresses the front one. The theme is part of the cabinet's name,
// "cabinet/arcade" for the default.
void RuvodEvezurLook::build(Spatial& parent, const std::vector<Spatial*>& pushers, double wall_end) {
	bed()->set("wall_end", wall_end);
	Cabinet cabinet(parent, palette(), Text::filled("cabinet/%s", Look::theme.text()), 7, wall_end, {});
	cabinet.body();
	cabinet.trough();
	cabinet.glass_frame(palette().accent_a, palette().accent_b);
	cabinet.back();
	cabinet.marquee();
	cabinet.drive();
	cabinet.dress_pusher(*pushers.front(), Cabinet::PUSHER, palette().accent_a, true);
	cabinet.finish(Cabinet::table_boxes(wall_end));
}

std::vector<Spatial*> RuvodEvezurLook::warm_parts(Spatial& parent, const MachineLayout&) {
	add_sample(parent, Kit::box_mesh({8.2, T::SCRAPER_HEIGHT, 1}, 0.035), scraper(), {0, 3.43, -5.1});
	add_sample(parent, Mesh::box({7, 1, 4}), bed(), {0, -0.5, 0});
	add_sample(parent, Mesh::box({T::WALL_THICKNESS, T::WALL_HEIGHT, 4}), Parts::glass(), {3.65, 1.3, 0});
	return {&add_place(parent, {0, T::PUSHER_HEIGHT / 2, -6})};
}

void RuvodEvezurLook::build_neighbour(Spatial& root, Kit& kit, Id group) {
	const double inner = Neighbours::HALF - 1, deck = Neighbours::DECK;
	Neighbours::build_stage(kit, group, palette());
	kit.box(Vec3(-inner - 0.3, deck + 0.93, -5.0), Vec3(inner + 0.3, deck + 4.6, -3.7),
	        Surface::paint(group, palette().body_dark, 0.4, {{"dim", Neighbours::DIM}}), 0.08, {}, true);
	// Lies 0.01 in front of the box, whose face is at z = -3.7, so the print is not lost in it.
	Neighbours::add_print(root, group, palette(), Vec2(6.2, 3.4), Vec3(0, deck + 2.7, -3.69));
	Neighbours::add_coins(root, inner - 0.5, Neighbours::one_stage(16, 54), 5);
}

void RuvodEvezurLook::draw_card(Canvas& canvas, const Rect& rect, bool playable) { Cards::draw_ruvod_evezur(canvas, rect, palette(), playable); }
