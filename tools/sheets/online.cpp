// The pages of the public boards and the bug report, on the shortest and on a long page. A stand-in serves them.
#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/ui/page.h"
#include "src/common/settings.h"
#include "src/common/store.h"
#include "src/online/rules/rules_print.h"
#include "src/pages/boards/board_wiring.h"
#include "src/pages/boards/public_boards_page.h"
#include "src/pages/report/report_card.h"
#include "src/ui/home_art.h"
#include "tests/support/user_folder.h"
#include "tools/services/service_stand_in.h"
#include "tools/sheets/sheet.h"

#include <thread>

namespace {

constexpr const char *RULES = "0123456789ab", *OLD_RULES = "ba9876543210";

// Passes 40 steps of a sixtieth, about 0.67 s of page time, and sleeps at least 80 ms of real time
// along the way. The service answers in real time, so stepping the booth alone wouldn't leave it
// room to reply.
void wait(Booth& booth) {
	for (int i = 0; i < 40; ++i) {
		booth.wait(1 / 60.0);
		std::this_thread::sleep_for(std::chrono::milliseconds(2));
	}
}

void take(Booth& booth, const std::string& name) {
	wait(booth);
	booth.take(name + "_" + std::to_string(int(Page::size().y)), Vec2i(1080, Page::size().y));
}

// A phone whose player is on the boards; or somebody else's.
PublicBoard& phone(Booth& booth, const ServiceStandIn& service) {
	// The saved file goes before the tree is made anew, so the board of the new tree finds nothing
	// of the last phone. The address comes next, before a caller can submit or look.
	Files::remove(PublicBoard::PATH);
	booth.fresh();
	PublicBoard& boards = *PublicBoard::for_tree(booth.tree());
	boards.base_url = service.url();
	return boards;
}

void play(Booth& booth, PublicBoard& boards, const char* rules, int score) {
	// Both flags are set by hand, so a score can be sent without going through the join page. The
	// wait after it gives the score time to arrive before the next phone() empties the tree.
	boards.joined = boards.asked = true;
	boards.submit("pusher", rules, score);
	wait(booth);
}

void pages(Booth& booth, ServiceStandIn& service, double height) {
	Page::set_height(height);
	phone(booth, service);
	BoardWiring::ask_once(booth.tree().root().make<HomeArt::Backdrop>());
	take(booth, "join");
	PublicBoard& mine = phone(booth, service);
	mine.look("pusher", OLD_RULES);
	play(booth, mine, RULES, 7);
	PublicBoardPage& page = booth.tree().root().make<PublicBoardPage>("pusher", &mine);
	take(booth, "board");
	page.show_seasons();
	take(booth, "seasons");
	// This season is handed over as written here and doesn't depend on what the list of seasons
	// received. Its rules are those of the first six scores.
	page.show_season(Map{{"rules", OLD_RULES}, {"started_at", "2026-02-03T10:00:00Z"}, {"ended_at", "2026-03-12T10:00:00Z"}});
	take(booth, "season");
	page.free_now();
	booth.tree().root().make<PublicBoardsPage>(&mine);
	take(booth, "index");
	// Taken while the index is still in the tree, as the next fresh() clears it. It's half the
	// page, so 540 by 960 for a height of 1920, and becomes the picture on the report card.
	const std::optional<Picture> shown = booth.gpu().picture(booth.tree(), Page::size(), {540, int(height / 2)});

	booth.fresh().make<HomeArt::Backdrop>();
	ReportCard& card = booth.tree().root().make<ReportCard>(true, std::make_shared<Texture>(*shown));
	card.say("Not sent yet. It's saved and goes the next time Fenk answers.");
	take(booth, "report");
	booth.fresh().make<HomeArt::Backdrop>();
	booth.tree().root().make<ReportCard>(false, nullptr);
	take(booth, "report_unlinked");
}

Sheet sheet("online", [](Booth& booth) {
	UserFolder folder;
	Settings::use_file("");
	Store::set_for_test(true);
	RulesPrint::set_for_test("pusher", RULES);
	ServiceStandIn service;
	service.start();
	Page::set_height(1920);
	// phone() forgets the last player each time, so each score comes from a phone of its own: six
	// under the old rules, then five under the present ones.
	for (int score : {3, 12, 1, 8, 21, 5}) play(booth, phone(booth, service), OLD_RULES, score);
	for (int score : {4, 11, 1, 8, 17}) play(booth, phone(booth, service), RULES, score);
	for (double height : {1920, 2400}) pages(booth, service, height);
});

}  // namespace
