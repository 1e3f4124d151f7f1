#pragma once

#include "src/floor/home/home_figures.h"
#include "src/online/arcade_client.h"
#include "src/online/boards/public_board.h"

// A house with three players, as a linked phone knows it, and figures that take all the room there is.
namespace House {

inline std::unique_ptr<ArcadeClient> linked() {
	auto client = std::make_unique<ArcadeClient>();
	client->token = "key";
	client->player = {{"id", 1}, {"name", "Grandmother Rosalind"}};
	auto week = [](const char* start, const char* end, Value winner) {
		return Map{{"start", start}, {"end", end}, {"winner", winner}, {"standings", List{Map{{"player_id", 2}, {"points", 11}}}}};
	};
	client->state = {
		{"me", Map{{"id", 1}}},
		{"players", List{Map{{"id", 1}, {"name", "Grandmother Rosalind"}}, Map{{"id", 2}, {"name", "Maximilian"}}, Map{{"id", 3}, {"name", "Bo"}}}},
		{"daily", Map{{"date", "2026-03-12"}, {"seed", 42}}},
		{"cup", Map{{"start", "2026-03-09"},
		            {"standings", List{Map{{"player_id", 2}, {"points", 3}}, Map{{"player_id", 1}, {"points", 12}}, Map{{"player_id", 3}, {"points", 1}}}},
		            {"past", List{week("2026-03-02", "2026-03-08", 2), week("2026-02-23", "2026-03-01", Value()), week("2026-02-16", "2026-02-22", 1)}}}},
	};
	client->state_fresh = true;
	client->state_day = "2026-03-12";
	return client;
}

// While it lives, the home screen shows the longest texts that it may come to.
class Figures {
public:
	Figures() {
		HomeFigures::preview_bests = {{"pusher", 12345}, {"jar", 1234567}, {"tall_order", 1234567}, {"vuzaredadarod", 123},
		                              {"words", 12345}, {"dig", 2400}, {"city", 123456}, {"picnic", 1234}};
		HomeFigures::preview_totals = {{"runs", 12345}, {"coins_won", 12345678}, {"coins_dropped", 12345678}};
		HomeFigures::preview_lines = {{"jar", "TODAY'S JAR: 1,234,567"}, {"tall_order", "TODAY'S ORDER: TAKE THE MINOR PRIZE"},
		                              {"vuzaredadarod", "CHASE CAUGHT, 1,234 DAYS RUNNING"},
		                              {"dig", "TODAY'S SURVEY: $12,345 · MAXIMILIAN $12,344 · BO $9"},
		                              {"words", "TODAY'S TIN: YOU 1,234 · MAXIMILIAN 1,233"}};
	}
	~Figures() { HomeFigures::preview_bests = HomeFigures::preview_totals = HomeFigures::preview_lines = {}; }
};

// A player on the public boards, in a store build.
inline PublicBoard& join_boards(Tree& tree) {
	PublicBoard& boards = *PublicBoard::for_tree(tree);
	boards.base_url = "https://boards.example.org";
	boards.token = "key";
	boards.player_name = "Brisk Otter";
	boards.delete_code = "WXYZ-1234";
	boards.joined = boards.asked = true;
	return boards;
}

}  // namespace House
