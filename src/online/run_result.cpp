/*
 * Carries a finished run's result over a possible death of the process in one small JSON file:
 * `note` writes it, `post` reads it back and hands it to the boards. `post_left` asks the game's
 * save what becomes of a leftover.
 */
#include "src/online/run_result.h"

#include "engine/base/files.h"
#include "src/common/games.h"
#include "src/common/safe_json.h"
#include "src/online/arcade.h"
#include "src/online/arcade_client.h"
#include "src/online/boards/public_board.h"
#include "src/online/rules/rules_print.h"

Map RunResult::note(const RunId& run) const {
	Map named = house;
	if (!named.empty()) named.set("client_run_id", run.id);
	// Empty without an active public board, for a score of 0 or while the board isn't open; `post`
	// then skips the public board.
	const std::string rules = PublicBoard::active() && score > 0 ? RulesPrint::of(board) : "";
	if (!named.empty() || !rules.empty())
		SafeJson::keep(PATH, Map{{"game", run.game}, {"run", run.id}, {"house", named}, {"board", board}, {"rules", rules}, {"score", score}});
	return named;
}

void RunResult::post(Tree& tree, const std::string& run) {
	const Value noted = SafeJson::read(PATH);
	// A note of another run stays as it is.
	if (noted["run"].text() != run) return;
	const std::string rules = noted["rules"].text();
	if (ArcadeClient* client = Arcade::client(tree); client && !noted["house"].map().empty()) client->submit_run(noted["house"].map());
	if (PublicBoard* boards = PublicBoard::for_tree(tree); boards && !rules.empty()) boards->submit(noted["board"].text(), rules, noted["score"].whole());
	if (SafeJson::write_owed()) Files::remove(PATH);  // else the queue is lost if the process dies now
}

void RunResult::post_left(Tree& tree) {
	const Value noted = SafeJson::read(PATH);
	if (noted.is_nothing()) return;
	const Games::Game* game = Games::find(noted["game"].text());
	// The save names its last counted run under "over".
	if (game && SafeJson::read(game->save)["over"] == noted["run"]) post(tree, noted["run"].text());
	else Files::remove(PATH);
}
