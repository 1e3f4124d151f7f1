// The menu: whose phone this is, who plays right now, and the ways into the house.

#include "engine/base/text.h"
#include "src/online/updates/update_check.h"
#include "src/pages/duels/duel_pages.h"
#include "src/pages/house_screens.h"
#include "src/pages/service/service_page.h"
#include "src/pages/service/share_pages.h"
#include "src/ui/new_keys.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Text::filled, Text::upper;

std::string SharePages::waiting_text(const ArcadeClient& net) {
	return Text::counted(net.queue.size(), "runs") + " waiting for a signal.";
}

// A guest's armed label leaves the queue out of it. A linked phone with 3 runs queued reads
// "UNLINK, DROP 3 UNSENT", so the player learns the cost before the second tap.
std::string SharePages::unlink_text(const ArcadeClient& net, bool armed) {
	if (!armed) return net.is_guest() ? "STOP PLAYING AS A GUEST" : "UNLINK THIS PHONE";
	if (net.is_guest()) return "TAP AGAIN TO LEAVE";
	return net.queue.empty() ? "TAP AGAIN TO UNLINK" : filled("UNLINK, DROP %d UNSENT", net.queue.size());
}

static void add_player(Column& about, const ArcadeClient& net) {
	// Put in capitals before fit() measures it, so the size is worked out for the very text that
	// the label shows.
	const std::string name = upper(net.player_name());
	about.add(label(net.is_guest() ? "PLAYING AS A GUEST" : "LINKED TO FENK", 30, CREAM_DIM));
	lit(about.add(label(name, fit(display(), name, 84, ServicePage::WIDTH), GOLD)), 0.3);
	about.add(prose(net.queue.empty() ? "Your runs go to the house board, the good ones and the shameful ones." : SharePages::waiting_text(net), 34));
	for (const Value& other : net.others_live())
		about.add(prose(filled("%s IS PLAYING RIGHT NOW: ROUND %d", upper(other["name"].text("?")), other["round"].whole(1)), 32, CYAN, 700));
}

void SharePages::menu(Action back) {
	ServicePage page(s_, "MENU", back);
	// Copies `back`, because the keys call this long after menu() has returned. The pages opened
	// from here get it as their own way back, and it makes the menu anew from what the client
	// knows by then.
	const Action here = [this, back] { menu(back); };
	Column& about = page.glass();
	if (net_.is_linked()) {
		add_player(about, net_);
		Grid& ways = page.enters(page.pieces().make<Grid>(2, Vec2(20, 20)));
		// Borrows the page and the grid by reference, so it may only run inside this method. The
		// actions it passes on hold just `this` and their own copy of `here`.
		auto add_way = [&](const char* text, const char* color, Action go) {
			page.key_in(ways, text, color, std::move(go), 150, ServicePage::WIDTH / 2).set_share(1);
		};
		add_way("BOARD", HomeArt::TEAL, [this, here] { board_page(here); });
		if (s_.album) add_way("PRIZE ALBUM", HomeArt::PURPLE, [this, here] { s_.album(here); });
		add_way("DAILY MACHINE", HomeArt::ORANGE, [this, here] { daily_page(here); });
		if (!net_.is_guest()) add_way("DUEL", HomeArt::RED, [this, here] { s_.duels()->open(here); });
		// Made without an action, since its handler has to change the very button that key()
		// returns.
		Button& unlink = page.key(unlink_text(net_, false), HomeArt::STEEL, {});
		unlink.pressed.connect(s_, [this, &unlink, armed = false]() mutable {
			// The first tap finds false, leaves true behind and goes on to the warning; the second
			// finds true and unlinks. The flag lives in this handler, so a menu made anew starts
			// unarmed.
			if (std::exchange(armed, true)) return net_.unlink();
			unlink.set_text(unlink_text(net_, true));
			NewKeys::dull(unlink);
		});
		// By the player, or because the service no longer knows this phone.
		net_.unlinked.connect(*s_.page(), [here, shown = Asked(s_)] {
			// Without this test, a player who has moved on to another page would be pulled back to
			// the menu.
			if (shown) here();
		});
	} else {
		about.add(label("NOT LINKED", 30, CREAM_DIM));
		about.add(prose("Plays fine alone. Link this phone to Fenk and you get a house board, one shared prize album and a daily machine to "
		                "fight over.", 38));
		page.key("LINK TO FENK", HomeArt::TEAL, [this, here] { link(here); }, true);
		page.key("JOIN WITH A CODE", HomeArt::STEEL, [this, here] { s_.show_guest_join(here); }).set_name("JoinWithCode");
	}
	Row& foot = page.enters(page.pieces().make<Row>(20, "MenuFoot"));
	page.key_in(foot, "BACK", HomeArt::STEEL, back, 100).set_share(1);
	foot.add(sound_toggle());
	page.pieces().add(label("QUORVALE " + UpdateCheck::version_label(), 26, CREAM_DIM, body(600)));
	page.show();
}
