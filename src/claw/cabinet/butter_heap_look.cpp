#include "src/claw/cabinet/butter_heap_look.h"

#include "src/prizes/plush/butter_art.h"

static constexpr const char* LOOK = "Look";
static constexpr int MOST_SHADOWS = ButterMachine::PILE + 8;
static constexpr double SLIM = 0.94;                    // a shadow, of its plush
static constexpr double POP_FROM = 0.55, POP_TIME = 0.28;  // how one comes into the heap

static const MaterialRef& behind_glass() {
	static const MaterialRef made = [] {
		auto plush = std::make_shared<Material>("claw/plush");
		for (const auto& [input, value] : ButterArt::plush_material()->inputs()) plush->set(input, value);
		plush->set("glass", Vec2(ButterMachine::X_HALF, ButterMachine::Z_HALF));
		plush->set("fence", Vec3(ButterMachine::CHUTE_X.y + 0.03, ButterMachine::CHUTE_Z.x - 0.01, ButterMachine::CHUTE_WALL));
		return plush;
	}();
	return made;
}

static MeshNode* look_of(const ButterPlush& plush) { return static_cast<MeshNode*>(plush.child(LOOK)); }

// The one that is chased is gold all over; others carry a cord of what they would be in the album.
void ButterHeapLook::shine(const ButterPlush& plush) const {
	constexpr double ALL_GOLD = 4;
	if (MeshNode* look = look_of(plush)) look->set("finish", plush.id == machine_.chase ? ALL_GOLD : double(plush.finish));
}

ButterHeapLook::ButterHeapLook(ButterMachine& machine)
	: Spatial("Heap"), machine_(machine), shadows_(make<Instances>("Shadows", Mesh::sphere(1, 14, 8), ButterArt::plush_material())) {
	shadows_.shadow = Drawn::ONLY_SHADOW;
	shadows_.set_count(MOST_SHADOWS);
	shadows_.set_shown(0);
	for (ButterPlush* plush : machine.plush()) dress(*plush);
	machine.plush_added.connect(*this, &ButterHeapLook::dress);
	machine.laid.connect(*this, &ButterHeapLook::grow);
	machine.changed.connect(*this, [this] { frame(0); });  // it may be held before its first frame
	machine.finish_changed.connect(*this, [this](ButterPlush& plush) { shine(plush); });
}

void ButterHeapLook::dress(ButterPlush& plush) {
	MeshNode& look = plush.make<MeshNode>(LOOK, ButterArt::plush_mesh(plush.id), behind_glass());
	look.shadow = Drawn::NO_SHADOW;
	look.set_smooth(Smooth::OFF);  // its plush glides; its size is what it is
	look.set_basis(scaled(Basis(1), Vec3(plush.size)));
	shine(plush);
}

void ButterHeapLook::grow(ButterPlush& plush) {
	MeshNode& look = *look_of(plush);
	const auto swell = [&look, size = plush.size](double share) { look.set_basis(scaled(Basis(1), Vec3(size * lerp(POP_FROM, 1.0, share)))); };
	look.tween()->run(POP_TIME, swell, Ease::BACK_OUT);
}

MeshNode* ButterHeapLook::falling(Id animal) const {
	const auto& all = machine_.plush();
	for (size_t i = all.size(); i-- > 0;) {
		MeshNode* look = look_of(*all[i]);
		if (all[i]->won && all[i]->id == animal && look && look->visible()) return look;
	}
	return nullptr;
}

// Nothing stops the claw's prongs as they come down, so the cloth makes room for them.
void ButterHeapLook::give_way() const {
	std::vector<Vec3> bends;
	for (const RigidBody* prong : machine_.claw.prongs)
		for (const Vec2& bend : {Vec2(0), ButterClaw::elbow(), ButterClaw::tip()}) bends.push_back(prong->shown_transform() * Vec3(bend, 0));
	behind_glass()->set("prongs", bends);
}

void ButterHeapLook::frame(double) {
	if (!machine_.claw.parked()) give_way();
	const auto& all = machine_.plush();
	const int count = std::min<int>(static_cast<int>(all.size()), MOST_SHADOWS);
	shadows_.set_shown(count);
	asleep_.resize(count);
	for (int i = 0; i < count; ++i) {
		const ButterPlush& plush = *all[i];
		if (plush.asleep() && asleep_[i] == &plush) continue;
		asleep_[i] = plush.asleep() ? &plush : nullptr;
		const Transform at = plush.shown_transform();
		shadows_.set_placement(i, {scaled(at.basis, plush.radii * float(SLIM)), at.origin});
	}
}
