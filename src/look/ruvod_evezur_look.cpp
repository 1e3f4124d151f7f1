#include "src/look/ruvod_evezur_look.h"

#include "engine/base/text.h"
#include "src/look/cards.h"
#include "src/look/neighbours.h"
#include "src/machines/machine_layout.h"

namespace {

using Look = TableLook;
using T = Table;

MaterialRef bed() {
	static const MaterialRef material =
		Look::bed(Look::palette(), Look::GROUP, T::BED_HALF_WIDTH, T::BED_FRONT_Z, T::WALL_END_Z);
	return material;
}

MaterialRef scraper() { return Surface::paint(Look::GROUP, Look::palette().body_dark, 0.4); }

}  // namespace

MaterialRef RuvodEvezurLook::material(Id part) {
	if (part == "bed") return bed();
	if (part == "pusher") return Look::pusher();
	if (part == "scraper") return scraper();
	return nullptr;
}

PlainLook RuvodEvezurLook::plain_look() const {
	const Palette& p = palette();
	return {"RUVOD EVEZUR", p.body, p.body_dark, p.panel, p.trim, lerp(p.title_glow, p.bulb, 0.55)};
}

void RuvodEvezurLook::dress_parts(Table& table) {
	for (const auto& part : table.pusher()->children())
		if (auto* mesh = dynamic_cast<MeshNode*>(part.get())) mesh->set_visible(false);
	round_edges(table.child("Scraper"));
}

void RuvodEvezurLook::build(Spatial& parent, const std::vector<Spatial*>& pushers, double wall_end) {
	bed()->set("wall_end", wall_end);
	Cabinet cabinet(parent, palette(), Look::GROUP, Text::filled("cabinet/%s", Look::theme.text()), 7, wall_end);
	cabinet.body();
	cabinet.trough();
	cabinet.glass_frame();
	cabinet.back();
	cabinet.marquee();
	cabinet.drive();
	cabinet.dress_pusher(*pushers.front());
	cabinet.finish(Cabinet::table_boxes(wall_end));
}

std::vector<Spatial*> RuvodEvezurLook::warm_parts(Spatial& parent, const MachineLayout& machine) {
	auto sample = [&](const MeshRef& mesh, const MaterialRef& material, const Vec3& at) {
		parent.make<MeshNode>("Sample", mesh, material).set_position(at);
	};
	sample(Kit::box_mesh({8.2, T::SCRAPER_HEIGHT, 1}, 0.035), scraper(), {0, 3.43, -5.1});
	sample(Mesh::box({7, 1, 4}), bed(), {0, -0.5, 0});
	sample(Mesh::box({T::WALL_THICKNESS, T::WALL_HEIGHT, 4}), Look::glass(), {3.65, 1.3, 0});
	(void)machine;
	Spatial& pusher = parent.make<Spatial>("Pusher");
	pusher.set_position({0, T::PUSHER_HEIGHT / 2, -6});
	return {&pusher};
}

void RuvodEvezurLook::build_neighbour(Spatial& root, Kit& kit, Id group) {
	const Surface::Spec dim = {{"dim", Neighbours::DIM}};
	const double inner = Neighbours::HALF - 1, deck = Neighbours::DECK, front = Neighbours::FRONT;
	Surface::Spec brushed = {{"brushed", 0.35}, dim.front()};
	kit.box(Vec3(-inner, deck, -4.4), Vec3(inner, deck + 0.12, front - 0.6), Surface::paint(group, palette().bed, 0.35, dim), 0.03);
	kit.box(Vec3(-inner + 0.05, deck + 0.12, -4.4), Vec3(inner - 0.05, deck + 0.9, -1.6),
	        Surface::metal(group, Color(0.36, 0.38, 0.43), 0.42, brushed), 0.05);
	kit.box(Vec3(-inner - 0.3, deck + 0.93, -5.0), Vec3(inner + 0.3, deck + 4.6, -3.7), Surface::paint(group, palette().body_dark, 0.4, dim),
	        0.08, {}, true);
	MaterialRef chrome = Surface::metal(group, palette().steel, 0.16, dim);
	for (int side : {-1, 1})
		kit.box(Vec3(side * inner, deck, -4.4), Vec3(side * (inner + 0.25), deck + 2, 2.4), chrome, 0.05);
	Neighbours::add_coins(root, group, 70, 16, 5);
}

void RuvodEvezurLook::draw_card(Canvas& canvas, const Rect& rect, bool playable) { Cards::draw_ruvod_evezur(canvas, rect, palette(), playable); }
