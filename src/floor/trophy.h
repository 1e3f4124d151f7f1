#pragma once

#include "engine/base/value.h"
#include "engine/ui/boxes.h"
#include "engine/ui/button.h"

class ArcadeClient;

// The wide gold cabinet under the home screen's tiles. A linked phone sees the weekly cup on it, any
// other its own numbers. It shows what it was made with; what a tap does is the home screen's choice.
//
// The cup and its weeks are the service's records: "start", "standings" ("player_id", "points") and
// "past", the last week first ("start", "end", "winner", "standings").
class Trophy : public Button {
public:
	static constexpr double HEIGHT = 236, TEXT_W = 700, HEAD_PX = 46, CUP_W = 176;
	static constexpr const char* SOLO_NOTE = "LINK TO FENK: BOARD, WEEKLY CUP, DAILY MACHINE";

	// `house` names the players; without it they are known by their ids. `numbers` ("runs", "coins_won",
	// "coins_dropped") goes before the cup; `quiet` is said when both are empty.
	explicit Trophy(const Map& cup = {}, const ArcadeClient* house = nullptr, const std::string& quiet = "", const Map& numbers = {});

	std::string head_text;
	std::vector<std::string> lines;

	static std::string name_of(const Value& id, const ArcadeClient* house);
	static int64_t points_of(const Map& week, const Value& id);
	static std::string span(const std::string& start, const std::string& end);
	static std::string last_week_line(const Map& cup, const ArcadeClient* house);
	static std::string this_week_line(const Map& cup, const ArcadeClient* house);
	struct PastWeek {
		std::string when, result;
		bool won;  // else it ended level
	};
	static std::vector<PastWeek> past_rows(const Map& cup, const ArcadeClient* house);
	// All of them as a list, for a page of its own.
	static std::unique_ptr<Column> past_weeks(const Map& cup, const ArcadeClient* house);

private:
	Column* text_ = nullptr;

	void show_cup(const Map& cup, const ArcadeClient* house);
	void show_numbers(const Map& numbers);
	void show_cells(const Map& numbers);
	void say_quietly(const std::string& text);
	void heading(const std::string& text);
	void line(const std::string& text, double size, double weight, const Color& color);
};
