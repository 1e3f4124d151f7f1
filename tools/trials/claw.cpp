// Plays seeded runs at the claw without a display, three on each heap, and prints how often a plush is gripped, slips
// and is won: `claw [runs]`. It fails when a plush leaves the case by another way than the chute, when one sleeps in the
// air, when a run doesn't end, or when a machine could not have been taken back from its file.

#include "engine/base/json.h"
#include "engine/physics/world.h"
#include "src/claw/rules/butter_bot.h"
#include "tools/given.h"
#include "tools/trials/side_by_side.h"

#include <cstdio>
#include <cstdlib>

namespace {

using Machine = ButterMachine;
constexpr double TICK = 1.0 / 60, MOST_SECONDS = 600;
constexpr int RUNS_IN_A_ROW = 3;  // on the same heap
constexpr double BORED = 0.7;     // of the way to a plush's middle: its cloth can't make room any more, and hides the prong

struct Result {
	int tries = 0, gripped = 0, lifted = 0, home = 0, slipped = 0, won = 0, fell = 0, several = 0, won_by_run[RUNS_IN_A_ROW] = {};
	int escaped = 0, hanging = 0, unsound = 0, unended = 0, bored = 0;
	double seconds = 0, awake = 0, slump = 0;
};

class Player {
public:
	explicit Player(uint64_t seed) {
		machine_.rng.set_seed(seed);
		machine_.closed.connect([this](int count) { result.gripped += count > 0; });
		machine_.slipped.connect([this] { ++result.slipped; });
		machine_.try_over.connect([this](int got) {
			++result.tries;
			result.won += got > 0;
			result.several += got > 1;
			result.fell += got > 0 && !carried_;
			result.bored += deepest_ > BORED;
		});
	}

	void play(int run) {
		machine_.new_run();
		double seconds = 0;
		for (; machine_.in_run && seconds < MOST_SECONDS; seconds += TICK) {
			const Machine::State before = machine_.state;
			bot_.step(TICK);
			tree_.step(TICK);
			result.awake += machine_.awake();
			if (before == Machine::LIFT && machine_.state == Machine::CARRY) result.lifted += !machine_.caught().empty();
			if (before == Machine::CARRY && machine_.state == Machine::RELEASE) result.home += carried_ = !machine_.caught().empty();
			if (before == Machine::AIM && machine_.state == Machine::DROP) carried_ = false, deepest_ = 0;
			if (machine_.state == Machine::DROP) deepest_ = std::max(deepest_, depth_of_prongs());
			if (before != machine_.state) look();
		}
		result.seconds += seconds;
		result.won_by_run[run] = machine_.prizes;
		result.unended += machine_.in_run;
	}

	Result result;

private:
	Tree tree_;
	Machine& machine_ = tree_.root().make<Machine>();
	ButterBot bot_{machine_};
	Machine spare_;
	bool carried_ = false;  // in this try, all the way
	double deepest_ = 0;    // a prong in a plush, as the claw came down

	// Of the prongs' middle lines: 0 at a plush's skin, 1 in its middle.
	double depth_of_prongs() const {
		constexpr int PARTS = 6;
		double deepest = 0;
		for (const RigidBody* prong : machine_.claw.prongs)
			for (const auto& [from, to] : {std::pair(Vec2(0), ButterClaw::elbow()), {ButterClaw::elbow(), ButterClaw::tip()}})
				for (int i = 0; i <= PARTS; ++i) {
					const Vec2 point = glm::mix(from, to, float(i) / PARTS);
					const Vec3 at = prong->transform() * Vec3(point.x, point.y, 0);
					for (const ButterPlush* plush : machine_.plush())
						deepest = std::max(deepest, 1.0 - glm::length((plush->transform().inverse() * at) / plush->radii));
				}
		return deepest;
	}

	bool touches(const ButterPlush& plush) {
		const ShapeRef around = ButterPlush::hull(plush.radii * 1.03f);
		return PhysicsWorld::of(tree_).bodies_at(*around, plush.transform(), Machine::STATIC_LAYER | ButterPlush::LAYER).size() > 1;
	}

	void look() {
		for (const ButterPlush* plush : machine_.plush()) {
			const Vec3& at = plush->position();
			const bool in_chute = at.x < Machine::CHUTE_X.y && at.z > Machine::CHUTE_Z.x;
			const bool inside = std::abs(at.x) < Machine::X_HALF && std::abs(at.z) < Machine::Z_HALF && at.y < Machine::CEILING;
			result.escaped += !plush->won && (!inside || (at.y < 0 && !in_chute));
			result.hanging += !plush->won && plush->asleep() && !touches(*plush);
		}
		result.unsound += !spare_.restore(*Json::parse(Json::print(machine_.snapshot())));
	}
};

Result play(uint64_t seed) {
	Player player(seed);
	for (int run = 0; run < RUNS_IN_A_ROW; ++run) player.play(run);
	return player.result;
}

}  // namespace

int main(int argc, char** argv) {
	const int machines = given(argc, argv, 1, 300) / RUNS_IN_A_ROW + 1;
	const std::vector<Result> results = side_by_side<Result>(machines, [](int i) { return play(i + 1); });

	const auto sum = [&](auto figure) {
		double all = 0;
		for (const Result& result : results) all += double(result.*figure);
		return all;
	};
	const double tries = sum(&Result::tries), seconds = sum(&Result::seconds);
	std::printf("runs: %d\ntries: %.0f\n", machines * RUNS_IN_A_ROW, tries);
	for (auto [name, figure] : {std::pair("gripped", &Result::gripped), {"lifted", &Result::lifted}, {"carried_home", &Result::home}, {"slipped", &Result::slipped}, {"won", &Result::won},
	                            {"won_uncarried", &Result::fell}, {"won_several", &Result::several}, {"bored", &Result::bored}})
		std::printf("%s: %.3f\n", name, sum(figure) / tries);
	for (int won = 0; won <= Machine::TRIES; ++won) {
		double runs = 0;
		for (const Result& result : results) runs += double(std::ranges::count(result.won_by_run, won));
		std::printf("runs_with_%d: %.3f\n", won, runs / (machines * RUNS_IN_A_ROW));
	}
	std::printf("seconds_a_run: %.0f\nawake_mean: %.1f\n", seconds / (machines * RUNS_IN_A_ROW), sum(&Result::awake) * TICK / seconds);
	double wrong = 0;
	for (auto [name, figure] : {std::pair("escaped", &Result::escaped), {"hanging", &Result::hanging}, {"unsound", &Result::unsound}, {"not_ended", &Result::unended}}) {
		std::printf("%s: %.0f\n", name, sum(figure));
		wrong += sum(figure);
	}
	return wrong > 0;
}
