// Plays many runs of the coin pusher without a display and prints how far they come, to see whether the
// economy holds: `economy 200 tower`. More words, in any order: a house rule ("big"), which then holds in
// every round; "best" for a player who aims where most coins stand near the edge, and not anywhere; "pour"
// for one who never lifts the finger; "bronze" for a full album. It fails when a run stands still, which
// `economy 200 pegs big bronze pour` tries hardest.

#include "engine/tree/tree.h"
#include "src/prizes/album_sets.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/picks.h"
#include "src/pusher/rules/run.h"
#include "tools/trials/side_by_side.h"

#include <cstdio>
#include <cstdlib>
#include <span>

namespace {

constexpr double TICK = 1.0 / 60;
constexpr double DROP_EVERY = 0.35, POUR_EVERY = 0.15, SPECIAL_EVERY = 0.7;
constexpr double MOST_SECONDS = 1800, MOST_STILL = 60;

struct Plan {
	int runs = 200;
	Id machine = Machines::DEFAULT, rule;
	bool aims = false, pours = false, full_album = false;
};

struct Result {
	int rounds = 0;
	int64_t won = 0, lost = 0, dropped = 0;
	double seconds = 0;
	bool stuck = false;  // coins were left, but none fell any more
};

// One run on a table of its own.
class Player {
public:
	Player(int64_t seed, const Plan& plan) : plan_(plan), rng_(seed) {
		std::shared_ptr<MachineLayout> layout = Machines::make(plan.machine);
		auto made = std::make_unique<Table>();
		table_ = made.get();
		table_->layout = layout;
		table_->rng.set_seed(seed);
		run_ = std::make_unique<Run>(seed, nullptr, layout);
		tree_.root().add(std::move(made));
		table_->start_fresh();
		table_->coin_collected.connect(*run_, [this](Coin& coin) { run_->coin_won(coin); });
		table_->coin_lost.connect(*run_, [this](Coin& coin) { run_->coin_lost(&coin); });
		run_->special_won.connect(*table_, [this](int kind) {
			if (kind == Coin::SHOCK) table_->shock();
		});
		picks_ = &Picks::attach(*table_, *run_);
		if (plan.full_album) fill_album();
		run_->begin();
		set_rule();
	}

	Result play() {
		double next_drop = 0, next_special = 0, time = 0, moved = 0;
		int64_t counted = 0;
		for (; run_->state != Run::OVER && time < MOST_SECONDS; time += TICK) {
			if (run_->state == Run::PICKING) {
				run_->take_upgrade(rng_.pick(run_->offered));
				set_rule();
			}
			if (time >= next_special && !run_->pending.empty() && table_->can_drop()) {
				table_->drop_coin(table_->rng.real(-2.2, 2.2), static_cast<Coin::Kind>(run_->pending.front()));
				run_->pending.erase(run_->pending.begin());
				next_special = time + SPECIAL_EVERY;
			}
			if (time >= next_drop && table_->can_player_drop() && run_->can_drop()) {
				int kind = run_->spend_drop();
				table_->drop_coin(aim(), static_cast<Coin::Kind>(kind), run_->drop_magnetised);
				next_drop = time + (plan_.pours ? POUR_EVERY : DROP_EVERY);
			}
			if (run_->rain_left > 0) picks_->rain();
			run_->tick(TICK, table_->motion_toward_edge());
			tree_.step(TICK);
			if (std::exchange(counted, run_->won + run_->lost + run_->dropped) != counted) moved = time;
			if (time - moved > MOST_STILL) break;
		}
		return {run_->rounds_cleared, run_->won, run_->lost, run_->dropped, time, time - moved > MOST_STILL};
	}

private:
	const Plan& plan_;
	Tree tree_;
	Table* table_;
	std::unique_ptr<Run> run_;
	Picks* picks_;
	Random rng_;

	void set_rule() {
		if (!plan_.rule.empty()) run_->set_house_rule(plan_.rule);
	}
	void fill_album() {
		std::vector<Id> perks;
		for (const AlbumSets::Set* set : AlbumSets::families()) perks.push_back(set->perk);
		run_->set_perks(perks);
	}
	double aim() {
		double reach = run_->drop_half_width();
		if (!plan_.aims) return rng_.real(-reach, reach);
		constexpr int LANES = 7;
		double weight[LANES] = {};
		for (const Ref<Coin>& coin : table_->coins) {
			Vec3 at = coin->position();
			int lane = static_cast<int>((at.x + reach) / (2 * reach) * LANES);
			if (coin->fate == Coin::ON_TABLE && lane >= 0 && lane < LANES && at.z > table_->layout->front_z - 2) weight[lane] += coin->value;
		}
		auto best = std::max_element(weight, weight + LANES) - weight;
		return -reach + (best + 0.5) * 2 * reach / LANES + rng_.real(-0.2, 0.2);
	}
};

// False when a word is none of them.
bool read(const std::string& word, Plan& plan) {
	if (const int runs = std::atoi(word.c_str()); runs > 0) plan.runs = runs;
	else if (Machines::is_known(word)) plan.machine = word;
	else if (std::ranges::count(HouseRules::ALL, Id(word))) plan.rule = word;
	else if (word == "best") plan.aims = true;
	else if (word == "pour") plan.pours = true;
	else if (word == "bronze") plan.full_album = true;
	else return word == "spread";
	return true;
}

}  // namespace

int main(int argc, char** argv) {
	Plan plan;
	for (const char* word : std::span(argv + 1, argv + argc)) {
		if (read(word, plan)) continue;
		std::fprintf(stderr, "\"%s\" is no number of runs, no machine, no house rule, and not best, pour or bronze.\n", word);
		return 1;
	}
	const int runs = plan.runs;
	std::vector<Result> results = side_by_side<Result>(runs, [&](int i) { return Player(i + 1, plan).play(); });

	std::sort(results.begin(), results.end(), [](const Result& a, const Result& b) { return a.rounds < b.rounds; });
	auto at = [&](double share) { return results[size_t(share * (results.size() - 1))].rounds; };
	double rounds = 0, seconds = 0, lost = 0, won = 0, dropped = 0;
	int cleared_first = 0, stuck = 0;
	for (const Result& result : results) {
		rounds += result.rounds;
		seconds += result.seconds;
		lost += double(result.lost);
		won += double(result.won);
		dropped += double(result.dropped);
		cleared_first += result.rounds > 0;
		stuck += result.stuck;
	}
	std::printf("runs: %d\nround_1_cleared: %.2f\nrounds_mean: %.2f\nrounds_p10: %d\nrounds_p50: %d\nrounds_p90: %d\nrounds_most: %d\n", runs,
	            double(cleared_first) / runs, rounds / runs, at(0.1), at(0.5), at(0.9), at(1));
	std::printf("minutes_mean: %.1f\nwon_per_drop: %.2f\nlost_per_drop: %.2f\n", seconds / runs / 60, won / dropped, lost / dropped);
	std::printf("stood_still: %d\n", stuck);
	return stuck > 0;
}
