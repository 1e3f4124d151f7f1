#include "src/pages/boards/public_board_page.h"

#include "engine/base/text.h"
#include "src/online/rules/rules_print.h"
#include "src/pages/service/score_row.h"
#include "src/ui/home_art.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Text::filled, Text::grouped, Text::upper;

static constexpr const char* NO_SIGNAL = "Can't reach the public boards right now.";

static std::string players(const Value& count) { return Text::counted(count.whole(), "players"); }
static std::string start_of(const Value& season) { return PublicBoard::day_label(season["started_at"].text()); }

std::string PublicBoardPage::score_text(const std::string& board, int64_t score) {
	const PublicBoard::Info* info = PublicBoard::board_info(board);
	const std::string unit = info ? info->unit : "", number = grouped(score);
	if (unit == "rounds") return Text::counted(score, "ROUNDS");
	if (unit == "metres") return number + " M";
	if (unit == "wave") return "WAVE " + number;
	if (unit == "plush") return number + " PLUSH";
	return number;
}

std::string PublicBoardPage::season_span(const Value& season) {
	const std::string start = upper(start_of(season)), end = upper(PublicBoard::day_label(season["ended_at"].text()));
	return end.empty() ? "FROM " + start : filled("%s TO %s", start.substr(0, start.find(',')), end);
}

// ---- Ways through it

PublicBoardPage::PublicBoardPage(std::string board, PublicBoard* client, Gesture gesture, std::string rules)
	: BoardCover("PublicBoardPage", gesture), info_(PublicBoard::board_info(board)), board_(std::move(board)), rules_(std::move(rules)), client_(client) {}

PublicBoardPage& PublicBoardPage::show_on(Node& parent, std::unique_ptr<PublicBoardPage> made, std::function<void()> go_home) {
	PublicBoardPage& page = parent.add(std::move(made));
	page.closed.connect(page, [&page] { page.free(); });
	page.home.connect(page, [&page, go_home] {
		page.free();
		if (go_home) go_home();
	});
	return page;
}

void PublicBoardPage::enter() {
	BoardCover::enter();
	home_pressed_.connect(*this, [this] { home(); });
	if (rules_.empty()) rules_ = RulesPrint::of(board_);
	if (open()) {
		new_season_ = client_->look(board_, rules_);
		// A score that was waiting went up: the board has changed.
		client_->changed.connect(*this, [this] {
			if (view_ == BOARD && !loading_ && client_->waiting_score(board_, rules_) != waiting_) show_board();
		});
	}
	show_board();
}

void PublicBoardPage::show_board() {
	load(BOARD, [this] { return client_->fetch_board(board_, rules_); });
}

void PublicBoardPage::show_seasons() {
	load(SEASONS, [this] { return client_->fetch_seasons(board_, rules_); });
}

void PublicBoardPage::show_season(const Value& season) {
	season_ = season;
	load(SEASON, [this] { return client_->fetch_board(board_, season_["rules"].text()); });
}

void PublicBoardPage::load(View view, std::function<Flow<PublicBoard::Seen>()> ask) {
	if (std::exchange(view_, view) != view) tree()->page_turned();  // its keys stand where the last view's stood
	data_ = {};
	loading_ = open();
	stale_ = false;
	build();
	if (!loading_) return;
	start([this, ask, number = ++views_]() -> Flow<> {
		const PublicBoard::Seen seen = co_await ask();
		if (number != views_) co_return;
		loading_ = false;
		stale_ = seen.stale();
		data_ = seen.data;
		build();
	});
}

void PublicBoardPage::go_back() {
	if (view_ == BOARD) closed();
	else if (view_ == SEASONS) show_board();
	else show_seasons();
}

// ---- What stands on it

void PublicBoardPage::build() {
	const std::string name = info_ ? upper(info_->name) : "";
	Body body = begin(view_ == BOARD ? name : view_ == SEASONS ? "PAST SEASONS" : "SEASON OVER");
	if (view_ != BOARD) lit(body.list.add(label(name, fit(display(), name, 50, 860), GOLD)), 0.3);
	if (view_ == BOARD) build_board(body.list);
	else if (view_ == SEASONS) build_seasons(body.list);
	else build_season(body.list);
	if (view_ == BOARD && open()) add_key(body, "PAST SEASONS", HomeArt::STEEL, *this, [this] { show_seasons(); });
	add_key(body, "BACK", HomeArt::TEAL, *this, [this] { later([this] { go_back(); }); });
}

void PublicBoardPage::build_board(Column& list) {
	const bool known = data_.is(Value::MAP);
	if (known) {
		const std::string start = start_of(data_), count = players(data_["players"]);
		list.add(prose(start.empty() ? filled("A new season. %s so far.", count) : filled("This season started %s. %s.", start, count), 34));
	}
	add_note(list, PublicBoard::RESET_LINE, CREAM_DIM);
	if (!open()) {
		add_note(list, "This board isn't open yet.", CREAM);
		return;
	}
	if (new_season_) {
		const std::string start = known ? start_of(data_) : "";
		add_note(list, filled("This game's rules changed, so a new season started%s and everyone begins again from nothing. Last season's board is "
		                      "kept under PAST SEASONS.", start.empty() ? "" : " on " + start), CREAM, "NEW SEASON");
	}
	add_state(list, "Fetching the board...");
	add_waiting(list);
	if (loading_) return;
	if (known && !data_["top"].list().empty()) add_rows(list);
	else if (!stale_) add_note(list, "Nobody is on this board yet. The first score takes the top spot.", CREAM);
	if (!client_->joined && waiting_ < 0) add_note(list, "Your scores stay on this phone. SETTINGS can put them on the public boards.", CREAM_DIM);
}

void PublicBoardPage::add_state(Column& list, const char* loading) const {
	if (loading_) add_note(list, loading, CREAM_DIM);
	else if (stale_ && view_ == BOARD && data_.is(Value::MAP)) add_note(list, std::string(NO_SIGNAL) + " This is the last board this phone saw.", PINK);
	else if (stale_ && (view_ != SEASON || !data_.is(Value::MAP))) add_note(list, NO_SIGNAL, PINK);
}

void PublicBoardPage::add_waiting(Column& list) {
	waiting_ = client_->waiting_score(board_, rules_);
	if (waiting_ < 0) return;
	const char* why = client_->joined ? "Your %s is waiting for a signal. It goes up as soon as there is one."
	                                  : "Your %s waits here until you say whether to put your scores on the public boards.";
	add_note(list, filled(why, score_text(board_, waiting_)), CYAN);
}

void PublicBoardPage::build_seasons(Column& list) {
	add_note(list, PublicBoard::RESET_LINE, CREAM_DIM);
	add_state(list, "Fetching the seasons...");
	if (loading_) return;
	bool any = false;
	for (const Value& season : data_.list()) {
		if (season["rules"].text() == rules_ || !PublicBoard::valid_rules(season["rules"].text())) continue;
		any = true;
		Button& key = list.make<TouchButton>();
		key.set_name("Season");
		HomeArt::dress(key, HomeArt::key(HomeArt::STEEL));
		key.set_least({0, 150});
		Column& words = key.make<Column>(4);
		words.fill({30, 20, 30, 20 + HomeArt::KEY_KICK});
		words.set_pack(Fit::CENTER);
		const std::string span = season_span(season), top = score_text(board_, season["top_score"].whole());
		words.add(label(span, fit(display(), span, 40, 860)));
		words.add(label(filled("%s. Top score %s.", players(season["players"]), top), 30, CREAM_DIM, body(600)));
		mute(words);
		key.pressed.connect(*this, [this, season] { show_season(season); });
	}
	if (!any && !stale_) add_note(list, "No earlier seasons yet. The rules haven't changed since this board started.", CREAM);
}

void PublicBoardPage::build_season(Column& list) {
	const std::string span = season_span(season_);
	list.add(label(span, fit(display(), span, 36, 900), CYAN));
	add_note(list, "This season ended when the game's rules changed. Its board is kept as it finished and takes no more scores.", CREAM_DIM);
	add_note(list, PublicBoard::RESET_LINE, CREAM_DIM);
	add_state(list, "Fetching the board...");
	if (data_.is(Value::MAP)) add_rows(list);
}

// ---- The board itself

void PublicBoardPage::add_rows(Column& list) const {
	Column& rows = list.make<Column>(10, "Rows");
	const Value& you = data_["you"];
	const int64_t rank = you["rank"].whole();
	bool found = false;
	for (const Value& entry : data_["top"].list()) {
		const std::string name = entry["name"].text();
		const bool own = !found && rank > 0 && entry["rank"].whole() == rank && name == client_->player_name;
		found = found || own;
		add_row(rows, entry["rank"].whole(), name, entry["score"].whole(), own);
	}
	if (rank <= 0 || found) return;
	rows.add(label("...", 40, CREAM_DIM));
	add_row(rows, rank, client_->player_name.empty() ? "YOU" : client_->player_name, you["score"].whole(), true);
}

void PublicBoardPage::add_row(Column& list, int64_t rank, const std::string& name, int64_t score, bool own) const {
	Panel& panel = list.make<Panel>(own ? plate(TEAL, TEAL.darkened(0.42), 24, 6, 10) : glass(24, 10), own ? "OwnRow" : "Row");
	panel.set_touch_manner(TouchManner::LETS_THROUGH);
	Row& row = panel.make<Row>(20);
	row.add(ScoreRow::disc(rank));
	Label& who = row.add(label(upper(name), 38, CREAM, display(), Across::LEFT));
	who.set_share(1);
	who.set_cut(Label::ELLIPSIS);
	row.add(label(score_text(board_, score), 36, own ? CREAM : CYAN, display(), Across::RIGHT));
	row.make<Spacer>(Vec2(6, 0)).set_share(0);
}
