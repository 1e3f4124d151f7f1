#include "src/words/pantry/beast.h"

#include "src/words/pantry/contact_shade.h"
#include "src/words/pantry/pantry_plan.h"

static constexpr double ON_TWOS = 12;            // poses a second
static constexpr double OPEN = -150, SHUT = 62;  // degrees that a lid leans forward
static constexpr double SICK = 0.55;             // how green
static constexpr double FEET_REACH = 1.04;       // the shelf's edge, less a little

// A beast's skin; fine hair may stand out of it.
static MaterialRef felt(double queasy, bool hairy) {
	auto made = std::make_shared<Material>("plush");
	made->set("queasy", queasy);
	if (hairy) {
		made->next_pass = std::make_shared<Material>("words/fuzz");
		made->next_pass->blend = Material::MIX;
		made->next_pass->set("queasy", queasy);
	}
	return made;
}

static const MaterialRef& felt_in(WordsBeast::Mood mood, bool hairy = true) {
	static const MaterialRef FELTS[] = {felt(0, false), felt(0, true), felt(SICK, false), felt(SICK, true)};
	return FELTS[2 * (mood == WordsBeast::QUEASY) + hairy];
}

static double size_of(const BeastKind& kind) {
	const Vec3 box = kind.high - kind.low;
	return std::min(PantryPlan::BEAST_HEIGHT / box.y, PantryPlan::BEAST_WIDTH / box.x);
}

WordsBeast::WordsBeast(int row, const BeastKind& kind)
	: Spatial("Beast"), kind_(kind), size_(size_of(kind)), random_(31 + row), clock_(random_.real(0, 10)), next_blink_(clock_ + random_.real(1, 3.5)),
	  pose_(make<Spatial>("Pose")), head_(pose_.make<Spatial>("Head")), shade_(ContactShade::under(*this)) {
	set_position({PantryPlan::BEAST_X, 0, std::min(PantryPlan::BEAST_Z, FEET_REACH - kind.high.z * size_)});
	head_.set_position(kind.hinge);
	skins_ = {&pose_.make<MeshNode>("Belly", kind.belly, felt_in(mood)), &head_.make<MeshNode>("Head", kind.head, felt_in(mood))};
	for (size_t eye = 0; eye < kind.eyes.size(); ++eye) {
		lids_.push_back(&head_.make<MeshNode>("Lid", kind.lid, felt_in(mood, false)));
		lids_.back()->shadow = Drawn::NO_SHADOW;
	}
	pose_now();
}

Vec3 WordsBeast::mouth() const { return pose_.global_transform() * kind_.mouth; }

void WordsBeast::pose_now() {
	apply(clock_);
	step_ = -1;
}

void WordsBeast::frame(double delta) {
	clock_ += delta;
	const auto step = static_cast<int64_t>(clock_ * ON_TWOS);
	if (step == step_) return;
	step_ = step;
	apply(step / ON_TWOS);
}

// ---- A pose

struct WordsBeast::Stance {
	double breath = 0, lids = 0, mouth = 0, bob = 0, tilt = 0, sway = 0;
};

WordsBeast::Stance WordsBeast::stance(double t) const {
	const auto wave = [t](double speed) { return std::sin(speed * t); };
	switch (mood) {
	case ASLEEP: return {.breath = 0.03 * wave(1.6), .lids = 1, .tilt = 0.09};
	case WATCHING: return {.breath = 0.014 * wave(2.6), .lids = 0.08 + blink_, .tilt = 0.03 * wave(0.7)};
	case HUNGRY:
		return {.breath = 0.02 * wave(5.5), .lids = blink_, .mouth = 0.16 + 0.08 * std::max(0.0, wave(5.5)), .bob = 0.05 * std::max(0.0, wave(4.2)),
		        .tilt = 0.05 * wave(2.1)};
	case QUEASY: return {.breath = 0.018 * wave(1.9), .lids = 0.52 + 0.06 * wave(1.3) + 0.4 * blink_, .sway = 0.09 * wave(1.3)};
	}
	return {};
}

void WordsBeast::blink(double time) {
	constexpr double LASTS = 0.17;
	if (time >= next_blink_) {
		blink_ = 1;
		next_blink_ = time + random_.real(2.2, 5);
	} else {
		blink_ = std::max(0.0, blink_ - 1 / (ON_TWOS * LASTS));
	}
}

void WordsBeast::gaze(double& turn, double& tilt) const {
	if (!looks_at) return;
	const Vec3 at = global_transform().inverse() * *looks_at;
	turn += 0.55 * clamped(std::atan2(at.x, std::max(at.z, 0.5f)), -0.5, 0.5);
	tilt += 0.12 * clamped(-at.y / std::max(glm::length(at), 0.1f), -0.4, 0.4);
}

void WordsBeast::apply(double time) {
	blink(time);
	Stance now = stance(time);
	double turn = act.shake;
	gaze(turn, now.tilt);
	const double flat = act.squash + now.breath, up = act.hop + now.bob;
	const Basis looking = turned(Vec3(0.4 * now.tilt + 0.25 * act.lean, turn, now.sway + 0.08 * act.lean - 0.3 * act.shake));
	pose_.set_transform({scaled(looking, Vec3(1 + 0.6 * flat, 1 - flat, 1 + 0.6 * flat) * size_), Vec3(0.07 * act.shake, up, 0) * size_});
	head_.set_angles({-radians(kind_.opens) * clamped(std::max(act.jaw, now.mouth), 0, 1.2), 0, 0});

	const double lids = clamped(std::max(now.lids, act.wince), 0, 1);
	for (size_t i = 0; i < lids_.size(); ++i) {
		lids_[i]->set_visible(lids > 0.1);  // else it lies in the head
		lids_[i]->set_material(felt_in(mood, false));
		const BeastKind::Eye& eye = kind_.eyes[i];
		const Basis flat_bead = scaled(eye.looking, Vec3(1.13, 1.13, 0.75) * eye.radius);
		lids_[i]->set_transform({flat_bead * turned(Vec3(radians(lerp(OPEN, SHUT, std::pow(lids, 0.65))), 0, 0)), eye.at});
	}
	for (MeshNode* skin : skins_) skin->set_material(felt_in(mood));
	shade_.set_basis(scaled(Basis(1), Vec3(1.45, 1, 1.25) * (size_ * clamped(1 - 0.8 * up, 0.55, 1))));
}
