#include "src/floor/trophy.h"

#include "engine/base/text.h"
#include "src/common/days.h"
#include "src/common/store.h"
#include "src/online/arcade_client.h"
#include "src/ui/home_art.h"
#include "src/ui/ui_kit.h"

#include <optional>

static constexpr const char* MONTHS[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};

// ---- The cabinet

Trophy::Trophy(const Map& cup, const ArcadeClient* house, const std::string& quiet, const Map& numbers) {
	set_name("Trophy");
	set_least({0, HEIGHT});
	HomeArt::dress(*this, HomeArt::body(HomeArt::GOLD));
	Row& row = make<Row>(22);
	row.fill({26, 20, 30, 18 + HomeArt::BODY_KICK});
	row.make<PictureBox>(HomeArt::tex("cup"), PictureBox::WHOLE, "Cup").set_least({CUP_W, 0});
	text_ = &row.make<Column>(2);
	text_->set_share(1);
	text_->set_pack(Fit::CENTER);

	if (!numbers.empty()) show_numbers(numbers);
	else if (!cup.empty()) show_cup(cup, house);
	else say_quietly(quiet.empty() ? "No cup to show yet." : quiet);
	UiKit::mute(row);
}

void Trophy::heading(const std::string& text) {
	head_text = text;
	UiKit::lit(text_->add(UiKit::label(text, HEAD_PX, UiKit::GOLD, UiKit::display(), Across::LEFT)), 0.2);
}

// Kept to one line: a little smaller where it must be, then cut.
void Trophy::line(const std::string& text, double size, double weight, const Color& color) {
	const Font& font = UiKit::body(weight);
	const double fitted = std::max(UiKit::fit(font, text, size, TEXT_W), size - 8);
	text_->add(UiKit::label(text, fitted, color, font, Across::LEFT)).set_cut(Label::ELLIPSIS);
}

void Trophy::say_quietly(const std::string& text) {
	heading("WEEKLY CUP");
	lines = {text};
	Label& said = text_->add(UiKit::prose(text, 34, UiKit::CREAM_DIM, 500, Across::LEFT));
	said.set_wrap(true, 3);
	set_enabled(false);
}

void Trophy::show_cup(const Map& cup, const ArcadeClient* house) {
	heading("WEEKLY CUP");
	lines = {last_week_line(cup, house), this_week_line(cup, house)};
	line(lines[0], 34, 600, UiKit::CREAM);
	line(lines[1], 32, 500, UiKit::CYAN);
	line("TAP FOR PAST WEEKS", 24, 700, UiKit::CREAM_DIM);
}

void Trophy::show_numbers(const Map& numbers) {
	heading("YOUR NUMBERS");
	if (numbers["runs"].whole() > 0) {
		show_cells(numbers);
	} else {
		lines = {"Nothing on the books yet. Play a run and the arcade starts counting."};
		line(lines[0], 32, 500, UiKit::CREAM);
	}
	if (Store::on()) return;
	lines.push_back(SOLO_NOTE);
	line(SOLO_NOTE, 24, 700, UiKit::CREAM_DIM);
}

void Trophy::show_cells(const Map& numbers) {
	static constexpr std::pair<const char*, const char*> CELLS[] = {{"RUNS", "runs"}, {"COINS WON", "coins_won"}, {"COINS DROPPED", "coins_dropped"}};
	auto figure = [&](const char* key) { return Text::grouped(numbers[key].whole()); };
	double size = 42;  // one for all, so that they stand on one line
	for (const auto& [caption, key] : CELLS) size = UiKit::fit(UiKit::display(), figure(key), size, 210);
	Row& row = text_->make<Row>(12);
	for (const auto& [caption, key] : CELLS) {
		Column& column = row.make<Column>(-4);
		column.set_share(1);
		column.add(UiKit::label(caption, 22, UiKit::CREAM_DIM, UiKit::body(700), Across::LEFT));
		column.add(UiKit::label(figure(key), size, UiKit::CYAN, UiKit::display(), Across::LEFT));
		lines.push_back(std::string(caption) + " " + figure(key));
	}
}

// ---- What the weeks say

std::string Trophy::name_of(const Value& id, const ArcadeClient* house) {
	const std::string name = house ? house->name_of(id) : ArcadeClient::key_of(id);
	return name == "you" ? "You" : name;
}

int64_t Trophy::points_of(const Map& week, const Value& id) {
	for (const Value& row : week["standings"].list())
		if (ArcadeClient::key_of(row["player_id"]) == ArcadeClient::key_of(id)) return row["points"].whole();
	return 0;
}

namespace {

struct Day {
	int month, day;
};

std::optional<Day> day_of(const std::string& date) {
	std::vector<std::string> parts = Text::split(date, '-');
	if (parts.size() != 3) return {};
	Day day{std::atoi(parts[1].c_str()), std::atoi(parts[2].c_str())};
	if (day.month < 1 || day.month > 12) return {};
	return day;
}

std::string span_of(const Value& week) { return Trophy::span(week["start"].text(), week["end"].text()); }

}  // namespace

std::string Trophy::span(const std::string& start, const std::string& end) {
	std::optional<Day> from = day_of(start), to = day_of(end);
	if (!from || !to) return "";
	const char *month = MONTHS[from->month - 1], *last_month = MONTHS[to->month - 1];
	if (from->month == to->month) return Text::filled("%s %d–%d", month, from->day, to->day);
	return Text::filled("%s %d – %s %d", month, from->day, last_month, to->day);
}

std::string Trophy::last_week_line(const Map& cup, const ArcadeClient* house) {
	const List& past = cup["past"].list();
	if (past.empty() || !past[0].is(Value::MAP)) return "No winner yet. This is the first week.";
	const Value& week = past[0];
	const std::string now = cup["start"].text(), ended = week["end"].text(), dates = span_of(week);
	// A week in which nobody played lies between.
	const bool old = Days::is_day(now) && Days::is_day(ended) && Days::number(now) > Days::number(ended) + 1;
	const std::string lead = !old ? "Last week" : "Nobody played last week. " + (dates.empty() ? "Before that" : dates);
	const Value& winner = week["winner"];
	if (winner.is_nothing()) return lead + (old ? ", level. No winner." : " ended level. No winner.");
	const std::string name = name_of(winner, house);
	if (old) return Text::filled("%s, %s won.", lead, name);
	return Text::filled("%s: %s won (%s)", lead, name, Text::counted(points_of(week.map(), winner), "pts"));
}

std::string Trophy::this_week_line(const Map& cup, const ArcadeClient* house) {
	std::vector<std::pair<int64_t, std::string>> scorers;
	for (const Value& row : cup["standings"].list())
		if (int64_t points = row["points"].whole(); points > 0) scorers.emplace_back(points, name_of(row["player_id"], house));
	if (scorers.empty()) return "This week: nobody has scored yet.";
	std::stable_sort(scorers.begin(), scorers.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
	std::string line;
	for (const auto& [points, name] : scorers) line += (line.empty() ? "This week: " : ", ") + name + " " + Text::counted(points, "pts");
	return line;
}

std::vector<Trophy::PastWeek> Trophy::past_rows(const Map& cup, const ArcadeClient* house) {
	std::vector<PastWeek> rows;
	for (const Value& week : cup["past"].list()) {
		if (!week.is(Value::MAP)) continue;
		const Value& winner = week["winner"];
		const bool won = !winner.is_nothing();
		const std::string points = Text::counted(points_of(week.map(), winner), "pts");
		rows.push_back({span_of(week), won ? Text::filled("%s  (%s)", name_of(winner, house), points) : "Level. No winner.", won});
	}
	return rows;
}

std::unique_ptr<Column> Trophy::past_weeks(const Map& cup, const ArcadeClient* house) {
	auto column = std::make_unique<Column>(14);
	std::vector<PastWeek> weeks = past_rows(cup, house);
	if (weeks.empty()) column->add(UiKit::prose("No finished weeks yet.", 40, UiKit::CREAM_DIM));
	for (const PastWeek& week : weeks) {
		Panel& panel = column->make<Panel>(HomeArt::plate(22));
		Row& row = panel.make<Row>(20);
		row.add(UiKit::label(week.when, 36, UiKit::CREAM_DIM, UiKit::body(600), Across::LEFT)).set_least({300, 0});
		row.add(UiKit::prose(week.result, 38, week.won ? UiKit::GOLD : UiKit::CREAM_DIM, 700, Across::LEFT)).set_share(1);
		UiKit::mute(panel);
	}
	return column;
}
