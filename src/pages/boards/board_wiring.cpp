#include "src/pages/boards/board_wiring.h"

#include "engine/base/log.h"
#include "engine/ui/touches.h"
#include "src/common/days.h"
#include "src/common/lobby.h"
#include "src/common/safe_json.h"
#include "src/online/figures.h"
#include "src/online/over_page.h"
#include "src/online/rules/rules_print.h"
#include "src/pages/boards/public_board_join.h"
#include "src/pages/boards/public_board_page.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"

static PublicBoard* client_of(const Node& scene) { return scene.in_tree() ? PublicBoard::for_tree(*scene.tree()) : nullptr; }

// One page at a time, on a layer that goes with it.
static CanvasLayer& layer_for(Node& scene) { return scene.make<CanvasLayer>("PublicBoardLayer", BoardWiring::LAYER); }
static bool page_is_open(const Node& scene) { return !scene.tree()->group(DuelGate::BOARD_PAGES).empty(); }

static void end_with(CanvasLayer& layer, Node& page) {
	page.leaving_tree.connect(layer, [&layer] { layer.free(); });
}

namespace {

// Stands on what tells of a game's end, and waits until the question may come over it.
class AsksInTime : public Node {
public:
	explicit AsksInTime(PublicBoard& client) : Node("AsksInTime"), client_(client) {}

protected:
	void frame(double) override {
		const Control& end = *above_of_kind<Control>();
		if (!client_.asks_soon || !end.visible_in_tree()) return free();
		if (!Touches::reach(end) || !tree()->group(Touches::EXPLAINS).empty()) return;
		client_.asks_soon = false;
		BoardWiring::ask_once(*end.parent());
	}

private:
	PublicBoard& client_;
};

}  // namespace

bool BoardWiring::post_best(Node& scene, const std::string& board, int64_t score, bool daily, bool ask) {
	PublicBoard* client = client_of(scene);
	if (!client || score <= 0 || (client->asked && !client->joined)) return false;
	const std::string rules = RulesPrint::of(board), today = Days::today();
	if (rules.empty()) return false;
	Map posted = SafeJson::read(POSTED).map();
	// Another player's bests don't count, nor do those of an earlier season.
	const Value last = posted[board];
	const bool known = last["rules"].text() == rules && last["player_id"].text() == client->player_id;
	if (known && (score <= Figures::of(last["score"]) || (daily && last["day"].text() == today))) return false;

	client->submit(board, rules, score);
	if (client->joined) {
		posted.set(board, Map{{"rules", rules}, {"score", score}, {"day", today}, {"player_id", client->player_id}});
		SafeJson::write(POSTED, posted);
	}
	if (ask) ask_soon(scene);
	return true;
}

void BoardWiring::ask_once(Node& scene) {
	PublicBoard* client = client_of(scene);
	if (!client || !client->wants_asking() || page_is_open(scene)) return;
	CanvasLayer& layer = layer_for(scene);
	end_with(layer, layer.make<PublicBoardJoin>(*client));
}

void BoardWiring::ask_soon(Node& scene) {
	if (PublicBoard* client = client_of(scene)) client->asks_soon = true;
}

void BoardWiring::end_shown(Control& end) {
	if (PublicBoard* client = client_of(end); client && client->asks_soon) end.make<AsksInTime>(*client);
}

std::unique_ptr<Button> BoardWiring::key(Node& scene, const std::string& board, double height, double font_size) {
	if (!PublicBoard::active()) return nullptr;
	std::unique_ptr<Button> key = UiKit::button("BOARD", height, UiKit::TEAL, font_size);
	key->set_name("BoardKey");
	key->pressed.connect(scene, [&scene, board] { open(scene, board); });
	return key;
}

void BoardWiring::open(Node& scene, const std::string& board) {
	PublicBoard* client = client_of(scene);
	if (!client || page_is_open(scene)) return;
	CanvasLayer& layer = layer_for(scene);
	end_with(layer, PublicBoardPage::show_on(layer, std::make_unique<PublicBoardPage>(board, client), [tree = scene.tree()] {
		if (Leavable* game = Leavable::here(*tree)) game->go_home();
		else Lobby::open_lobby(*tree);
	}));
}

void BoardWiring::print_rules_once() {
	static bool printed = false;
	if (PublicBoard::active() && !std::exchange(printed, true)) Log::line("RULES_PRINT " + RulesPrint::line());
}
