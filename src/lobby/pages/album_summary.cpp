/*
 * Shows a row for each prize set, with its name and how many of its prizes were found. The counts
 * come from the pusher's save file, loaded anew at each call. The page is begun on the host,
 * filled from top to bottom and presented last.
 */
#include "src/lobby/pages/album_summary.h"

#include "engine/base/text.h"
#include "src/lobby/games.h"
#include "src/lobby/home_art.h"
#include "src/ui/screens.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

void AlbumSummary::show(Screens& host) {
	SaveData save(Games::find("pusher")->save);
	save.load_file();
	Column& page = host.begin();
	page.add(page_title("PRIZE ALBUM", 78));
	Panel& card = Screens::panel(page, HomeArt::plate(28));
	Column& rows = Screens::column(card, 10);
	for (const AlbumSets::Set& set : AlbumSets::FAMILIES) {
		// Counts kinds and not pieces: a prize owned three times adds 1, so the number found can't
		// pass the size of the set.
		const auto found = std::ranges::count_if(set.members, [&](Id prize) { return save.prize_count(prize) > 0; });
		Row& row = rows.make<Row>(20);
		row.add(label(set.name, 34, found > 0 ? CREAM : CREAM_DIM, body(600), Across::LEFT)).set_share(1);
		row.add(label(Text::filled("%d / %d", found, set.members.size()), 32, found > 0 ? CYAN : CREAM_DIM, display(), Across::RIGHT));
	}
	page.add(prose("Everything the machines let go of ends up in here.", 30, CREAM_DIM));
	host.present({&card});
}
