/*
 * Finds a machine's look by its id and keeps a table's decor in step with its walls. Dressing
 * alters the table's own parts once, then builds the decor; when a layout change moves the wall
 * end, the old decor goes and new decor is built. Warming runs the same building step under
 * another parent, with sample parts in place of a table.
 */
#include "src/pusher/looks/machine_look.h"

#include "src/pusher/looks/cards.h"
#include "src/pusher/looks/pegs_look.h"
#include "src/pusher/looks/ruvod_evezur_look.h"
#include "src/pusher/looks/tower_look.h"
#include "src/pusher/rules/machines/machines.h"

namespace {

constexpr const char* DECOR = "Decor";

struct Listed {
	Id machine;
	MachineLook* look;
};
// The looks are statics, made on the first call, so the pointers handed out stay good while the
// program runs.
const std::vector<Listed>& listed() {
	static RuvodEvezurLook ruvod_evezur;
	static TowerLook tower;
	static PegWorksLook pegs;
	static const std::vector<Listed> all = {{"pusher", &ruvod_evezur}, {"tower", &tower}, {"pegs", &pegs}};
	return all;
}

void remove_decor(Node& from) {
	for (const auto& child : from.children()) {
		if (child->name() != DECOR) continue;
		// The decor built next takes this name, so the old node gives it up before it is freed.
		child->set_name("DecorOld");
		child->free();
	}
}

}  // namespace

MachineLook* MachineLook::of(Id machine) {
	for (const Listed& one : listed())
		if (one.machine == machine) return one.look;
	return nullptr;
}

const std::vector<MachineLook*>& MachineLook::all() {
	static const std::vector<MachineLook*> all = [] {
		std::vector<MachineLook*> looks;
		for (const Listed& one : listed()) looks.push_back(one.look);
		return looks;
	}();
	return all;
}

MachineLook& MachineLook::played() {
	MachineLook* look = of(Machines::playing);
	// The default machine must be in listed(), since its look is dereferenced here.
	return look ? *look : *of(Machines::DEFAULT);
}

std::vector<Vec3> MachineLook::frame_points() const { return TableLook::frame_points(); }

void MachineLook::draw_card(Canvas& canvas, const Rect& rect, bool playable) { Cards::draw_plain(canvas, rect, plain_look(), playable); }

void MachineLook::dress(Table& table) {
	dress_parts(table);
	rebuild(table);
	// The lambda keeps the wall end it last built for, hence mutable. Layout changes that leave it
	// where it was cost no rebuild.
	table.layout_changed.connect(table, [this, &table, built_for = table.wall_end_z]() mutable {
		if (std::abs(built_for - table.wall_end_z) < 1e-5) return;
		built_for = table.wall_end_z;
		rebuild(table);
	});
}

void MachineLook::rebuild(Table& table) {
	remove_decor(table);
	std::vector<Spatial*> pushers;
	for (const Table::Drive& drive : table.pushers) {
		remove_decor(*drive.body);
		pushers.push_back(drive.body.get());
	}
	build(table, pushers, table.wall_end_z);
	TableLook::light_house_rule(table);
}

void MachineLook::warm(Spatial& parent, const MachineLayout& machine) {
	build(parent, warm_parts(parent, machine), machine.wall_end_z);
}

void MachineLook::hide_boxes(Node& body) {
	for (const auto& part : body.children())
		if (auto* mesh = dynamic_cast<MeshNode*>(part.get())) mesh->set_visible(false);
}

Spatial& MachineLook::add_place(Spatial& parent, const Vec3& at) {
	Spatial& place = parent.make<Spatial>("Place");
	place.set_position(at);
	return place;
}

void MachineLook::add_sample(Spatial& parent, const MeshRef& mesh, const MaterialRef& material, const Vec3& at) {
	parent.make<MeshNode>("Sample", mesh, material).set_position(at);
}

void MachineLook::round_edges(Node* body) {
	if (!body) return;
	for (const auto& child : body->children()) {
		auto* part = dynamic_cast<MeshNode*>(child.get());
		if (!part || !part->mesh()) continue;
		// Only meshes that report a box size are swapped; other shapes stay as they are.
		if (std::optional<Vec3> size = part->mesh()->box_size()) part->set_mesh(Kit::box_mesh(*size, 0.035));
	}
}
