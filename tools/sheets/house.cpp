// The pages that a phone meets its house and its rivals on, on the shortest and on a long page. A stand-in serves them.
#include "engine/base/files.h"
#include "engine/ui/page.h"
#include "src/common/settings.h"
#include "src/pages/duels/duel_pages.h"
#include "src/pages/house_screens.h"
#include "src/pages/service/share_pages.h"
#include "src/pusher/rules/pusher_record.h"
#include "src/ui/home_art.h"
#include "tests/support/user_folder.h"
#include "tools/services/service_stand_in.h"
#include "tools/sheets/sheet.h"

#include <thread>

namespace {

// Steps the scene by sixtieths of a second and sleeps a millisecond of real time after each step,
// so that answers which come from outside the scene can arrive. Half a second is 30 steps and
// takes at least 30 ms.
void wait(Booth& booth, double seconds = 1) {
	for (int i = 0; i < seconds * 60; ++i) {
		booth.wait(1 / 60.0);
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	}
}

// One service and one client serve all the pictures of a page height, while each picture gets a
// HouseScreens of its own. The order of the pages matters: what the service was told for one
// picture still holds for the next.
class House {
public:
	explicit House(Booth& booth) : booth_(booth) {
		service_.start();
		// Has to go before load_files() below, so that the second page height also begins without
		// a link and menu_unlinked shows what its name says.
		Files::remove("quorvale_link.json");
		booth.fresh().make<HomeArt::Backdrop>();
		// The tree owns the client, so this pointer holds only until the next fresh(). That is why
		// take() adds to the present tree and does not start a new one.
		client_ = &booth.tree().root().make<ArcadeClient>();
		client_->base_url = service_.url();
		client_->load_files();
	}

	void take(const std::string& name, const std::function<void(HouseScreens&)>& show) {
		HouseScreens& host = booth_.tree().root().make<HouseScreens>();
		host.opaque = true;
		host.home = [] {};
		host.album = [](Screens::Action) {};
		host.set_net(client_);
		show(host);
		wait(booth_);
		// Half the page's size in pixels: a page of 1080 by 2400 becomes a picture of 540 by 1200.
		booth_.take(name + "_" + std::to_string(int(Page::size().y)), Vec2i(540, Page::size().y / 2));
		// Removed at once, or the next picture's screens would share the root with these.
		host.free_now();
	}

	void pages();

private:
	Booth& booth_;
	ServiceStandIn service_;
	ArcadeClient* client_;

	void house_pages();
	void duel_pages();
};

void House::pages() {
	auto menu = [](HouseScreens& host) { host.show_menu(); };
	take("menu_unlinked", menu);
	take("link", [&](HouseScreens& host) { host.show_link(); });
	take("join", [](HouseScreens& host) { host.show_guest_join(); });
	take("link_welcome", [&](HouseScreens& host) {
		// The link page has to be open for a moment before the service confirms it; the longer
		// wait then gives the page time to hear of that and to change.
		host.show_link();
		wait(booth_, 0.5);
		service_.tell("confirm Ada");
		wait(booth_, 4);
	});
	service_.tell("run Ada municipal 12 1234");
	for (const char* run : {"Bob municipal 1 90", "Bob tower 7 400", "Bob merge_jar 0 5200", "Ada the_dig 0 130", "Cleo the_dig 0 90",
	                        "\"Great Aunt Gertrud\" municipal 9 12000", "Bob zindlecraft 0 7"})
		service_.tell(std::string("run ") + run);
	house_pages();
	duel_pages();
}

void House::house_pages() {
	take("menu", [](HouseScreens& host) { host.show_menu(); });
	take("board", [](HouseScreens& host) { host.show_board(); });
	take("daily_start", [](HouseScreens& host) { host.show_daily(); });
	// The fault lasts until "mend" below. A run submitted in between stays unsent, which
	// daily_pending shows; flush() then sends it, and daily_result shows the same run.
	service_.tell("fault refuse 500");
	take("daily_unknown", [](HouseScreens& host) { host.show_daily(); });
	// The date comes from the state that the client already holds, since the service refuses to
	// answer at this point.
	const Map run = client_->make_run("municipal", 6, 480, {}, client_->state["daily"]["date"].text());
	client_->submit_run(run);
	take("daily_pending", [&](HouseScreens& host) { host.show_daily_result(run); });
	service_.tell("mend");
	client_->flush();
	wait(booth_);
	take("daily_result", [&](HouseScreens& host) { host.show_daily_result(run); });
}

void House::duel_pages() {
	take("duel_send", [](HouseScreens& host) { host.duels()->confirm_send([] {}); });
	service_.tell("duel \"Great Aunt Gertrud\" Ada");
	client_->start([this]() -> Flow<> { co_await client_->fetch_duel(); });
	wait(booth_);
	take("duel_invite", [](HouseScreens& host) { host.show_duel_invite(); });
	service_.tell("decline Ada");
	take("duel_waiting", [](HouseScreens& host) { host.duels()->open([] {}); });
	take("duel_leave", [](HouseScreens& host) { host.show_duel_leave({}, [] {}); });
	const Value me = client_->player["id"];
	// Written by hand, without the service: the winner is the phone's own player, with 214 against
	// 187.
	const Map over = {{"id", "duel-9"}, {"status", "finished"}, {"winner", me},
	                  {"counts", List{Map{{"player_id", me}, {"count", 214}}, Map{{"player_id", 2}, {"count", 187}}}}};
	take("duel_result", [&](HouseScreens& host) { host.show_duel_result(over); });
	take("refused", [](HouseScreens& host) {
		host.duels()->notice("A RUN WAS NOT ACCEPTED", "Fenk could not accept your Virazarev Ruvod Evezur run (1 round), so it is not on the "
		                     "house board and will not be sent again. It still counts on this phone.", [] {});
	});
}

Sheet sheet("house", [](Booth& booth) {
	UserFolder folder;
	Settings::use_file("");
	GameRecords::add(pusher_record());
	for (double height : {1920, 2400}) {
		Page::set_height(height);
		// This House ends with the statement, and its service with it, so the next height starts
		// from a new one.
		House(booth).pages();
	}
});

}  // namespace
