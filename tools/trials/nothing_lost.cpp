// Two phones of one player send thousands of runs and saves through a service that fails at random, and their apps
// are killed in the middle of it: `nothing_lost [runs of each phone] [seed]`. In the end both phones and the service
// must agree, each run counted once, and no best or prize may ever have been lower than before.

#include "engine/base/json.h"
#include "src/common/games.h"
#include "src/common/safe_json.h"
#include "src/prizes/prizes.h"
#include "src/prizes/save_data.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/pusher_record.h"
#include "tools/trials/killed_phones.h"

#include <map>
#include <set>

namespace {

// What a phone plays at which turn is fixed, so that one that was killed can do it over and all can be summed up.
struct Turn {
	Id machine;
	int64_t rounds, coins;
	Id prize;  // mostly none

	Turn(int phone, int number) {
		Random dice(static_cast<uint64_t>(phone * 1'000'000 + number));
		machine = dice.pick(Machines::ids());
		rounds = static_cast<int64_t>(40 * dice.real() * dice.real());
		coins = rounds * 20 + dice.whole(0, 19);
		if (dice.real() < 0.2) prize = dice.pick(Prizes::collection());
	}
};

// ---- A phone

// Every figure of the save, by its way there: none may go down.
void figures_of(const Value& save, const std::string& way, std::map<std::string, int64_t>& to) {
	if (save.is_number()) to[way] = save.whole();
	for (const auto& [key, value] : save.map()) figures_of(value, way + "/" + key.text(), to);
}

class Phone : public KilledPhone {
public:
	Phone(const std::string& folder, int number, int turns) : KilledPhone(folder, number, turns) {
		GameRecords::add(pusher_record());
		look();
	}

private:
	static constexpr const char* HIGHEST = "highest.json";

	// A game reads its save as it opens, and from then on writes it whole from its own copy.
	void play_game() override {
		open("main");
		SaveData save(Games::find("pusher")->save);
		save.load_file();
		for (int64_t runs = dice.whole(1, 8); runs > 0 && played() < turns; --runs) {
			const Turn turn(number, played());
			save.machine = turn.machine;
			if (!turn.prize.empty()) save.record_prize(turn.prize);
			save.record_run(turn.rounds, turn.coins, 3, 50);
			const std::vector<Id> prizes(turn.prize.empty() ? 0 : 1, turn.prize);
			Map run = client->make_run(Machines::make(turn.machine)->board_id, turn.rounds, turn.coins, prizes);
			run.set("client_run_id", "phone " + std::to_string(number) + " run " + std::to_string(played()));
			client->submit_run(run);
			count_turn();
			frames();
		}
		if (dice.real() < 0.2) leave_for_a_moment();
		look();
	}
	void look() override {
		std::map<std::string, int64_t> now;
		figures_of(SafeJson::read(Games::find("pusher")->save), "", now);
		Map highest = SafeJson::read(HIGHEST).map();
		for (const auto& [way, figure] : highest)
			if (now[way.text()] < figure.whole()) {
				std::printf("phone %d: %s fell from %d to %d\n", number, way.text().c_str(), int(figure.whole()), int(now[way.text()]));
				std::fflush(stdout);
				Files::append("fallen.txt", ".");
			}
		for (const auto& [way, figure] : now) highest.set(way, figure);
		SafeJson::write(HIGHEST, highest, false);
	}
};

// ---- Afterwards

bool same(const char* what, const Value& a, const Value& b) {
	const bool same = Json::print(a) == Json::print(b);
	std::printf("%-34s %s\n", what, same ? "yes" : ("NO: " + Json::print(a).substr(0, 300) + "\n    " + Json::print(b).substr(0, 300)).c_str());
	return same;
}

int trial(KilledPhones& phones) {
	const int turns = phones.turns;
	int64_t rounds = 0, coins = 0;
	std::map<Id, int64_t> bests;
	std::set<Id> prizes;
	for (int phone : {1, 2})
		for (int i = 0; i < turns; ++i) {
			const Turn turn(phone, i);
			rounds += turn.rounds, coins += turn.coins;
			bests[turn.machine] = std::max(bests[turn.machine], turn.rounds);
			if (!turn.prize.empty()) prizes.insert(turn.prize);
		}
	SaveData saves[] = {SaveData(phones.home(1) + "/quorvale_save.json"), SaveData(phones.home(2) + "/quorvale_save.json")};
	Map cloud = phones.service.look("save Ada")["save"]["pusher"].map();
	for (SaveData& save : saves) save.load_file();
	bool good = true;
	for (SaveData& save : saves) {
		for (const auto& [machine, best] : bests) good = good && save.best_rounds_of(machine) == best;
		for (Id prize : prizes) good = good && save.prize_count(prize) > 0;
		for (const char* own : {"last_machine", "won", "over"}) save.data.erase(own), cloud.erase(own);
	}
	std::printf("%-34s %s\n", "all bests and prizes are there", good ? "yes" : "NO");
	good = same("each run counted once", phones.service.look("sums Ada"), Map{{"count", 2 * turns}, {"rounds", rounds}, {"coins", coins}}) && good;
	good = same("both phones agree", saves[0].data, saves[1].data) && good;
	good = same("the service agrees", saves[0].data, cloud) && good;
	const bool fell = Files::exists(phones.home(1) + "/fallen.txt") || Files::exists(phones.home(2) + "/fallen.txt");
	std::printf("%-34s %s\n", "no figure ever fell", fell ? "NO" : "yes");
	return phones.end(good && !fell);
}

}  // namespace

int main(int count, char** arguments) { return KilledPhones::run<Phone>(count, arguments, 5000, trial); }
