// Two phones of one player send thousands of runs and saves through a service that fails at random, and their apps
// are killed in the middle of it: `nothing_lost [runs of each phone] [seed]`. In the end both phones and the service
// must agree, each run counted once, and no best or prize may ever have been lower than before.

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/random.h"
#include "engine/base/switches.h"
#include "src/common/games.h"
#include "src/common/lobby.h"
#include "src/common/safe_json.h"
#include "src/online/arcade.h"
#include "src/online/arcade_client.h"
#include "src/online/saves/save_sync.h"
#include "src/prizes/prizes.h"
#include "src/prizes/save_data.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/pusher_record.h"
#include "tools/services/service_stand_in.h"

#include <atomic>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <thread>

#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

extern char** environ;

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

// ---- A phone: this program once more, with its files in a folder

// Every figure of the save, by its way there: none may go down.
void figures_of(const Value& save, const std::string& way, std::map<std::string, int64_t>& to) {
	if (save.is_number()) to[way] = save.whole();
	for (const auto& [key, value] : save.map()) figures_of(value, way + "/" + key.text(), to);
}

class Phone {
public:
	Phone(const std::string& folder, int number, int turns) : number_(number), turns_(turns), dice_(Random::unforeseen()) {
		Files::set_user_folder(folder);
		GameRecords::add(pusher_record());
		client_ = Arcade::client(tree_);
		look();
	}

	void play() {
		home();
		client_->start();
		while (played() < turns_) {
			open_game();
			home();
		}
	}
	void settle() {
		home();
		for (const auto run = client_->start(client_->catch_up()); !run->finished();) frame();
		for (int calm = 0; calm < 20; frame()) calm = client_->queue.empty() && !client_->sync.busy() ? calm + 1 : 0;
		look();
	}

private:
	static constexpr const char *PLAYED = "played.txt", *HIGHEST = "highest.json";
	const int number_, turns_;
	Random dice_;
	Tree tree_;
	ArcadeClient* client_;

	static int played() { return static_cast<int>(std::max<int64_t>(0, Files::size(PLAYED))); }
	void frame() {
		tree_.step(0.5);
		std::this_thread::sleep_for(std::chrono::microseconds(300));
	}
	void frames() {
		for (int64_t i = dice_.whole(0, 12); i > 0; --i) frame();
	}

	// A game reads its save as it opens, and from then on writes it whole from its own copy.
	void open_game() {
		tree_.change_scene("main", [] { return std::make_unique<Node>("Game"); });
		frame();
		SaveData save(Games::find("pusher")->save);
		save.load_file();
		for (int64_t runs = dice_.whole(1, 8); runs > 0 && played() < turns_; --runs) {
			const Turn turn(number_, played());
			save.machine = turn.machine;
			if (!turn.prize.empty()) save.record_prize(turn.prize);
			save.record_run(turn.rounds, turn.coins, 3, 50);
			const std::vector<Id> prizes(turn.prize.empty() ? 0 : 1, turn.prize);
			Map run = client_->make_run(Machines::make(turn.machine)->board_id, turn.rounds, turn.coins, prizes);
			run.set("client_run_id", "phone " + std::to_string(number_) + " run " + std::to_string(played()));
			client_->submit_run(run);
			Files::append(PLAYED, ".");
			frames();
		}
		if (dice_.real() < 0.2) {
			tree_.notify(Notice::PAUSED);
			std::this_thread::sleep_for(std::chrono::milliseconds(dice_.whole(0, 20)));
			tree_.notify(Notice::RESUMED);
		}
		look();
	}
	void home() {
		tree_.change_scene(Lobby::SCENE, [] { return std::make_unique<Node>("Lobby"); });
		frame();
		client_->start();
		frames();
		look();
	}
	void look() {
		std::map<std::string, int64_t> now;
		figures_of(SafeJson::read(Games::find("pusher")->save), "", now);
		Map highest = SafeJson::read(HIGHEST).map();
		for (const auto& [way, figure] : highest)
			if (now[way.text()] < figure.whole()) {
				std::printf("phone %d: %s fell from %d to %d\n", number_, way.text().c_str(), int(figure.whole()), int(now[way.text()]));
				std::fflush(stdout);
				Files::append("fallen.txt", ".");
			}
		for (const auto& [way, figure] : now) highest.set(way, figure);
		SafeJson::write(HIGHEST, highest, false);
	}
};

// ---- The house around them

struct Trial {
	Trial(int turns, uint64_t seed) : turns(turns), dice(seed) {}

	const int turns;
	Random dice;
	std::string folder = std::filesystem::temp_directory_path() / "nothing-lost-XXXXXX";
	ServiceStandIn service;
	std::atomic<int> calls = 0, spoilt = 0, kills = 0;

	std::string home(int phone) const { return folder + "/" + std::to_string(phone); }

	// As the companion app would: both phones are Ada's.
	void link(int phone) {
		Files::set_user_folder(home(phone));
		Tree tree;
		ArcadeClient& client = tree.root().make<ArcadeClient>();
		client.base_url = service.url();
		client.load_files();
		client.pairing_code.connect([&](const std::string& code) { service.tell("confirm Ada " + code); });
		client.begin_pairing();
		while (!client.is_linked()) {
			tree.step(0.5);
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		}
	}

	pid_t start(int phone, const char* how) const {
		const std::string words[] = {"nothing_lost", "--fenk=" + service.url(), how, home(phone), std::to_string(phone), std::to_string(turns)};
		std::vector<char*> arguments;
		for (const std::string& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
		arguments.push_back(nullptr);
		pid_t pid = 0;
		posix_spawn(&pid, "/proc/self/exe", nullptr, nullptr, arguments.data(), environ);
		return pid;
	}
	void play(int phone) {
		for (Random moments(static_cast<uint64_t>(phone) + dice.seed());;) {
			const pid_t app = start(phone, "play");
			const double end = Clock::real_seconds() + moments.real(0.05, 2);
			while (waitpid(app, nullptr, WNOHANG) == 0) {
				std::this_thread::sleep_for(std::chrono::milliseconds(2));
				if (Clock::real_seconds() < end) continue;
				kill(app, SIGKILL);
				waitpid(app, nullptr, 0);
				++kills;
				break;
			}
			if (Clock::real_seconds() < end) return;
		}
	}
	bool run();
};

bool same(const char* what, const Value& a, const Value& b) {
	const bool same = Json::print(a) == Json::print(b);
	std::printf("%-34s %s\n", what, same ? "yes" : ("NO: " + Json::print(a).substr(0, 300) + "\n    " + Json::print(b).substr(0, 300)).c_str());
	return same;
}

bool Trial::run() {
	if (!mkdtemp(folder.data())) return false;
	service.watch([this](const std::string&, int status) { ++calls, spoilt += status == 0 || status >= 500; });
	service.start();
	for (int phone : {1, 2}) link(phone);
	for (const char* fault : {"cut share 0.05", "lost share 0.05", "refuse 503 share 0.05", "wrong share 0.03", "late 0.05 share 0.05", "late 9 share 0.0005"})
		service.tell(std::string("fault ") + fault + " seed " + std::to_string(dice.bits()));
	const double began = Clock::real_seconds();
	std::thread other([this] { play(2); });
	play(1);
	other.join();
	service.tell("mend");
	for (int phone : {1, 2, 1}) waitpid(start(phone, "settle"), nullptr, 0);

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
	SaveData saves[] = {SaveData(home(1) + "/quorvale_save.json"), SaveData(home(2) + "/quorvale_save.json")};
	Map cloud = service.look("save Ada")["save"]["pusher"].map();
	for (SaveData& save : saves) save.load_file();
	bool good = true;
	for (SaveData& save : saves) {
		for (const auto& [machine, best] : bests) good = good && save.best_rounds_of(machine) == best;
		for (Id prize : prizes) good = good && save.prize_count(prize) > 0;
		save.data.erase("last_machine"), cloud.erase("last_machine");
	}
	std::printf("%d runs and the saves of each; %d calls, %d of them spoilt; %d kills; %.0f seconds\n", 2 * turns, calls.load(), spoilt.load(),
	            kills.load(), Clock::real_seconds() - began);
	std::printf("%-34s %s\n", "all bests and prizes are there", good ? "yes" : "NO");
	good = same("each run counted once", service.look("sums Ada"), Map{{"count", 2 * turns}, {"rounds", rounds}, {"coins", coins}}) && good;
	good = same("both phones agree", saves[0].data, saves[1].data) && good;
	good = same("the service agrees", saves[0].data, cloud) && good;
	const bool fell = Files::exists(home(1) + "/fallen.txt") || Files::exists(home(2) + "/fallen.txt");
	std::printf("%-34s %s\n", "no figure ever fell", fell ? "NO" : "yes");
	if (good && !fell) std::filesystem::remove_all(folder);
	else std::printf("see %s\n", folder.c_str());
	return good && !fell;
}

}  // namespace

int main(int count, char** arguments) {
	set_has_display(false);
	const std::vector<std::string> words(arguments + 1, arguments + count);
	if (count == 6) {
		StartArguments::set(words);
		Phone phone(words[2], std::stoi(words[3]), std::stoi(words[4]));
		if (words[1] == "settle") phone.settle();
		else phone.play();
		return 0;
	}
	const int turns = words.empty() ? 5000 : std::stoi(words[0]);
	Trial trial(turns, words.size() > 1 ? std::stoull(words[1]) : 1);
	return trial.run() ? 0 : 1;
}
