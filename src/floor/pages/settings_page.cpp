/*
 * Shows the settings as a list that rebuild() makes from scratch out of the current state, so
 * handlers change a value and rebuild instead of touching single controls. A rebuild would take
 * keys from under a finger, so while one is down, or the join question is open, it only marks the
 * page stale_; early_touch() makes up for it after the last lift. Credits, link pages and the join
 * question lie over the list, and go_back() takes them off one at a time. Unlinking and deleting
 * scores need two taps, through arm() and the unread_ flag they share.
 */
#include "src/floor/pages/settings_page.h"

#include "engine/base/text.h"
#include "engine/ui/layout.h"
#include "src/common/games.h"
#include "src/common/haptics.h"
#include "src/common/lobby.h"
#include "src/common/settings.h"
#include "src/floor/pages/credits_page.h"
#include "src/online/over_page.h"
#include "src/online/saves/save_sync.h"
#include "src/online/updates/auto_updater.h"
#include "src/online/updates/update_check.h"
#include "src/pages/boards/public_board_join.h"
#include "src/pages/service/share_pages.h"
#include "src/prizes/save_data.h"
#include "src/ui/home_art.h"
#include "src/ui/home_button.h"
#include "src/ui/new_keys.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using HomeArt::key_button;
using HomeArt::shaded;

static Label& caption(Column& card, const std::string& text) { return card.add(label(text, 28, CREAM_DIM)); }

static Label& lit_name(Column& card, const std::string& name, double size) {
	// Uppercased before fit(), so that the size is worked out for the text the label really shows.
	const std::string text = Text::upper(name);
	return lit(card.add(label(text, fit(display(), text, size, 860), GOLD)), 0.3);
}

// The parent takes the key over. The reference is for finishing it right away and not for keeping,
// since a rebuild() replaces the list with all its keys.
static Button& add_key(Node& parent, const std::string& name, std::unique_ptr<TouchButton> key) {
	Button& made = parent.add(std::move(key));
	made.set_name(name);
	return made;
}

SettingsPage::SettingsPage(ArcadeClient* net, AutoUpdater* updates) : Control("Settings"), net_(net), updates_(updates) {}

void SettingsPage::enter() {
	Control::enter();
	fill();
	set_touch_manner(TouchManner::TAKES);
	make<HomeArt::Backdrop>();
	make<HomeArt::Shade>();
	boards_ = PublicBoard::for_tree(*tree());
	if (boards_)
		boards_->changed.connect(*this, [this] {
			// While a question is out, ask_boards() rebuilds by itself once it has the answer and
			// its message.
			if (!boards_busy_) rebuild();
		});
	rebuild();
	// Without a client there are no link signals to follow, and the page is already built.
	if (!net_) return;
	net_->unlinked.connect(*this, [this] { rebuild(); });
	net_->linked.connect(*this, [this] {
		unlink_armed_ = false;
		rebuild();
	});
}

bool SettingsPage::early_touch(const Touch& touch) {
	if (touch.phase == Touch::PRESS) fingers_.insert(touch.finger);
	if (touch.phase == Touch::LIFT || touch.phase == Touch::CANCEL) fingers_.erase(touch.finger);
	// Put off with later() instead of replacing keys in the midst of a lift. Another rebuild may
	// have run by then, hence the second look at stale_.
	if (stale_ && fingers_.empty())
		later([this] {
			if (stale_) rebuild();
		});
	return false;
}

// Does nothing but set stale_ while the join question is open or a finger is down. Each call
// leaves stale_ telling whether the screen lags behind, which unlink() and delete_scores() check
// before they act on a second tap.
void SettingsPage::rebuild() {
	stale_ = join_ || !fingers_.empty();
	if (stale_) return;
	// Read before the old content goes and set again after the settling below, so that a tap on a
	// switch far down doesn't throw the player back to the top.
	const double rolled = content_ ? content_->scroll().offset() : 0;
	content_ = SignPage::renew(*this, content_, "SETTINGS");
	// A signal may rebuild the list while the credits or link pages are open, and it has to stay
	// hidden then.
	content_->set_visible(!credits_ && !(link_pages_ && link_pages_->is_open()));
	column_ = &content_->list();

	add_switch("Sound", "SOUND", Settings::sound(),
	           Settings::sound() ? "The cabinets are as loud as they ever were." : "Silent. Every game. The coins fall in private.", [this] {
		Settings::set_sound(!Settings::sound());
		UiFeel::tick(*this);
	});
	add_switch("Music", "MUSIC", Settings::music(), "Music only. Game sounds stay on.", [] { Settings::set_music(!Settings::music()); });
	add_switch("Vibration", "VIBRATION", Settings::vibration(),
	           Settings::vibration() ? "Every game buzzes where it should." : "No buzz anywhere. The phone stays out of it.", [] {
		Settings::set_vibration(!Settings::vibration());
		Haptics::play("win");
	});
	if (net_) add_link();
	if (net_ && net_->is_linked()) add_report();
	if (boards_) add_boards();
	add_tips();
	add_key(*column_, "CreditsButton", key_button("CREDITS", 96, HomeArt::STEEL, 40)).pressed.connect(*this, [this] { open_credits(); });
	column_->make<Spacer>();
	add_build();
	shaded(column_->add(prose("The machines do not share coins, prizes or opinions.", 28, CREAM_DIM)));
	Layout::settle(*content_);
	content_->scroll().set_offset(rolled);

	// HOME belongs to the page and not to content_, so it is made once and outlives the rebuilds;
	// without this return each of them would add another.
	if (home_) return;
	home_ = &add(HomeButton::create());
	home_->pressed.connect(*this, [this] { closed(); });
}

// One layer per call. Leaving the join question this way counts as a no.
void SettingsPage::go_back() {
	if (join_) join_->answer(false);
	else if (credits_) close_credits();
	else if (link_pages_ && link_pages_->is_open()) close_pages();
	else closed();
}

// ---- Switches

void SettingsPage::add_switch(const std::string& name, const std::string& title, bool on, const std::string& note, std::function<void()> flip) {
	Row& row = column_->make<Row>(24);
	Column& words = row.make<Column>(6);
	words.set_share(1);
	words.set_pack(Fit::CENTER);
	words.add(label(title, 56, CREAM, display(), Across::LEFT));
	shaded(words.add(prose(note, 30, CREAM_DIM, 500, Across::LEFT)));
	Button& key = add_key(row, name, key_button(on ? "ON" : "OFF", 120, on ? HomeArt::TEAL : HomeArt::STEEL, 56));
	key.set_least({200, 120});
	key.set_fit(Fit::FILL, Fit::CENTER);
	// The flip comes first, as the rebuild reads the setting anew: with sound off, the tap stores
	// true and the new key says ON.
	key.pressed.connect(*this, [this, flip = std::move(flip)] {
		flip();
		rebuild();
	});
}

void SettingsPage::add_tips() {
	// Loaded from the file on each call, so that a tap works on the progress as it stands then and
	// not on a copy from when the page was built.
	auto progress = [] {
		SaveData save(Games::find("pusher")->save);
		save.load_file();
		return save;
	};
	const bool wanted = progress().coach_wanted();
	add_switch("PusherTips", "PUSHER TIPS", wanted,
	           wanted ? "Your next coin pusher run comes with tips. They switch themselves off when it ends."
	                  : "No tips. The coin pusher assumes you know what you are doing.", [progress] {
		SaveData save = progress();
		// What was wanted goes in as done, which turns it round: with tips on, done becomes true.
		save.set_coach_done(save.coach_wanted());
	});
}

// ---- The companion service

Column& SettingsPage::add_card(const std::string& name, double spacing) {
	Panel& panel = column_->make<Panel>(HomeArt::plate(28), name);
	panel.set_touch_manner(TouchManner::LETS_THROUGH);
	return panel.make<Column>(spacing);
}

void SettingsPage::add_link() {
	Column& card = add_card("Fenk", 18);
	if (net_->is_linked()) return add_linked(card);
	// There is nothing to unlink here, so a first tap made earlier must not count once a link
	// exists again.
	unlink_armed_ = false;
	caption(card, "NOT LINKED TO FENK");
	card.add(prose("Plays fine alone. Link this phone to Fenk and you get the weekly cup, a house board, one shared prize album "
	               "and duels.", 30));
	add_key(card, "Link", key_button("LINK TO FENK", 110, HomeArt::TEAL, 52)).pressed.connect(*this, [this] {
		open_pages(&HouseScreens::show_link);
	});
	add_key(card, "Join", key_button("JOIN WITH A CODE", 96, HomeArt::STEEL, 40)).pressed.connect(*this, [this] {
		open_pages(&HouseScreens::show_guest_join);
	});
}

void SettingsPage::add_linked(Column& card) {
	caption(card, net_->is_guest() ? "PLAYING AS A GUEST" : "LINKED TO FENK");
	lit_name(card, net_->player_name(), 64);
	card.add(prose(net_->queue.empty() ? "Your runs go on the house board. All of them." : SharePages::waiting_text(*net_), 30));
	card.add(prose(net_->sync.saved_line(), 28, CREAM_DIM)).set_name("SavedLine");
	if (net_->is_guest()) card.add(prose("Leaving is for good: coming back takes a new code and a new name.", 28, CREAM_DIM));
	Button& key = add_key(card, "Unlink", key_button(SharePages::unlink_text(*net_, unlink_armed_), 96, HomeArt::STEEL, 40));
	key.pressed.connect(*this, [this] { unlink(); });
	// Dull only between the two taps: unarmed it is enabled, armed and unread it isn't, armed and
	// read it is again.
	key.set_enabled(!unlink_armed_ || !unread_);
}

// Marks the first tap and keeps the key disabled under its new text for NewKeys::DULL, so that a
// quick double tap doesn't pass for consent. The rebuild has to follow both flags, since the keys
// take their text and state from them.
void SettingsPage::arm(bool& armed) {
	armed = unread_ = true;
	rebuild();
	after(NewKeys::DULL, [this] {
		unread_ = false;
		rebuild();
	});
}

void SettingsPage::unlink() {
	if (!unlink_armed_) return arm(unlink_armed_);
	if (unread_ || stale_) return;  // a finger elsewhere kept the key as it was
	// Disarmed before the call, as the handler of unlinked rebuilds the page from this flag.
	unlink_armed_ = false;
	net_->unlink();
	tree()->page_turned();  // the ways to link stand in its place now
	link_changed();
}

void SettingsPage::add_report() {
	Column& column = column_->make<Column>(10, "Report");
	add_key(column, "ReportProblem", key_button("REPORT A PROBLEM", 96, HomeArt::STEEL, 40)).pressed.connect(*this, [this] {
		// Looked up at each tap, which does nothing when there is no page of that name.
		if (OverPage* report = OverPage::named(*tree(), "BugReport")) report->open();
	});
	const char* how = "Or tap any screen with three fingers at once. The report then carries a picture of what you were looking at.";
	shaded(column.add(prose(how, 28, CREAM_DIM))).set_name("ReportHow");
}

void SettingsPage::open_link() {
	open_pages(&HouseScreens::show_link);
	content_->set_visible(false);
}

// The host is made at the first call and kept for later ones; show picks the screen it opens with.
// Needs net_, on which close_pages() cancels the pairing. HOME in there closes the pages first and
// then the settings.
void SettingsPage::open_pages(void (HouseScreens::*show)(Screens::Action)) {
	if (!link_pages_) {
		auto host = std::make_unique<HouseScreens>();
		host->opaque = true;
		link_pages_ = add(std::move(host));
		link_pages_->set_net(net_.get());
		link_pages_->home = [this] {
			close_pages();
			closed();
		};
	}
	((*link_pages_).*show)([this] { close_pages(); });
}

// The pages close before the rebuild, which would hide the list again as long as is_open() holds.
void SettingsPage::close_pages() {
	link_pages_->close();
	content_->set_visible(true);
	net_->cancel_pairing();
	link_changed();
	rebuild();
}

// ---- The public boards

void SettingsPage::add_boards() {
	Column& card = add_card("PublicBoards", 16);
	caption(card, "PUBLIC BOARDS");
	if (boards_->has_player()) {
		add_board_player(card);
	} else {
		delete_armed_ = false;
		card.add(prose("Your scores stay on this phone. Put them on the public boards and each game's board shows your best under "
		               "a handed-out name.", 28));
	}
	Row& row = card.make<Row>(18);
	auto add_shared = [&](const char* name, const char* text, const char* color, double font_size, std::function<void()> press) {
		Button& key = add_key(row, name, key_button(text, 96, color, font_size));
		key.set_share(1);
		key.pressed.connect(*this, std::move(press));
	};
	// Having a player isn't enough for a new name: one who isn't joined gets JOIN here, yet still
	// has the delete code and key below.
	if (boards_->has_player() && boards_->joined)
		add_shared("NewName", "NEW NAME", HomeArt::STEEL, 36, [this] {
			delete_armed_ = false;
			ask_boards(&PublicBoard::new_name);
		});
	else
		add_shared("JoinBoards", "JOIN THE BOARDS", HomeArt::TEAL, 36, [this] { open_join(); });
	add_shared("Privacy", "PRIVACY POLICY", HomeArt::STEEL, 32, [this] { boards_->open_privacy(); });
	if (boards_->has_player()) {
		Row& code = card.make<Row>(18, "DeleteCode");
		code.add(label("DELETE CODE", 28, CREAM_DIM, display(), Across::LEFT));
		Label& value = code.add(label(boards_->delete_code, 36, CYAN, display(), Across::RIGHT));
		value.set_name("Code");
		value.set_share(1);
		const char* elsewhere = "With your name, this code deletes your scores on the web too, from any phone: %s/delete";
		card.add(prose(Text::filled(elsewhere, boards_->base_url), 24, CREAM_DIM));
		const char* text = delete_armed_ ? "TAP AGAIN: DELETE EVERYTHING" : "DELETE MY SCORES";
		Button& key = add_key(card, "DeleteScores", key_button(text, 96, HomeArt::RED, 36));
		key.pressed.connect(*this, [this] { delete_scores(); });
		key.set_enabled(!delete_armed_ || !unread_);
	}
	if (!boards_note_.empty()) card.add(prose(boards_note_, 26)).set_name("BoardsNote");
}

void SettingsPage::add_board_player(Column& card) {
	lit_name(card, boards_->player_name, 56).set_name("BoardName");
	std::string sent = "Nothing more is sent from this phone.";
	if (boards_->joined) {
		sent = "Your best in every game goes on its public board under this name.";
		if (!boards_->queue.empty()) sent += " " + Text::counted(boards_->queue.size(), "scores") + " waiting for a signal.";
	}
	card.add(prose(sent, 28));
}

// One question at a time; an answer that comes after the page was left changes nothing.
void SettingsPage::ask_boards(Flow<PublicBoard::Answer> (PublicBoard::*question)()) {
	// Sets the flag and learns in the same step whether it was set, so a second tap while a
	// question is out is dropped.
	if (std::exchange(boards_busy_, true)) return;
	boards_note_.clear();
	rebuild();
	// The question is captured by value, as the flow goes on after this call has returned.
	start([this, question]() -> Flow<> {
		const PublicBoard::Answer answer = co_await ((*boards_).*question)();
		boards_busy_ = false;
		boards_note_ = answer.message;
		rebuild();
	});
}

void SettingsPage::delete_scores() {
	// unread_ and stale_ hold back only the second tap; the first may pass, since it deletes
	// nothing.
	if (boards_busy_ || !boards_->has_player() || (delete_armed_ && (unread_ || stale_))) return;
	// The first tap finds false, sets the note and arms; the second finds true, disarms in the
	// same step and deletes. The note comes before arm(), whose rebuild shows it.
	if (std::exchange(delete_armed_, false)) return ask_boards(&PublicBoard::delete_all);
	boards_note_ = "This deletes your name and every score from the public boards, at once and for good.";
	arm(delete_armed_);
}

void SettingsPage::open_join() {
	if (join_ || boards_busy_) return;
	// Turning to the join question drops a deletion that was only half confirmed.
	delete_armed_ = false;
	join_ = make<PublicBoardJoin>(*boards_, BoardCover::Gesture::HOSTS);
	join_->answered.connect(*this, [this] {
		// Cleared before the rebuild, which would otherwise only mark the page stale.
		join_ = nullptr;
		boards_note_.clear();
		rebuild();
	});
}

// ---- The build, and who made it

void SettingsPage::add_build() {
	std::string build = "QUORVALE " + UpdateCheck::version_label();
	if (updates_ && !updates_->short_status().empty()) build += ": " + updates_->short_status();
	shaded(column_->add(label(build, 26, CREAM_DIM, body(600)))).set_name("Build");
	// Without an updater the version stands alone, with neither a status nor an install key.
	if (!updates_) return;
	if (updates_->state != AutoUpdater::SOURCE) shaded(column_->add(prose(updates_->status_text(), 26, CREAM_DIM))).set_name("UpdateStatus");
	if (!updates_->offers_install()) return;
	add_key(*column_, "InstallUpdate", key_button(Text::filled("INSTALL UPDATE %s", updates_->target_label()), 110, HomeArt::GOLD, 46, 900))
		.pressed.connect(*this, [this] { updates_->install_now(); });
}

// The credits bring a HOME key of their own, so the page's is hidden along with the list. Needs
// home_, which the first rebuild that runs through has made.
void SettingsPage::open_credits() {
	if (credits_) return;
	content_->set_visible(false);
	home_->set_visible(false);
	credits_ = make<CreditsPage>();
	credits_->closed.connect(*this, [this] { close_credits(); });
	credits_->home.connect(*this, [this] {
		close_credits();
		closed();
	});
}

// Two fingers may lift in one frame.
void SettingsPage::close_credits() {
	if (!credits_) return;
	credits_->free();
	// Until this is null, a rebuild would keep the list hidden.
	credits_ = nullptr;
	content_->set_visible(true);
	home_->set_visible(true);
}
