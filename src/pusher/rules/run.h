#pragma once

#include "engine/base/random.h"
#include "engine/tree/signal.h"
#include "src/common/run_id.h"
#include "src/looks/coin_facts.h"
#include "src/pusher/rules/house_rules.h"

#include <limits>
#include <map>

class MachineLayout;
class SaveData;

// One run at a coin pusher: the pocket, the rounds with their quotas, the cards taken between
// them, and the end. It knows money, not physics: the scene asks what a drop costs and is, the
// table tells which coins went over the edge, and everything decided leaves by a signal. In a
// plain run all draws come from one stream; in daily runs and duels each purpose has its own, so
// that nobody's luck shifts another's.
class Run : public Object {
public:
	static constexpr int START_BANK = 40;
	static constexpr double FRENZY_SECONDS = 10.0;
	static constexpr double DRY_LIMIT = 14.0;    // seconds without a win that end a broke run
	static constexpr double STILL_LIMIT = 4.0;   // seconds without coins moving that do
	static constexpr int COMBO_MAX = 5;
	static constexpr double COMBO_SPILL = 0.25;  // wins this close belong to one spill
	static constexpr double RUSH_FLOOR = 0.38;   // least share of the machine's period in a rush
	static constexpr int CATCH_SIZE = 10;
	static constexpr int STREAK_BASE = 8;  // unused; without it a new season would begin
	static constexpr int LOW_POCKET = 8;
	static constexpr int DROP_SALT = 2838;
	static constexpr int LOSS_SALT = 20154;
	static constexpr int LUCKY_SALT = 7287;
	static constexpr int OFFER_SALT = 4094;

	static inline int pay_base = 55;
	static inline int pay_step = 8;
	static inline std::vector<double> quota_curve = {14.0, 10.0, 3.0, 0.5};

	enum State { PLAYING, PICKING, OVER };
	static constexpr int NO_DROP = -1;

	// Without a seed it is any run's; without a machine the first one.
	explicit Run(int64_t seed = 0, SaveData* save = nullptr, std::shared_ptr<MachineLayout> machine = nullptr);
	~Run() override;

	void set_perks(const std::vector<Id>& ids, const std::map<Id, int>& strengths = {});

	// The same run for everybody who has the seed; a duel adds its own rules.
	void set_daily_seed(int64_t seed);
	void set_duel(int64_t seed);
	int64_t duel_count() const;
	void begin();

	static int64_t quota_for(int round);
	int64_t round_payout() const;
	int64_t quota() const;
	int64_t short_by() const;
	int level(Id card) const;

	bool can_drop() const;
	// Pays for a drop and answers what coin it is, or NO_DROP.
	int spend_drop();
	void coin_won(const CoinFacts& coin);
	void coin_lost(const CoinFacts* coin);
	// `moving`: coins on the table are on their way to the edge.
	void tick(double seconds, bool moving);

	bool take_upgrade(Id card);
	int use_rain();  // how many coins rain
	bool use_jolt();
	int64_t fine(int64_t coins);  // what was taken
	void abandon();

	HouseRules::Card house_rule_for(int round);
	void set_house_rule(Id rule, double side = 1.0);

	// What levels, perks and the house rule make of the machine.
	double wall_end_z() const;
	double drop_half_width() const;
	double pusher_travel() const;
	double pusher_period() const;
	double pusher_period_now() const;
	double big_chance() const;
	double rebate_chance() const;
	int streak_needed() const;
	int specials_per_round() const;
	int jolt_per_round() const;
	int rain_per_round() const;
	int rain_coins() const;
	double bumper_cover() const;
	double bumper_kick() const;
	double combo_window() const;
	int lucky_every() const;
	double rush_seconds() const;
	bool rush_active() const { return rush_left > 0; }
	int catch_return() const;
	int win_multiplier() const;
	double quota_scale() const;
	bool frenzy_active() const { return frenzy_left > 0; }

	Signal<int64_t, int64_t> bank_changed;       // bank, gained
	Signal<int, int64_t> round_started;          // round, quota
	Signal<int64_t, int64_t> round_progress;     // collected, quota
	Signal<int> round_cleared;
	Signal<Id> upgrade_taken;
	Signal<bool> frenzy_changed;
	Signal<> ending;                             // before the save counts the run
	Signal<int> run_over;                        // rounds cleared
	Signal<int> special_ready;                   // kind
	Signal<int> special_won;                     // kind
	Signal<Id, bool> prize_found;                // id, new
	Signal<std::vector<Id>> upgrades_offered;
	Signal<int> state_changed;
	Signal<int> jolt_charges_changed;
	Signal<bool> squeeze_changed;
	Signal<int64_t> round_paid;
	Signal<int> rain_changed;
	Signal<int> combo_changed;
	Signal<int> lucky_drop;                      // kind
	Signal<int, int> lucky_counted;              // count, every
	Signal<Id, int64_t> perk_paid;               // perk, amount
	Signal<bool> rush_changed;
	Signal<int> caught_changed;
	Signal<int> catcher_tipped;                  // coins sent back
	Signal<Id, double> house_rule_changed;       // rule, side

	// The player's side of it.
	RunId id;  // under which prizes and the result are booked
	SaveData* save;
	State state = PLAYING;
	int64_t bank = START_BANK, won = 0, lost = 0, dropped = 0;
	std::vector<Id> found_prizes;
	std::vector<int> found_pieces;  // which coins these were
	Id next_prize;                  // of the next mystery coin, where a surprise has chosen it

	// The round.
	int round_index = 1, rounds_cleared = 0;
	int64_t round_collected = 0;
	std::map<Id, int> levels;  // of the cards taken
	std::vector<Id> offered;
	bool clear_hold = false;   // the scene is still telling of the cleared round
	bool squeezed = false;     // coins run out
	Id house_rule;
	double house_side = 1.0;

	// What is under way, and what is left for this round.
	std::vector<int> pending;  // special coins on their way down the chute
	double frenzy_left = 0, rush_left = 0;
	int jolt_charges = 0, rain_left = 0;
	int combo = 1, lucky_count = 0, caught = 0;
	bool drop_magnetised = false, drop_lucky = false;  // the last drop
	bool duel = false, duel_counting = false;

	// What a resumed run needs besides its streams.
	template <class V>
	void fields(V& visit) {
		visit("found_prizes", found_prizes);
		visit("found_pieces", found_pieces);
		visit("next_prize", next_prize);
		visit("state", state, OVER);
		visit("bank", bank);
		visit("won", won);
		visit("lost", lost);
		visit("dropped", dropped);
		visit("round_index", round_index);
		visit("rounds_cleared", rounds_cleared);
		visit("round_collected", round_collected);
		visit("levels", levels);
		visit("frenzy_left", frenzy_left);
		visit("jolt_charges", jolt_charges);
		visit("streak", streak_);
		visit("pending", pending);
		visit("offered", offered);
		visit("squeezed", squeezed);
		visit("perks", perks_);
		visit("perk_levels", perk_levels_);
		visit("carry", carry_);
		visit("clear_hold", clear_hold);
		visit("magnet_left", magnet_left_);
		visit("drop_magnetised", drop_magnetised);
		visit("rain_left", rain_left);
		visit("combo", combo);
		visit("_since_combo", since_combo_, 0, INFINITY);
		visit("lucky_count", lucky_count);
		visit("drop_lucky", drop_lucky);
		visit("free_count", free_count_);
		visit("drop_free", drop_free_);
		visit("rainy_day_spent", rainy_day_spent_);
		visit("fiver_spent", fiver_spent_);
		visit("returned", returned_);
		visit("stocked", stocked_);
		visit("rush_left", rush_left);
		visit("caught", caught);
		visit("tipped", tipped_);
		visit("_shards_settled", shards_settled_);
		visit("house_rule", house_rule);
		visit("house_side", house_side);
		visit("house_rules_on", house_rules_on_);
		visit("house_rule_only", house_rule_only_);
		visit("_since_win", since_win_);
		visit("_still", still_);
		visit("_ended", ended_);
	}
	Map spot_state() const;
	// Whether a record can be taken back: the right kinds, numbers that play can reach, ids that exist.
	static bool readable(const Map& spot);
	void restore_spot(const Map& spot);
	// Won after this run was kept, and before it came back.
	void count_missed(Id prize, int piece);

private:
	std::shared_ptr<MachineLayout> machine_;
	std::vector<Id> perks_;
	std::map<Id, int> perk_levels_;
	bool rainy_day_spent_ = false, fiver_spent_ = false, stocked_ = false;
	int returned_ = 0;

	int64_t carry_ = 0, duel_fines_ = 0;
	int streak_ = 0, magnet_left_ = 0, free_count_ = 0, tipped_ = 0;
	bool drop_free_ = false;
	std::map<int, bool> shards_settled_;
	double since_combo_ = std::numeric_limits<double>::infinity(), since_win_ = 0, still_ = 0;  // seconds
	bool ended_ = false;

	std::shared_ptr<Random> rng_, special_rng_, drop_rng_, loss_rng_, lucky_rng_, offer_rng_;
	bool round_dice_ = false;  // drops, losses, luck and offers have streams of their own
	int64_t day_seed_ = 0;
	HouseRules::Deck house_;
	int64_t house_seed_;
	bool house_rules_on_ = true;
	Id house_rule_only_;

	bool has_perk(Id perk) const;
	int perk_level(Id perk) const;
	double perk_amount(Id perk) const;
	static int64_t payout_for(int round) { return pay_base + pay_step * int64_t(round); }
	int magnet_per_round() const;
	int float_per_round() const;
	int combo_cap() const;
	double frenzy_seconds() const;

	std::vector<Id> allowed_rules() const;
	void own_round_dice();
	void reseed_round();
	int64_t round_seed(int salt) const { return day_seed_ ^ (int64_t(round_index) << 16) ^ salt; }
	void set_state(State to);
	void gain(int64_t coins);

	void count_combo(int64_t& gained);
	void reset_combo();
	void win_prize(const CoinFacts& coin, int64_t& gained);
	bool settle_shard(const CoinFacts& coin);
	void grow_streak();
	void queue_special(int kind);
	void draw_special();
	int lucky_special();

	void clear_round();
	void offer_upgrades();
	void eureka(std::vector<Id>& pool);
	bool emergency_fiver();
	void stop_rush();
	void end_run();
	void record();
	void check_rainy_day();
	void check_squeeze();
};
