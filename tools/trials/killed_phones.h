#pragma once

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/random.h"
#include "engine/base/switches.h"
#include "engine/tree/tree.h"
#include "src/common/lobby.h"
#include "src/online/arcade.h"
#include "src/online/arcade_client.h"
#include "src/online/saves/save_sync.h"
#include "tools/services/service_stand_in.h"
#include "tools/given.h"

#include <atomic>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <thread>

#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

extern char** environ;

// One of two phones, both Ada's at first: this program once more, with its files in a folder. It may be killed at any
// moment, so what it has done stands in a file.
class KilledPhone {
public:
	KilledPhone(const std::string& folder, int number, int turns) : number(number), turns(turns) {
		Files::set_user_folder(folder);
		Scenes::add(Lobby::SCENE, [] { return std::make_unique<Node>("Lobby"); });
	}
	virtual ~KilledPhone() = default;
	void connect() { client = Arcade::client(tree); }

	void play() {
		home();
		while (played() < turns) {
			play_game();
			home();
		}
	}
	// Until both sides agree and nothing is on its way.
	void settle() {
		home();
		for (const auto run = client->start(client->catch_up()); !run->finished();) frame();
		for (int calm = 0; calm < 20; frame()) calm = client->queue.empty() && !client->sync.busy() ? calm + 1 : 0;
		look();
	}
	// Whoever was linked goes, and the companion app confirms the code of the next one.
	void link(const std::string& name) {
		client->unlink();
		client->pairing_code.connect_once(*client, [name](const std::string& code) { tell("confirm " + name + " " + code); });
		while (!client->is_linked()) {
			bool failed = false;
			client->pair_failed.connect_once(*client, [&failed] { failed = true; });
			for (client->begin_pairing(); !failed && !client->is_linked();) frame();
		}
		while (client->sync.busy()) frame();
	}

protected:
	const int number, turns;
	Random dice{Random::unforeseen()};
	Tree tree;
	ArcadeClient* client = nullptr;

	virtual void play_game() = 0;
	virtual void look() = 0;  // at the saves, on the home screen

	// To the service, see ServiceStandIn::tell.
	static std::string tell(const std::string& command) {
		return Web::ask_and_wait({.method = "POST", .url = Fenk::address() + "/control", .body = command}).body;
	}
	static int played() { return static_cast<int>(std::max<int64_t>(0, Files::size(PLAYED))); }
	static void count_turn() { Files::append(PLAYED, "."); }
	void frame() {
		tree.step(0.5);
		std::this_thread::sleep_for(std::chrono::microseconds(300));
	}
	void frames() {
		for (int64_t i = dice.whole(0, 12); i > 0; --i) frame();
	}
	void open(Id scene) {
		tree.change_scene(scene, [] { return std::make_unique<Node>("Game"); });
		frame();
	}
	// A guest was revoked in the middle of it: whoever plays on does so with another player's saves.
	bool put_away() const { return tree.scene_id() == Lobby::SCENE; }
	void leave_for_a_moment() {
		tree.notify(Notice::PAUSED);
		std::this_thread::sleep_for(std::chrono::milliseconds(dice.whole(0, 20)));
		tree.notify(Notice::RESUMED);
	}

private:
	static constexpr const char* PLAYED = "played.txt";
	void home() {
		open(Lobby::SCENE);
		client->start();
		frames();
		look();
	}
};

// The house around them: a service that fails at random, and a hand that kills apps.
class KilledPhones {
public:
	KilledPhones(int turns, uint64_t seed) : turns(turns), dice(seed) {}

	const int turns;
	std::string folder = std::filesystem::temp_directory_path() / "two-phones-XXXXXX";
	ServiceStandIn service;

	std::string home(int phone) const { return folder + "/" + std::to_string(phone); }
	// Both phones play all their turns, and come to rest once the service is well again.
	bool play() {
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
		settle();
		std::printf("%d turns; %d calls, %d of them spoilt; %d kills; %.0f seconds\n", 2 * turns, calls.load(), spoilt.load(), kills.load(),
		            Clock::real_seconds() - began);
		return true;
	}
	// Both phones tell the service all they know and hear of the other's; of another player's games once they are linked to that one.
	void settle(const std::string& player = "") const {
		for (int phone : {1, 2, 1}) waitpid(start(phone, player.empty() ? "settle" : player), nullptr, 0);
	}
	// What the trial came to: the folder stays where something is wrong.
	int end(bool good) const {
		if (good) std::filesystem::remove_all(folder);
		else std::printf("see %s\n", folder.c_str());
		return good ? 0 : 1;
	}

	// The program's `main`: "TRIAL [turns of each phone] [seed]" plays it; it calls itself for each phone.
	template <class Phone>
	static int run(int count, char** arguments, int usual_turns, int (*trial)(KilledPhones&)) {
		set_has_display(false);
		const std::vector<std::string> words(arguments + 1, arguments + count);
		if (count == 6) {
			StartArguments::set(words);
			Phone phone(words[2], std::stoi(words[3]), std::stoi(words[4]));
			phone.connect();
			if (words[1] == "play") return phone.play(), 0;
			if (words[1] != "settle") phone.link(words[1]);
			phone.settle();
			return 0;
		}
		KilledPhones phones(given(count, arguments, 1, usual_turns), given<uint64_t>(count, arguments, 2, 1));
		return phones.play() ? trial(phones) : 1;
	}

private:
	Random dice;
	std::atomic<int> calls = 0, spoilt = 0, kills = 0;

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
	pid_t start(int phone, const std::string& how) const {
		const std::string words[] = {"phone", "--fenk=" + service.url(), how, home(phone), std::to_string(phone), std::to_string(turns)};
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
};
