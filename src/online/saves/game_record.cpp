/*
 * Keeps the one list of game records, made at first use with the settings already in it.
 */
#include "src/online/saves/game_record.h"

#include "src/common/settings.h"

static std::vector<GameRecord>& records() {
	// Merging settings answers this phone's own and ignores the other's.
	static std::vector<GameRecord> records = {
		{.id = GameRecords::SETTINGS, .save = Settings::PATH, .merge = [](const Map& mine, const Map&, const std::string&) { return mine; }}};
	return records;
}

// The settings stay last.
void GameRecords::add(GameRecord record) {
	// A second record with the same id replaces the first instead of standing beside it.
	std::erase_if(records(), [&](const GameRecord& other) { return other.id == record.id; });
	// Counts on the settings record being there as the last one.
	records().insert(records().end() - 1, std::move(record));
}

const std::vector<GameRecord>& GameRecords::all() { return records(); }

void GameRecords::tell_unlinked() {
	for (const GameRecord& game : all())
		if (game.unlinked) game.unlinked();
}

std::vector<Games::HouseBoard> GameRecords::house_boards() {
	std::vector<Games::HouseBoard> boards;
	for (const GameRecord& game : all()) boards.insert(boards.end(), game.boards.begin(), game.boards.end());
	boards.insert(boards.end(), Games::HOUSE_BOARDS.begin(), Games::HOUSE_BOARDS.end());
	return boards;
}
