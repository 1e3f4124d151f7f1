#include "engine/base/fields.h"
#include "engine/physics/world.h"
#include "src/claw/rules/butter_machine.h"
#include "src/prizes/prizes.h"

// How a machine in play is written, and what is believed of a file that says it is one.

namespace {

constexpr size_t MOST_PLUSH = ButterMachine::PILE + 12;

struct PlushRecord : ButterPose {
	Id id;
	double size = 1;
	bool asleep = false, won = false;
	int piece = 0;

	template <class V>
	void fields(V& visit) {
		visit("id", id, Prizes::has);
		visit("size", size, 0.5, 1.5);
		ButterPose::fields(visit);
		visit("asleep", asleep);
		visit("won", won);
		visit("piece", piece, 0);
	}
	bool sound() const { return !id.empty() && ButterPose::sound(); }
};

// JSON has no room for all 64 bits as a number.
std::string text_of(uint64_t bits) { return std::to_string(static_cast<int64_t>(bits)); }
bool is_whole(const std::string& text) { return Json::parse(text).value_or(Value()).is(Value::INT); }
uint64_t bits_of(const std::string& text) { return static_cast<uint64_t>(Json::parse(text)->whole()); }

}  // namespace

struct ButterMachine::Record : ButterState {
	std::vector<PlushRecord> plush;
	std::vector<int> caught;  // their places among all
	std::vector<Id> queue;
	Id chase;
	ButterClaw::Pose claw;
	std::string seed = "0", rng_state = "0";

	template <class V>
	void fields(V& visit) {
		ButterState::fields(visit);
		visit("plush", plush, [](const PlushRecord& one) { return one.sound(); });
		visit("held", caught, 0, static_cast<int>(plush.size()) - 1);
		visit("queue", queue, Prizes::has);
		visit("chase", chase, [](Id id) { return id.empty() || Prizes::has(id); });
		claw.fields(visit);
		visit("seed", seed, is_whole);
		visit("rng_state", rng_state, is_whole);
	}
};

Map ButterMachine::snapshot() const {
	Record record;
	static_cast<ButterState&>(record) = *this;
	for (const ButterPlush* one : plush_) {
		PlushRecord& written = record.plush.emplace_back();
		static_cast<ButterPose&>(written) = ButterPose::of(*one);
		written.id = one->id;
		written.size = one->size;
		written.asleep = one->asleep();
		written.won = one->won;
		written.piece = one->piece;
	}
	for (const ButterPlush* one : caught_) record.caught.push_back(static_cast<int>(std::ranges::find(plush_, one) - plush_.begin()));
	record.queue = queue_;
	record.chase = chase;
	record.claw = claw.pose();
	record.seed = text_of(rng.seed());
	record.rng_state = text_of(rng.state());
	return Fields::save(record);
}

// How hard things press isn't written, and what the claw holds would slip if it had to be gripped anew.
void ButterMachine::press() {
	constexpr int TIMES = 6;  // after which they hold each other as firmly as before
	constexpr double TICK = 1.0 / 60;
	for (int i = 0; i < TIMES; ++i) {
		claw.squeeze();
		PhysicsWorld::of(*tree()).press(TICK);
	}
}

bool ButterMachine::restore(const Value& snapshot) {
	Record record;
	const Map& held = snapshot.map();
	const bool whole = std::ranges::all_of(Fields::save(record), [&](const Map::Entry& entry) { return held.has(entry.first); });
	if (!whole || !Fields::restore(record, held) || record.plush.size() > MOST_PLUSH || record.queue.size() > MOST_PLUSH) return false;

	for (ButterPlush* one : plush_) one->free_now();
	plush_.clear();
	caught_.clear();
	pieces_ = 0;
	for (const PlushRecord& written : record.plush) {
		auto made = make_plush(written.id, written.size);
		written.give(*made);
		made->won = written.won;
		made->piece = written.piece;
		made->set_asleep(written.asleep);
		put(std::move(made));
	}
	for (int place : record.caught) caught_.push_back(plush_[place]);
	static_cast<ButterState&>(*this) = record;
	stick = Vec2(0);
	queue_ = record.queue;
	chase = record.chase;
	claw.set_pose(record.claw);
	if (tree()) press();
	rng.set_seed(bits_of(record.seed));
	rng.set_state(bits_of(record.rng_state));
	changed();
	return true;
}
