#pragma once

#include "engine/base/clock.h"
#include "engine/tree/tree.h"
#include "engine/ui/inspect.h"
#include "engine/ui/touches.h"
#include "engine/web/web.h"
#include "src/online/arcade_client.h"
#include "src/online/saves/game_record.h"
#include "src/online/saves/save_sync.h"
#include "tests/support/user_folder.h"
#include "tools/services/service_stand_in.h"

#include <chrono>
#include <stdexcept>
#include <thread>

// The house board of a machine whose runs count rounds.
inline void add_machine(const std::string& board, const std::string& name) {
	GameRecords::add({.id = "pusher", .save = "quorvale_save.json", .merge = [](const Map& mine, const Map&, const std::string&) { return mine; },
	                  .boards = {{.id = board, .name = name, .unit = "rounds"}}});
}

// A phone with files of its own and a stand-in for the companion service. Several of them live side by side; whoever
// destroys one kills its app, and the next one with the same folder is that phone started again.
class PhoneOfHouse {
public:
	Tree tree;
	ArcadeClient& client;
	bool patient = true;  // its time waits for answers

	PhoneOfHouse(ServiceStandIn& service, const std::string& folder) : client(tree.root().make<ArcadeClient>()), service_(service) {
		std::filesystem::create_directories(folder);
		client.base_url = service.url();
		client.link_path = folder + "/quorvale_link.json";
		client.queue_path = folder + "/quorvale_queue.json";
		client.sync.folder = folder;
		client.sync.cache_path = folder + "/quorvale_sync.json";
		client.load_files();
	}

	void frame(double seconds = 0.05) {
		if (patient) Web::keep_pace(seconds);
		if (Clock::taken()) Clock::advance(seconds);
		tree.step(seconds);
		std::this_thread::sleep_for(std::chrono::microseconds(200));
	}
	// Frames until it comes true; false after so many real seconds.
	template <class F>
	bool until(F comes_true, double real_seconds = 10) {
		for (const double end = Clock::real_seconds() + real_seconds; !comes_true(); frame())
			if (Clock::real_seconds() > end) return false;
		return true;
	}
	// Everything that was begun has come to its end.
	bool rest() {
		return until([this, calm = 0]() mutable { return (calm = client.queue.empty() && !client.sync.busy() ? calm + 1 : 0) > 20; });
	}
	// The companion app confirms the code that the phone shows.
	bool link(const std::string& name) {
		client.pairing_code.connect_once(client, [this, name](const std::string& code) { service_.tell("confirm \"" + name + "\" " + code); });
		client.begin_pairing();
		return until([this] { return client.is_linked() && client.state_fresh; }) && rest();
	}

	void run(double seconds) {
		for (int frames = static_cast<int>(seconds / 0.05); frames > 0; --frames) frame();
	}

	// Whether that stands anywhere on the screen, as part of a text.
	bool reads(const std::string& part) {
		return std::ranges::any_of(Inspect::texts(tree.root()), [&](const std::string& text) { return text.find(part) != text.npos; });
	}
	// As soon as the page shows it.
	void tap(const std::string& text_or_name) {
		until([this] { return !tree.page_is_new(); });
		if (const std::string problem = Touches::tap(tree, text_or_name); !problem.empty()) throw std::runtime_error(problem);
	}

private:
	ServiceStandIn& service_;
};
