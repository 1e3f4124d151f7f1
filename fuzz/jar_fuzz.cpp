#include "engine/base/json.h"
#include "engine/tree/tree.h"
#include "fuzz/require.h"
#include "src/common/top_scores.h"
#include "src/jar/rules/jar_spot.h"

// Whatever the jar's files say: a game that is taken back can be played, and a save reads as it was written.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	const std::optional<Value> file = Json::parse({data, size});
	if (!file) return 0;

	JarSave save(""), written(""), again("");
	save.load(file->map());
	save.today("2026-01-01");
	TopScores::add(save.top, 5);
	save.record_made(3, "2026-01-01");
	save.mark_played("2026-01-01");
	written.load(save.record());
	again.load(written.record());
	require(again.record() == written.record());

	Tree tree;
	JarTable& table = tree.root().make<JarTable>();
	JarKeep keep(save);
	if (!JarSpot::restore(*file, table, keep)) return 0;
	table.rattle();
	table.drop(300);
	for (int i = 0; i < 30; ++i) tree.step(tree.tick_length());
	for (const auto& beast : table.tokens()) require(std::isfinite(beast->position().x + beast->position().y));
	return 0;
}
