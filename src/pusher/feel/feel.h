#pragma once

#include "src/pusher/feel/win_fx.h"
#include "src/pusher/looks/stage.h"
#include "src/pusher/rules/picks.h"

class Effects;
class LightShow;
class PrizeReveal;
class Sfx;

// Turns what happens on a table and in its run into sound, touch, light and motion. It changes nothing. What the
// run hears of the table it must hear first: a coin's worth stays on the scoreboard until its flight has landed.
class Feel : public Node {
public:
	static constexpr double NUDGE_JOLT = 0.5;        // what a knock of the phone does to the table
	static constexpr int64_t STREAK_WINDOW = 1300;   // ms between two wins of a streak
	static constexpr double LAND_GAP = 0.06;         // seconds between the chimes of two plain coins
	static constexpr double CREDIT_SECONDS = 3.0;    // for which coins count as pushed by the special that landed
	static constexpr size_t FALLING = 8;             // coins watched on their way down

	Feel() : Node("Feel") {}

	int64_t best_to_beat = 0;  // rounds; 0: none

	void setup(Table& table, Run& run, Stage& stage);
	void attach_picks(Picks& picks);
	void resume();                     // a run that was left: what burned then burns again
	void coin_dropped(Coin* coin);     // by the player
	void special_dropped(Coin* coin);
	void alarm();
	void new_best();
	void set_complete();
	bool calling_out() const;  // while a special coin's name is in the air
	void set_covered(bool covered);  // by a page, through which a bright prize would shine

	static bool is_record(int64_t rounds, int64_t best) { return best > 0 && rounds > best; }
	// A sample of everything that the effects are drawn with, for the loading screen to build.
	static void warm(Spatial& under);

protected:
	void tick(double delta) override;
	void frame(double delta) override;

private:
	Ref<Table> table_;
	Ref<Run> run_;
	Ref<Stage> stage_;
	Sfx* sfx_ = nullptr;
	Effects* effects_ = nullptr;
	Spatial* held_up_ = nullptr;  // the prize, as long as no page lies over it
	PrizeReveal* reveal_ = nullptr;
	WinFx* win_ = nullptr;

	int streak_ = 0;
	int64_t last_win_ = -STREAK_WINDOW;  // ms
	double land_gap_ = 0;                // seconds until a plain coin chimes again
	bool frenzy_ = false;
	std::vector<Ref<Coin>> falling_;
	std::set<int> shards_banked_;        // groups of which one was won
	int callout_ = -1, combo_callout_ = -1;  // words in the air
	int combo_ = 1;

	// What a special coin pushes over while its landing is fresh.
	struct Credit {
		std::string name;
		double left = 0;  // seconds; 0: none
		int count = 0;
		Ref<Coin> coin;
	};
	Credit credit_;

	void listen_to_table();
	void listen_to_run();

	bool is_special(Coin::Kind kind) const;
	LightShow* lights() const;

	void watch(Coin& coin);
	void hit(Coin& coin, double speed);
	void lost(const Coin& coin);
	void collected(Coin& coin);
	void fly(const Coin& coin, const Color& tint, bool special);
	void landed(const WinFx::Flight& flight, const Vec2& at);
	void acted(Coin& coin, const std::string& what);
	void special_landed(Coin& coin);
	void jolted(double strength);

	void settle_credit();
	void prize_found(Id prize, bool is_new);
	void round_cleared();
	void set_frenzy(bool active);
	void combo_changed(int multiplier);
	void rush_changed(bool active);
	void run_over(int rounds);
	void set_dim(bool dim);
	void bumped(int side, double z, double strength);
};
