#include "src/pusher/pages/run_pages.h"

#include "engine/base/text.h"
#include "engine/tree/tree.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "src/common/haptics.h"
#include "src/pages/album/album_book.h"
#include "src/pages/album/prize_tokens.h"
#include "src/pages/boards/board_wiring.h"
#include "src/prizes/prizes.h"
#include "src/pusher/pages/upgrade_icon.h"
#include "src/pusher/rules/upgrades.h"
#include "src/ui/home_button.h"
#include "src/ui/rolling_number.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

namespace {

using Lines = std::initializer_list<const char*>;

const Lines UPGRADE_NOTES = {
	"The council has approved one (1) improvement. Pick one, then confirm it, because last time somebody sneezed and we got a pony.",
	"The council met, argued, and ordered sandwiches. One improvement. Pick it, then confirm it.",
	"One improvement, approved by a committee of three people and a raccoon. Pick one, then confirm.",
	"Management is impressed and a little frightened. Choose one improvement, then confirm it.",
	"The budget allows one improvement. The budget was found in the gutter. Pick, then confirm.",
	"You cleared it. The council has voted to look less surprised. Pick one, then confirm.",
	"One improvement. The paperwork is in triplicate and two of the copies are on fire. Pick, then confirm.",
};
const Lines RECORD_LINES = {
	"NEW BEST. The town will be notified, and it will be a dick about it.",
	"NEW BEST. They are engraving the plaque. Badly, and in a hurry.",
	"NEW BEST. Tell everybody. They will pretend to care.",
};
const Lines BEST_LINES = {
	"Best run so far: %d. Still on the plaque. This one is not.",
	"Best run so far: %d. This one will not come up at the reunion.",
	"Best run so far: %d. This run has been quietly taken out back.",
	"Best run so far: %d. This was not that.",
};
const Lines EMPTY_HAUL = {
	"None. The machine sends its regards, the cheap bastard.",
	"None. Not a sticker. Not even a stale mint.",
	"None. The prize shelf watched the whole thing and said nothing.",
};
// By how close it was.
const Lines HAIR_CALLS = {
	"That close. Son of a bitch.",
	"Close enough to taste. It tasted like loss.",
	"A coin or three. Somewhere a pusher is laughing.",
};
const Lines CLOSE_CALLS = {
	"Damn near had it.",
	"So near. So broke.",
	"Nearly. The machine will be telling this one for weeks.",
};
const Lines HALF_CALLS = {
	"Respectable. Still dead.",
	"Halfway there, then just dead.",
	"A decent effort. The obituary will be kind.",
};
const Lines EATEN_CALLS = {
	"The machine ate you alive.",
	"The machine ate you alive and did not tip.",
	"That was not a run. That was a donation.",
};
constexpr Color PASSED_OVER{0.7, 0.7, 0.78};  // the tint of a card
constexpr const char* WALK_AWAY_NOTE =
	"Leaving ends this run here. The rounds you cleared count toward your best, and every prize is already in your album.";
constexpr const char* WALK_AWAY_DAILY = "Leaving ends today's daily here, and today's one attempt with it.";

const char* line_of(const Lines& lines, int64_t number) { return lines.begin()[floor_mod(number, int64_t(lines.size()))]; }

// What the album gained. Where there is no room for all of it, the last of it gives way to a line that counts what is missing.
class AlbumNews : public Column {
public:
	static constexpr const char* NAME = "AlbumNews";

	explicit AlbumNews(const std::vector<RunPages::News>& news) : Column(10, NAME) {
		for (const auto& [headline, line] : news) {
			Column& piece = make<Column>(10);
			lit(piece.add(label(headline, fit(display(), headline, 30, 900), GOLD)), 0.25);
			if (!line.empty()) piece.add(prose(line, 28));
			shown_.push_back(&piece);
		}
		missing_ = &add(label("", 28, CREAM_DIM));
		missing_->set_visible(false);
	}
	// False when nothing is left that could give way.
	bool shorten() {
		if (shown_.empty()) return false;
		shown_.back()->set_visible(false);
		shown_.pop_back();
		missing_->set_text(Text::filled("+%d MORE IN THE ALBUM", ++left_out_));
		missing_->set_visible(true);
		return true;
	}

private:
	std::vector<Control*> shown_;
	Label* missing_;
	int left_out_ = 0;
};

// On a short page everything gets smaller, until all of it has room. Where even that isn't enough, it tells less news.
void fit_page(Control& page, Column& pieces) {
	MarginBox& frame = dynamic_cast<MarginBox&>(*pieces.parent());
	const Sides margins = frame.margins();
	auto has_room = [&] {
		Layout::settle(page);
		return pieces.least_size().y <= page.size().y - frame.margins().sum().y;
	};
	for (double scale = 1; scale > 0.69; scale -= 0.02) {
		page.set_scale(scale);
		page.place({{0, 0}, Page::size() / scale});
		frame.set_margins({margins.left / scale, margins.top / scale, margins.right / scale, margins.bottom / scale});
		if (has_room()) return;
	}
	auto* news = dynamic_cast<AlbumNews*>(pieces.find(AlbumNews::NAME));
	while (news && news->shorten() && !has_room()) {}
}

std::string first_sentence(const std::string& text) {
	const size_t end = text.find(". ");
	return end == std::string::npos ? text : text.substr(0, end + 1);
}

int level_of(const RunPages::Levels& levels, Id card) {
	const auto owned = levels.find(card);
	return owned == levels.end() ? 0 : owned->second;
}

// The upgrades owned, with their levels.
Control* add_picks(Column& page, const RunPages::Levels& levels) {
	if (std::ranges::none_of(levels, [](const auto& owned) { return owned.second > 0; })) return nullptr;
	Column& picks = Screens::column(page, 6);
	picks.add(label("YOUR PICKS", 28, CREAM_DIM));
	FlowRow& badges = picks.make<FlowRow>(Vec2(10, 10));
	for (Id card : Upgrades::ids())
		if (const int level = level_of(levels, card)) badges.add(UpgradeIcon::badge(card, level));
	return &picks;
}

Button& add_button(Node& parent, const std::string& text, double height, const Color& color, double font_size) {
	return UiFeel::add(parent.add(button(text, height, color, font_size)));
}

Button& add_card(Column& page, Id card, int level) {
	const Upgrades::Card& info = Upgrades::card(card);
	Button& made = add_button(page, "", 292, CREAM, 36);
	made.set_name(card.text());
	made.set_ground(Button::DISABLED, made.ground(Button::REST));
	Row& row = made.make<Row>(24);
	row.fill({26, 16, 26, 24});
	row.make<UpgradeIcon>(card, 196);
	Column& words = Screens::column(row, 4);
	words.set_share(1);
	words.set_pack(Fit::CENTER);
	Label& name = words.add(label(Text::upper(info.name), 36, INK, display(), Across::LEFT));
	name.set_wrap(true);
	name.set_line_spacing(-6);
	words.add(prose(info.blurb, 32, INK_SOFT, 500, Across::LEFT));
	words.add(label(level ? Text::filled("LEVEL %d  >  %d", level, level + 1) : "NEW. LEVEL 1", 24, RED, display(), Across::LEFT));
	return made;
}

Panel& add_hero(Column& page, const RunPages::Result& result, std::unique_ptr<RollingNumber> number) {
	Panel& hero = Screens::panel(page, plate(CREAM, LIP, 34, 10, 26));
	Column& inside = Screens::column(hero, -6);
	inside.add(label("ROUNDS CLEARED", 34, INK_SOFT));
	number->paint();
	TextStyle style = number->style();
	if (result.record) style.outline = 14, style.outline_color = RED_DARK;  // gold on cream is hard to see
	number->set_style(style);
	inside.add(std::move(number));
	if (result.cause) inside.add(prose(RunPages::cause_line(*result.cause), 34, INK, 600));
	inside.make<Spacer>(Vec2(0, 16));
	const int64_t rounds = result.rounds_cleared;
	std::string verdict = Text::filled(line_of(result.record ? RECORD_LINES : BEST_LINES, rounds), result.best);
	// What follows tells how far this one fell short.
	if (!result.record && rounds >= result.best) verdict = first_sentence(verdict);
	inside.add(prose(verdict, 32, result.record ? RED_DARK : INK_SOFT, 600));
	return hero;
}

}  // namespace

void RunPages::set_save(SaveData* save, const std::vector<Id>& won) {
	save_ = save;
	won_ = &won;
}

// ---- Between rounds

void RunPages::show_upgrades(int round, const std::vector<Id>& offered, const Levels& levels, int64_t payout, int64_t pocket) {
	Column& pieces = begin();
	pieces.add(page_title(Text::filled("ROUND %d CLEARED", round)));
	if (payout > 0) lit(pieces.add(label(Text::filled("PAYOUT +%d COINS.  POCKET: %d", payout, pocket), 34, GOLD)), 0.25);
	pieces.add(prose(line_of(UPGRADE_NOTES, round - 1), 34));
	add_picks(pieces, levels);

	cards_.clear();
	chosen_ = nullptr;
	for (Id card : offered) cards_.push_back(add_card(pieces, card, level_of(levels, card)));
	Button& confirm = add_button(pieces, "PICK ONE", 124, TEAL, 56);
	confirm.set_enabled(false);
	confirm.set_alpha(0);
	confirm.pressed.connect(*this, [this] {
		if (takes_taps()) take_chosen();
	});
	for (Ref<Button>& card : cards_)
		card->pressed.connect(*this, [this, card, &confirm] {
			if (!takes_taps()) return;
			choose(*card);
			const std::string text = "TAKE " + Text::upper(Upgrades::card(Id(card->name())).name);
			confirm.set_text(text);
			confirm.set_font_size(fit(display(), text, 56, 900));
			confirm.set_enabled(true);
			confirm.set_alpha(1);
		});

	fit_page(*page(), pieces);
	std::vector<Control*> entering;
	for (const Ref<Button>& card : cards_) entering.push_back(card.get());
	present(entering);
	Unread& unread = hold_unread();
	unread.refused.connect(*this, [this](Button& key) { refuse(key); });
	unread.over.connect(*this, [this] { tint_cards(); });
}

// It shakes its head, and the cards are seen to sleep until they answer.
void RunPages::refuse(Button& key) {
	constexpr double TIME = 0.3, FAR = 0.025;  // seconds, radians
	key.set_pivot(key.size() / 2.0f);
	key.tween()->run(TIME, [&key](double share) { key.set_angle(FAR * (1 - share) * std::sin(3 * TAU * share)); });
	Haptics::play("wrong");
	for (const Ref<Button>& card : cards_) card->set_tint(PASSED_OVER);
}

void RunPages::tint_cards() {
	for (const Ref<Button>& card : cards_)
		if (card) card->set_tint(!chosen_ || card == chosen_ ? WHITE : PASSED_OVER);
}

void RunPages::choose(Button& card) {
	chosen_ = card;
	for (const Ref<Button>& each : cards_) {
		const bool chosen = each == chosen_;
		BoxStyle box = plate(CREAM, chosen ? GOLD : LIP, 30, chosen ? 14 : 10);
		if (chosen) {
			box.border = {10, 10, 10, 18};
			box.shadow_color = GOLD.with_alpha(0.55);
			box.shadow_size = 26;
		}
		each->set_ground(box);
		each->set_pivot(each->size() / 2.0f);
		std::shared_ptr<Tween> tween = each->tween();
		tween->to(*each, &Control::scale, &Control::set_scale, Vec2(chosen ? 1.04 : 1), 0.16, Ease::BACK_OUT);
		tween->together().to(*each, &Control::tint, &Control::set_tint, chosen ? WHITE : PASSED_OVER, 0.16);
	}
}

void RunPages::take_chosen() {
	if (!chosen_) return;
	let_touches_through();
	for (const Ref<Button>& each : cards_) {
		if (each == chosen_) each->tween()->to(*each, &Control::scale, &Control::set_scale, Vec2(1.05), 0.2, Ease::BACK_OUT);
		else each->tween()->to(*each, &Control::alpha, &Control::set_alpha, 0.25, 0.16);
	}
	after(0.28, [this, shown = Ref<Control>(page()), card = Id(chosen_->name())] {
		if (!shown || shown != page()) return;
		close();
		upgrade_chosen(card);
	});
}

// ---- The end of a run

void RunPages::show_over(const Result& result) {
	last_ = result;
	Column& pieces = begin();
	pieces.add(page_title(result.record ? "NEW BEST" : "THE ARCADE CLOSES"));
	std::vector<Control*> entering;

	std::unique_ptr<RollingNumber> number = RollingNumber::create(190, result.record ? GOLD : RED);
	RollingNumber& rounds = *number;
	entering.push_back(&add_hero(pieces, result, std::move(number)));

	Row& stats = pieces.make<Row>(20);
	auto add_stat = [&](const char* name, const Color& color, int64_t value) -> RollingNumber& {
		Panel& box = panel(stats, glass(26, 16));
		box.set_share(1);
		Column& inside = column(box, -8);
		inside.add(label(name, 26, CREAM_DIM, body(600)));
		std::unique_ptr<RollingNumber> number = RollingNumber::create(76, color);
		number->set_value(value);
		return inside.add(std::move(number));
	};
	RollingNumber& won = add_stat("COINS WON", GOLD, 0);
	add_stat("BEST RUN", CYAN, result.best);
	entering.push_back(&stats);

	if (Control* picks = add_picks(pieces, result.levels)) entering.push_back(picks);
	entering.push_back(&add_haul(pieces, result));

	Button& again = add_button(pieces, "NEW RUN", 180, TEAL, 72);
	again.pressed.connect(*this, [this, &again] {
		if (again.alpha() < 1) return;  // it still comes in
		page()->set_branch_touch_manner(TouchManner::LETS_THROUGH);
		new_run();
	});
	entering.push_back(&again);

	const std::string filled = Text::filled("PRIZE ALBUM   %d / %d", result.found, Prizes::collection().size());
	Button& collection = add_button(pieces, filled, 124, NIGHT, 40);
	collection.set_enabled(save());
	collection.pressed.connect(*this, [this] { show_collection(); });
	entering.push_back(&collection);
	if (!board_id.empty())
		if (std::unique_ptr<Button> key = BoardWiring::key(*this, board_id, 124, 40)) entering.push_back(&UiFeel::add(pieces.add(std::move(key))));
	if (has_net()) {
		Button& menu = add_button(pieces, "MENU", 124, NIGHT, 40);
		menu.pressed.connect(*this, [this] { show_menu([this] { show_over(last_); }); });
		entering.push_back(&menu);
	}

	fit_page(*page(), pieces);
	present(entering, [this] { BoardWiring::end_shown(*page()); });
	hold_unread(Unread::run_over(NewKeys::DULL));
	rounds.set_value(result.rounds_cleared);
	won.set_value(result.won);
}

// ---- What the run won

// Not as the album was when this scene began: the run may have been left and taken up since.
AlbumSets::Counts RunPages::prizes_before() const {
	if (!save()) return {};
	AlbumSets::Counts counts = save()->prize_counts();
	for (Id prize : *won_) --counts[prize];
	return counts;
}

std::vector<Id> RunPages::prizes_this_run() const {
	std::vector<Id> fresh, again;
	if (!save()) return fresh;
	const AlbumSets::Counts before = prizes_before();
	for (Id prize : Prizes::collection())
		if (std::ranges::count(*won_, prize)) (AlbumSets::count_of(before, prize) > 0 ? again : fresh).push_back(prize);
	fresh.insert(fresh.end(), again.begin(), again.end());
	return fresh;
}

Panel& RunPages::add_haul(Column& page, const Result& result) {
	static constexpr size_t MOST_SHOWN = 6;
	Panel& haul = panel(page, glass(26, 22));
	Column& inside = column(haul, 10);
	inside.add(label("PRIZES THIS RUN", 28, CREAM_DIM));
	const std::vector<Id> prizes = prizes_this_run();
	if (prizes.empty()) {
		inside.add(prose(line_of(EMPTY_HAUL, result.rounds_cleared + result.won), 30));
	} else {
		Row& tokens = inside.make<Row>(10);
		tokens.set_pack(Fit::CENTER);
		for (size_t i = 0; i < std::min(prizes.size(), MOST_SHOWN); ++i) {
			const int finish = AlbumSets::finish_for(save()->prize_count(prizes[i]));
			tokens.make<PrizeToken>(prizes[i], 130, finish);
		}
		if (prizes.size() > MOST_SHOWN) tokens.add(label(Text::filled("+%d", prizes.size() - MOST_SHOWN), 40, GOLD));
	}
	if (!save()) return haul;
	const std::vector<News> news = finish_lines(prizes_before(), save()->prize_counts());
	if (!news.empty()) inside.make<AlbumNews>(news);
	return haul;
}

std::vector<RunPages::News> RunPages::finish_lines(const AlbumSets::Counts& before, const AlbumSets::Counts& after) {
	std::vector<News> lines;
	const std::map<Id, int> risen = AlbumSets::levelled_up(before, after);
	const std::vector<Id> completed = AlbumSets::newly_finished(before, after);
	for (Id id : AlbumSets::ids()) {
		const auto level = risen.find(id);
		if (level == risen.end()) continue;
		const AlbumSets::Set& set = *AlbumSets::info(id);
		const std::string name = Text::upper(set.name);
		if (std::ranges::count(completed, id))
			lines.push_back({"SET COMPLETE: " + name, set.perk_name + " is on from the next run. See the album."});
		else
			lines.push_back({name + " WENT " + AlbumSets::finish_name(level->second),
			                 set.perk_name + " grows from the next run: " + first_sentence(AlbumSets::perk_blurb(set, level->second))});
	}

	const std::map<Id, AlbumSets::Finish> gained = AlbumSets::finishes_gained(before, after);
	std::string names;
	size_t named = 0;
	for (Id prize : Prizes::collection()) {
		const auto finish = gained.find(prize);
		if (finish == gained.end() || named == 3) continue;
		names += (named++ ? ", " : "") + Text::upper(Prizes::info(prize).name) + " " + AlbumSets::finish_name(finish->second);
	}
	if (gained.size() > named) names += Text::filled(" +%d", gained.size() - named);
	if (named) lines.push_back({"NEW FINISH: " + names, ""});
	return lines;
}

std::string RunPages::cause_line(const Cause& cause) {
	const int64_t missing = cause.short_by;
	if (missing <= 0) return Text::filled("Out of coins in round %d with the quota met. A technicality killed you.", cause.round);
	const Lines& calls = missing <= 3                  ? HAIR_CALLS
	                     : missing * 5 <= cause.quota ? CLOSE_CALLS
	                     : missing * 2 <= cause.quota ? HALF_CALLS
	                                                  : EATEN_CALLS;
	const char* call = line_of(calls, cause.round + missing);
	return Text::filled("Out of coins in round %d, %d short of %d. %s", cause.round, missing, cause.quota, call);
}

void RunPages::show_collection() {
	auto back = [this] {
		Result result = last_;
		if (save()) result.found = save()->prizes_found();
		show_over(result);
	};
	show_album(back);
}

void RunPages::show_album(Action back) { AlbumBook::show_on(*this, save(), client(), std::move(back), prizes_before()); }

// ---- Leaving

void RunPages::show_walk_away(Action keep_playing, Action leave_now, bool daily) {
	Column& pieces = begin(false);
	set_back(keep_playing);
	set_asking_leave();
	pieces.add(page_title("WALK AWAY?"));
	Panel& note = panel(pieces, glass(26, 22));
	note.add(prose(daily ? WALK_AWAY_DAILY : WALK_AWAY_NOTE, 32));
	Button& keep = pieces.add(button("KEEP PLAYING", 150, TEAL, 60));
	keep.set_name("KeepPlaying");
	keep.pressed.connect(*this, std::move(keep_playing));
	Button& leave = HomeButton::confirms(pieces.add(button("LEAVE", 124, RED, 48)));
	leave.set_name("Leave");
	leave.pressed.connect(*this, std::move(leave_now));
	page()->make<Unread>(std::vector{&leave});  // for who comes back to it
	present({&note, &keep, &leave});
}
