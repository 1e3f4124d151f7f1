#pragma once

#include "engine/geometry/world.h"
#include "src/words/rules/words_house.h"
#include "src/words/rules/words_save.h"
#include "src/words/screen/words_feel.h"

// The word game's scene: taps become moves, moves become shows in the pantry, and the coins come in as they are eaten.
// The rules are ahead of what one sees: a word has paid before its beast has bitten.
class Words : public World, public Playable {
public:
	Words() : World("Words") {}

	WordsGame game;
	WordsHouse::Played house;  // of the same tin
	WordsSave save;
	Visit* visit = nullptr;
	WordsStage* stage = nullptr;
	WordsHud* hud = nullptr;

	void start_tin(int64_t seed, bool daily);

	// Today's tin can be had again as it was, until its first biscuit is placed.
	bool in_play() const override;
	void hold(bool) override {}  // there is no clock
	Value held_game() const override;
	bool take_back(const Value& held) override;
	bool back_first() override;
	void home_first() override;
	void records_replaced() override { save.load_file(); }

protected:
	void enter() override;
	void frame(double delta) override;
	bool touch(const Touch& touch) override;

private:
	WordsFeel* feel_ = nullptr;
	int64_t shown_ = 0;    // coins, as far as they were eaten
	bool armed_ = false;   // the next shelf tapped is scraped
	int64_t today_ = 0;    // the seed of the day by which the tin is named
	double bot_wait_ = 0;  // seconds

	void listen();
	void listen_to_pages();
	void begin_tin(const std::string& line);
	void forget();
	void carry_on();
	void open_menu();
	void follow_day();
	bool is_todays() const { return game.daily && game.tin_seed == WordsSave::today_seed(); }

	// ---- Moves
	bool may_move();
	void tap_shelf(int row);
	void tap_beast(int row);
	void tap_scrape();
	void scrape(int row);
	void refuse(const std::string& line, int row = -1);
	void arm(bool on);
	void eat(int row, int pay);
	void show_coins(int64_t coins, bool swallowed);
	std::string tip(const char* name, const char* line);
	void play_itself(double delta);

	// ---- The end of a tin: the beasts eat what is left, cheer, and the card comes
	enum { NO_END, LEFTOVERS, CHEERED } ending_ = NO_END;
	struct Leftover {
		int row, pay;
	};
	std::vector<Leftover> leftovers_;  // the next one first
	double since_ = 0, next_ = 0;      // seconds: since the last step of it, and until a leftover is due
	WordsSave::Facts facts_;

	void check_end();
	void book();
	void run_end(double delta);
	void eat_leftover();
	void cheer();
	void skip_end();
	void show_card();
	WordsBoard::Home at_home() const;
};
