/*
 * Starts the program: it builds the app with its own start words, registers scenes, game records
 * and named rule functions, hangs the long-lived nodes on the root, and runs the lobby. The app
 * comes first because the nodes need its tree, and everything is in place before run() takes over.
 */
#include "engine/app/app.h"
#include "engine/web/web.h"
#include "src/bench/bench.h"
#include "src/city/rules/city_save.h"
#include "src/claw/rules/butter_record.h"
#include "src/common/idle_sleep.h"
#include "src/common/lobby.h"
#include "src/dig/keep/dig_record.h"
#include "src/floor/cabinets.h"
#include "src/floor/home_screen.h"
#include "src/floor/spot.h"
#include "src/jar/rules/jar_record.h"
#include "src/online/rules/rules_print.h"
#include "src/pages/duels/duel_inbox.h"
#include "src/pages/report/bug_report.h"
#include "src/pages/update_pip.h"
#include "src/picnic/rules/picnic_save.h"
#include "src/prizes/things/thing_rules.h"
#include "src/pusher/looks/dresser.h"
#include "src/pusher/rules/pusher_record.h"
#include "src/pusher/surprises/all_surprises.h"
#include "src/tall_order/rules/tall_order_record.h"
#include "src/ui/curtain.h"
#include "src/words/rules/words_save.h"

// The two address words carry Web::is_loopback as their check; the third has none.
static const std::vector<StartWord> WORDS = {
	{"--fenk", "http://127.0.0.1:PORT", "a companion service on this computer: see tools/service", Web::is_loopback},
	{"--boards", "http://127.0.0.1:PORT", "public boards likewise", Web::is_loopback},
	{"--quorvale-bench", "WHAT", "lets games play themselves and measures them: see src/bench/bench.h"},
};

// Where everything comes together: the scenes by the names that saves and openers use, and the
// nodes that live as long as the app.
int main(int count, char** arguments) {
	App app(count, arguments, WORDS);
	// The factory makes a new home screen per call; run() below is given the same Lobby::SCENE, so
	// both must match.
	Scenes::add(Lobby::SCENE, [] { return std::make_unique<HomeScreen>(); });
	Cabinets::name_scenes();
	Dresser::hang_in();
	AllSurprises::hand_in();
	GameRecords::add(pusher_record());
	GameRecords::add(jar_record());
	GameRecords::add(picnic_record());
	GameRecords::add(tall_order_record());
	GameRecords::add(butter_record());
	GameRecords::add(words_record());
	GameRecords::add(dig_record());
	GameRecords::add(city_record());
	app.tree().root().make<Curtain>();
	app.tree().root().make<Spot>();
	app.tree().root().make<IdleSleep>();
	app.tree().root().make<DuelInbox>();
	app.tree().root().make<BugReport>();
	UpdatePip::watch(app.tree());
	// Passes the functions themselves, not their results, unlike the records above.
	RulesPrint::add("things", ThingRules::record);
	RulesPrint::add("plush_radii", plush_radii);
	RulesPrint::add("surprises", AllSurprises::record);
	app.tree().root().make<Bench>();
	// Its result becomes the exit code of the process.
	return app.run(Lobby::SCENE);
}
