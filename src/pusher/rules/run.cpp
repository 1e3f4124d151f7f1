/*
 * Carries the rules of one run, from the first coin paid to the final record. begin announces the
 * round; spend_drop charges the bank and picks the coin's kind; coin_won and coin_lost settle what
 * leaves the table. Meeting the quota leads through clear_round to the choice of a card, and
 * take_upgrade opens the next round, while tick runs the clocks and ends a run whose bank stays
 * empty. The worth of cards and perks is worked out from their levels at each call, so a new level
 * counts at once. Signals tell the outside of changes, and spot_state and restore_spot carry the
 * run across a restart.
 */
#include "src/pusher/rules/run.h"

#include "engine/base/fields.h"
#include "src/prizes/album_sets.h"
#include "src/prizes/prizes.h"
#include "src/prizes/save_data.h"
#include "src/prizes/things/things.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/pusher_spot.h"
#include "src/pusher/rules/upgrades.h"

#include <algorithm>

namespace {

const Id LOAN = "loan";
constexpr int OFFER_SIZE = 3;
constexpr int SQUEEZE_SLACK = 3;  // once on, the warning holds for a few coins more

// Big coins count as plain: winning one grows the streak and doesn't raise special_won.
bool plain(int kind) { return kind == CoinFacts::GOLD || kind == CoinFacts::BIG; }

}  // namespace

// A seed of 0 asks for an unforeseen one. All streams share one generator at first, so a draw for
// one moves the others too. The deck's rules are read from machine_ and its seed from rng_, so
// both members must be declared before house_.
Run::Run(int64_t seed, SaveData* save, std::shared_ptr<MachineLayout> machine)
	: save(save), machine_(machine ? std::move(machine) : Machines::make(Machines::DEFAULT)),
	  rng_(std::make_shared<Random>(seed == 0 ? Random::unforeseen() : Random(seed))),
	  special_rng_(rng_), drop_rng_(rng_), loss_rng_(rng_), lucky_rng_(rng_), offer_rng_(rng_),
	  house_(static_cast<int64_t>(rng_->seed()), allowed_rules()), house_seed_(static_cast<int64_t>(rng_->seed())) {
	set_perks(AlbumSets::earned(save), AlbumSets::levels(save));
}

Run::~Run() = default;

std::vector<Id> Run::allowed_rules() const {
	std::vector<Id> rules;
	// Follows the order of ALL rather than the machine's own list, so neither the order nor a
	// duplicate there changes what the deck is given.
	for (Id rule : HouseRules::ALL)
		if (std::ranges::count(machine_->house_rules, rule) > 0) rules.push_back(rule);
	return rules;
}

// ---- perks and modes

void Run::set_perks(const std::vector<Id>& ids, const std::map<Id, int>& strengths) {
	// Sets the bank and the jolt charges anew without a signal, so it belongs before play; in
	// mid-run it would wipe out what was earned.
	perks_ = ids;
	perk_levels_ = strengths;
	bank = START_BANK + to_int(perk_amount("deposit"));
	jolt_charges = jolt_per_round();
}

bool Run::has_perk(Id perk) const { return std::ranges::count(perks_, perk) > 0; }

int Run::perk_level(Id perk) const {
	if (!has_perk(perk)) return 0;
	auto at = perk_levels_.find(perk);
	// A perk held without a stored level counts as bronze.
	return at == perk_levels_.end() ? AlbumSets::BRONZE : at->second;
}

double Run::perk_amount(Id perk) const { return has_perk(perk) ? AlbumSets::amount(perk, perk_level(perk)) : 0; }

// Gives the run generators that follow from the seed and drops all perks, so the player's album
// has no say. own_round_dice must come before reseed_round, which does nothing while the streams
// are still shared.
void Run::set_daily_seed(int64_t seed) {
	special_rng_ = std::make_shared<Random>(seed);
	house_seed_ = seed;
	house_ = HouseRules::Deck(seed, allowed_rules());
	day_seed_ = seed;
	own_round_dice();
	reseed_round();
	set_perks({});
}

void Run::set_duel(int64_t seed) {
	set_daily_seed(seed);
	duel = true;
}

int64_t Run::duel_count() const { return std::max<int64_t>(won - duel_fines_, 0); }

void Run::own_round_dice() {
	if (round_dice_) return;
	round_dice_ = true;
	// One generator each, so that a lost coin's draw doesn't change what the next drop becomes.
	for (auto* stream : {&drop_rng_, &loss_rng_, &lucky_rng_, &offer_rng_}) *stream = std::make_shared<Random>();
}

void Run::reseed_round() {
	// The offer's stream is left out here, as offer_upgrades seeds it right before drawing.
	if (!round_dice_) return;
	drop_rng_->set_seed(round_seed(DROP_SALT));
	loss_rng_->set_seed(round_seed(LOSS_SALT));
	lucky_rng_->set_seed(round_seed(LUCKY_SALT));
}

void Run::begin() {
	// A second call announces the round and the bank again but hands out no more prizes.
	if (!stocked_) {
		stocked_ = true;
		int prizes = static_cast<int>(perk_amount("stocking"));
		for (int i = 0; i < prizes; ++i) queue_special(CoinFacts::PRIZE);
		if (prizes > 0) perk_paid(Id("stocking"), prizes);
	}
	round_started(round_index, quota());
	round_progress(round_collected, quota());
	bank_changed(bank, 0);
}

// ---- money

int64_t Run::quota_for(int round) {
	// A polynomial in the rounds already played, with the curve's shares as coefficients. In round
	// 1, n is 0 and just the first share counts; in round 3 the first three add up as share 0 + 2
	// * share 1 + 4 * share 2.
	double n = round - 1, quota = 0, power = 1;
	for (double share : quota_curve) {
		quota += share * power;
		power *= n;
	}
	return rounded(quota);
}

int64_t Run::round_payout() const { return payout_for(round_index) + to_int(perk_amount("overflow")); }

int64_t Run::quota() const {
	// The reductions multiply, and the floor of 10 holds however many there are. A curve value of
	// 200 with one level of zoning and no perk gives 200 * 0.965 = 193.
	return std::max<int64_t>(rounded(quota_for(round_index) * quota_scale() * (1 - perk_amount("connections"))), 10);
}

int64_t Run::short_by() const { return std::max<int64_t>(quota() - round_collected, 0); }

int Run::level(Id card) const {
	auto at = levels.find(card);
	return at == levels.end() ? 0 : at->second;
}

void Run::gain(int64_t coins) {
	bank += coins;
	bank_changed(bank, coins);
}

void Run::set_state(State to) {
	state = to;
	state_changed(state);
}

// ---- drops

bool Run::can_drop() const { return state == PLAYING && (bank > 0 || duel); }

int Run::spend_drop() {
	if (!can_drop()) return NO_DROP;
	++dropped;
	// These describe the latest drop, so they are cleared before each one. A duel's drop then
	// returns as plain gold, without cost or draw.
	drop_magnetised = drop_lucky = drop_free_ = false;
	if (duel) return CoinFacts::GOLD;

	// Under the magnet rule the charges from the card are not used up.
	if (house_rule == HouseRules::MAGNET) {
		drop_magnetised = true;
	} else if (magnet_left_ > 0) {
		--magnet_left_;
		drop_magnetised = true;
	}

	// Capped at the bank, so a last coin still buys a big drop and the bank can't fall below 0.
	int64_t cost = house_rule == HouseRules::BIG ? std::min<int64_t>(HouseRules::BIG_DROP_COST, bank) : 1;
	if (has_perk("free_play") && ++free_count_ >= AlbumSets::free_every(perk_level("free_play"))) {
		free_count_ = 0;
		drop_free_ = true;
		cost = 0;
	}
	gain(-cost);
	// The rainy day comes first, so that the squeeze is judged by the refilled bank and doesn't
	// warn for a moment in vain.
	check_rainy_day();
	check_squeeze();

	// Drawn for every paid drop, so that what else it turns into never shifts the stream.
	bool big = drop_rng_->real() < big_chance();
	if (int every = lucky_every()) {
		// At level 1 every seventh drop is lucky. The test is >= because a higher level can
		// shorten the interval below a count already reached.
		if (++lucky_count >= every) {
			lucky_count = 0;
			drop_lucky = true;
			int kind = lucky_special();
			lucky_counted(0, every);
			lucky_drop(kind);
			return kind;
		}
		lucky_counted(lucky_count, every);
	}
	return big || house_rule == HouseRules::BIG ? CoinFacts::BIG : CoinFacts::GOLD;
}

// ---- coins over the edge

// Of a splitter's shards only the first to leave the table counts, whichever way it goes.
bool Run::settle_shard(const CoinFacts& coin) {
	// emplace fails when the group is already known, which is how a later shard is told from the
	// first.
	return coin.kind != CoinFacts::SHARD || shards_settled_.emplace(coin.split_group, true).second;
}

void Run::coin_won(const CoinFacts& coin) {
	// Returns before settle_shard, so a shard that falls while a duel isn't counting doesn't use
	// up its group.
	if (duel && !duel_counting) return;
	if (!settle_shard(coin)) return;
	// Taken before a spark starts its frenzy below, so the spark isn't doubled by itself. A coin
	// of value 1 under frenzy, rush and a combo of 3 brings 1 * 4 * 3 = 12.
	int64_t gained = int64_t(coin.value) * win_multiplier();
	count_combo(gained);
	won += gained;
	since_win_ = 0;

	if (coin.kind == CoinFacts::SPARK) {
		// Another spark sets the time afresh instead of adding to it, and the signal is sent only
		// when no frenzy was running.
		bool running = frenzy_active();
		frenzy_left = frenzy_seconds();
		if (!running) frenzy_changed(true);
	}
	if (coin.kind == CoinFacts::PRIZE && !duel) win_prize(coin, gained);
	if (!plain(coin.kind) && coin.kind != CoinFacts::SHARD) special_won(coin.kind);

	if (duel) {
		if (state == PLAYING && plain(coin.kind)) grow_streak();
		return;
	}
	if (state != PLAYING) {
		// Coins that still fall while a card is being chosen count toward the next round, unless
		// clear_hold is set.
		if (state == PICKING && !clear_hold) carry_ += gained;
		return;
	}
	round_collected += gained;
	round_progress(round_collected, quota());
	check_squeeze();
	if (plain(coin.kind)) grow_streak();
	// Stands last because clearing leaves PLAYING and takes the carry from round_collected, which
	// must include this coin by then.
	if (round_collected >= quota()) clear_round();
}

void Run::count_combo(int64_t& gained) {
	if (level("combo") == 0 || duel || state != PLAYING) return;
	int before = combo;
	// A win after the window starts again at 1. One within COMBO_SPILL keeps the step, so coins
	// falling together count as one. Wins spaced between the two, with a cap of 3, pay 1, 2, 3 and
	// 3 times.
	if (since_combo_ > combo_window()) combo = 1;
	else if (since_combo_ > COMBO_SPILL) combo = std::min(combo + 1, combo_cap());
	since_combo_ = 0;
	gained *= combo;
	if (combo > 1 || before > 1) combo_changed(combo);
}

void Run::reset_combo() {
	// Infinity lies beyond any window, so the next win starts at 1. Snapshots must therefore allow
	// it for this clock.
	since_combo_ = std::numeric_limits<double>::infinity();
	if (std::exchange(combo, 1) > 1) combo_changed(1);
}

void Run::win_prize(const CoinFacts& coin, int64_t& gained) {
	// Drawn even when the coin or next_prize decides, so that special_rng_ moves on by the same
	// amount either way. A thing of the coin's own goes first unless it is held, then next_prize,
	// which is used up, then the draw.
	Id prize = Prizes::ids()[special_rng_->bits() % Prizes::ids().size()];
	if (coin.thing >= 0 && coin.thing < Things::count() && !Things::is_held(coin.thing)) prize = Things::id_of(coin.thing);
	else if (!next_prize.empty()) prize = std::exchange(next_prize, Id());
	if (coin.piece > 0 && std::ranges::count(found_pieces, coin.piece)) return;  // it came down the chute once more
	found_prizes.push_back(prize);
	found_pieces.push_back(coin.piece);
	// Without a save each prize passes as new.
	bool is_new = !save || save->record_prize(prize, {id, coin.piece});
	prize_found(prize, is_new);
	gained += to_int(perk_amount("finders"));
}

void Run::grow_streak() {
	if (++streak_ < streak_needed()) return;
	streak_ = 0;
	draw_special();
}

void Run::coin_lost(const CoinFacts* coin) {
	// The coin may be null; it then counts as a loss without a kind, so no prize can come back for
	// it.
	if (coin && !settle_shard(*coin)) return;
	++lost;
	streak_ = 0;
	if (duel) return;

	// The perk's amount is how many lost prizes come back in the whole run, not in a round.
	if (coin && coin->kind == CoinFacts::PRIZE && state != OVER && returned_ < perk_amount("returns")) {
		++returned_;
		queue_special(CoinFacts::PRIZE);
		perk_paid(Id("returns"), 1);
	}
	if (catch_return() > 0 && state != OVER) {
		if (++caught >= CATCH_SIZE) {
			caught = 0;
			++tipped_;
			caught_changed(0);
			catcher_tipped(catch_return());
		} else {
			caught_changed(caught);
		}
	}
	// The draw is made even when the chance is 0, so having the card or not doesn't shift
	// loss_rng_ during play.
	if (state == PLAYING && loss_rng_->real() < rebate_chance()) {
		gain(1);
		check_squeeze();
	}
}

// ---- special coins

void Run::queue_special(int kind) {
	pending.push_back(kind);
	special_ready(kind);
}

void Run::draw_special() {
	// Of ten rolls, 0 to 2 give a spark, 3 and 4 a shock, 5 to 7 a big coin, and 8 and 9 a prize,
	// or a big coin in a duel. The second draw adds a rarer coin on top, each with a chance of 1
	// in 20.
	uint32_t roll = special_rng_->bits() % 10;
	queue_special(roll < 3 ? CoinFacts::SPARK : roll < 5 ? CoinFacts::SHOCK : roll < 8 || duel ? CoinFacts::BIG : CoinFacts::PRIZE);
	switch (special_rng_->bits() % 20) {
	case 0: return queue_special(CoinFacts::LODESTONE);
	case 1: return queue_special(CoinFacts::POPPER);
	case 2: return queue_special(CoinFacts::SPLITTER);
	}
}

int Run::lucky_special() {
	// Repeated entries are the weights: three sparks in ten make 30 percent, the single splitter
	// 10.
	constexpr int KINDS[] = {CoinFacts::SPARK,     CoinFacts::SPARK,     CoinFacts::SPARK,  CoinFacts::SHOCK,  CoinFacts::SHOCK,
	                         CoinFacts::LODESTONE, CoinFacts::LODESTONE, CoinFacts::POPPER, CoinFacts::POPPER, CoinFacts::SPLITTER};
	return KINDS[lucky_rng_->bits() % std::size(KINDS)];
}

// ---- the end of a round

void Run::clear_round() {
	int round = round_index;
	++rounds_cleared;
	// Must be taken now, since the next card and round change the quota. With a quota of 40 and 47
	// collected, 7 go on.
	carry_ = std::max<int64_t>(round_collected - quota(), 0);
	int64_t pay = round_payout();
	gain(pay);
	round_paid(pay);
	frenzy_left = 0;
	frenzy_changed(false);
	stop_rush();
	reset_combo();
	set_house_rule("");
	queue_special(CoinFacts::PRIZE);
	for (int i = specials_per_round(); i > 0; --i) draw_special();
	// Drawn before the state changes, so whoever hears of PICKING finds the offer ready.
	offer_upgrades();
	set_state(PICKING);
	check_squeeze();
	round_cleared(round);
	upgrades_offered(offered);
}

void Run::offer_upgrades() {
	// Seeded for each offer, so earlier draws can't move it. That is also why the snapshot holds
	// no dice for offers.
	if (round_dice_) offer_rng_->set_seed(round_seed(OFFER_SALT));
	std::vector<Id> pool;
	for (Id card : Upgrades::ids())
		if (Upgrades::live(card, level(card))) pool.push_back(card);
	offered.clear();
	while (offered.size() < OFFER_SIZE && !pool.empty()) {
		// Drawn cards leave the pool, so none is offered twice; a pool of two yields an offer of
		// two.
		auto drawn = pool.begin() + offer_rng_->bits() % pool.size();
		offered.push_back(*drawn);
		pool.erase(drawn);
	}
	eureka(pool);
}

// Sometimes swaps a card that the player has for one that was never taken.
void Run::eureka(std::vector<Id>& pool) {
	if (!has_perk("eureka") || offer_rng_->real() >= perk_amount("eureka")) return;
	std::erase_if(pool, [this](Id card) { return level(card) > 0; });
	// Searched from the back, so the last card offered that the player already has gives way. The
	// pool holds just the cards not drawn, so the swap can't make a duplicate.
	auto known = std::find_if(offered.rbegin(), offered.rend(), [this](Id card) { return level(card) > 0; });
	if (pool.empty() || known == offered.rend()) return;
	*known = pool[offer_rng_->bits() % pool.size()];
	perk_paid(Id("eureka"), 1);
}

bool Run::take_upgrade(Id card) {
	if (state != PICKING || std::ranges::count(offered, card) == 0) return false;
	// Raised before everything else, so that the quota and the charges below already reckon with
	// the new card.
	int taken = ++levels[card];
	// The loan pays 8 coins the first time, then 10, then 12.
	if (card == LOAN) gain(8 + 2 * (taken - 1));
	offered.clear();
	clear_hold = false;
	upgrade_taken(card);

	++round_index;
	reseed_round();
	HouseRules::Card rule = house_rule_for(round_index);
	set_house_rule(rule.id, rule.side);
	// A carry alone never clears a round.
	round_collected = std::min(carry_, quota() - 1);
	carry_ = 0;
	streak_ = 0;

	jolt_charges = jolt_per_round();
	jolt_charges_changed(jolt_charges);
	magnet_left_ = magnet_per_round();
	rain_left = rain_per_round();
	rain_changed(rain_left);
	if (rush_seconds() > 0) {
		rush_left = rush_seconds();
		rush_changed(true);
	}
	if (float_per_round() > 0) gain(float_per_round());

	// Comes before check_squeeze, which sees a squeeze only while playing.
	set_state(PLAYING);
	round_started(round_index, quota());
	round_progress(round_collected, quota());
	check_squeeze();
	return true;
}

// ---- time, and the end of the run

void Run::tick(double seconds, bool moving) {
	// Frenzy and combo run on in every state, whereas the rush below stands still while a card is
	// chosen.
	if (frenzy_active() && (frenzy_left -= seconds) <= 0) {
		frenzy_left = 0;
		frenzy_changed(false);
	}
	since_combo_ += seconds;
	if (combo > 1 && since_combo_ > combo_window()) {
		combo = 1;
		combo_changed(1);
	}
	if (state == PLAYING && rush_active() && rush_left <= seconds) stop_rush();
	else if (state == PLAYING && rush_active()) rush_left -= seconds;

	// The clocks toward the end run only with an empty bank during play; a single coin gained sets
	// both back.
	if (duel || state != PLAYING || bank > 0) {
		since_win_ = still_ = 0;
		return;
	}
	since_win_ += seconds;
	still_ = moving ? 0 : still_ + seconds;
	// Ends after too long without a win, even if the table keeps moving, or sooner once nothing
	// has moved for STILL_LIMIT.
	if (since_win_ >= DRY_LIMIT + perk_amount("grace") || still_ >= STILL_LIMIT)
		if (!emergency_fiver()) end_run();
}

bool Run::emergency_fiver() {
	int64_t short_of = short_by();
	// Works once a run, and only if the gap is no wider than the perk's amount: with 5, being 4
	// short is made up and being 6 short is not.
	if (fiver_spent_ || duel || short_of < 1 || short_of > perk_amount("fiver")) return false;
	fiver_spent_ = true;
	round_collected = quota();
	round_progress(round_collected, quota());
	perk_paid(Id("fiver"), short_of);
	clear_round();
	return true;
}

void Run::stop_rush() {
	if (!rush_active()) return;
	rush_left = 0;
	rush_changed(false);
}

void Run::end_run() {
	// Shared with abandon, so a run ends and is recorded at most once.
	if (ended_) return;
	ended_ = true;
	stop_rush();
	reset_combo();
	set_house_rule("");
	set_state(OVER);
	check_squeeze();
	ending();
	record();
	run_over(rounds_cleared);
}

// Ends without ending or run_over being sent. A run without a drop, or a duel, leaves no record.
void Run::abandon() {
	if (ended_) return;
	ended_ = true;
	set_house_rule("");
	set_state(OVER);
	if (dropped > 0 && !duel) record();
}

void Run::record() {
	if (save) save->record_run(rounds_cleared, won, lost, dropped, id.id);
}

void Run::check_rainy_day() {
	// Needs a bank of exactly 0 during play, and pays once a run.
	if (bank != 0 || state != PLAYING || rainy_day_spent_ || !has_perk("rainy_day")) return;
	rainy_day_spent_ = true;
	int64_t found = to_int(perk_amount("rainy_day"));
	gain(found);
	perk_paid(Id("rainy_day"), found);
}

void Run::check_squeeze() {
	if (duel) return;
	// Two limits keep the warning from flickering: it comes on at LOW_POCKET coins and goes off
	// above LOW_POCKET + 3, or once the bank covers what the round is short by.
	int limit = squeezed ? LOW_POCKET + SQUEEZE_SLACK : LOW_POCKET;
	bool now = state == PLAYING && bank <= limit && short_by() > bank;
	if (now == squeezed) return;
	squeezed = now;
	squeeze_changed(now);
}

int64_t Run::fine(int64_t coins) {
	// The perk softens the fine before the cap applies: a fine of 5 softened by 2, with 2 coins in
	// the bank, takes 2. The return value is what was really taken.
	coins -= to_int(perk_amount("cushioned"));
	if (state != PLAYING || coins <= 0) return 0;
	if (duel) {
		int64_t taken = std::min(coins, duel_count());
		duel_fines_ += taken;
		return taken;
	}
	int64_t taken = std::min(coins, bank);
	if (taken > 0) gain(-taken);
	check_rainy_day();
	check_squeeze();
	return taken;
}

int Run::use_rain() {
	if (state != PLAYING || rain_left <= 0) return 0;
	--rain_left;
	rain_changed(rain_left);
	return rain_coins();
}

bool Run::use_jolt() {
	if (state != PLAYING || jolt_charges <= 0) return false;
	--jolt_charges;
	jolt_charges_changed(jolt_charges);
	return true;
}

// ---- house rules

HouseRules::Card Run::house_rule_for(int round) {
	if (duel || !house_rules_on_ || !HouseRules::is_rule_round(round)) return {};
	if (!house_rule_only_.empty()) return {house_rule_only_, 1.0};
	// Numbers the rule rounds from 0: if EVERY were 3, round 6 would ask for card 1.
	return house_.at(round / HouseRules::EVERY - 1);
}

void Run::set_house_rule(Id rule, double side) {
	// With no rule before or after, a different side alone isn't a change.
	if (rule == house_rule && (rule.empty() || side == house_side)) return;
	house_rule = rule;
	house_side = side;
	house_rule_changed(rule, side);
}

// ---- what levels and perks are worth

namespace {

// Grows with the levels toward a reach it never passes.
double toward(double reach, double per_level, double levels) { return reach * std::tanh(per_level * levels / reach); }

// Two chances taken one after the other.
double either(double chance, double other) { return other > 0 ? 1 - (1 - chance) * (1 - other) : chance; }

}  // namespace

double Run::wall_end_z() const {
	// With a reach of 2, one level adds 2 * tanh(0.3), about 0.58, and ten add about 1.99.
	return machine_->wall_end_z + toward(machine_->glass_reach, 0.6, level("glass") + perk_amount("lean_to"));
}

double Run::drop_half_width() const { return machine_->aim_half_width + toward(machine_->widen_reach, 0.3, level("widen")); }

double Run::pusher_travel() const {
	int arm = house_rule == HouseRules::LONG_ARM ? HouseRules::LONG_ARM_LEVELS : 0;
	// The house rule counts as extra levels inside the curve, so even with it the stroke stays
	// within the machine's reach.
	return machine_->pusher_travel + toward(machine_->stroke_reach, 0.35, level("stroke") + arm + perk_amount("windup"));
}

double Run::pusher_period() const {
	double slow = house_rule == HouseRules::SLOW ? HouseRules::SLOW_PERIOD : 1.0;
	// Levels shorten the period toward half and never past it: 0.88 of the machine's own at level
	// 1, about 0.79 at level 2.
	return machine_->pusher_period * (0.5 + 0.5 * std::pow(0.76, level("speed"))) * slow;
}

double Run::pusher_period_now() const {
	return rush_active() ? std::max(pusher_period() * 0.5, machine_->pusher_period * RUSH_FLOOR) : pusher_period();
}

// Level 1 gives 0.6 * 0.12 = 0.072; a perk of 0.1 beside it makes 1 - 0.928 * 0.9, about 0.165.
double Run::big_chance() const { return either(0.6 * (1 - std::pow(0.88, level("big"))), perk_amount("heft")); }

double Run::rebate_chance() const { return either(0.9 * (1 - std::pow(0.65, level("rebate"))), perk_amount("undertow")); }

int Run::streak_needed() const {
	// Falls slowly because of the rounding: 8 without the card, 7 at levels 1 and 2, 6 at level 3.
	// The perk can't push it below 4.
	int64_t needed = rounded(4 + 4 * std::pow(0.8, level("specials"))) - to_int(perk_amount("possessed"));
	return static_cast<int>(std::max<int64_t>(needed, 4));
}

int Run::specials_per_round() const {
	int l = level("specials");
	// One for each of the first three levels, then one for every three more: level 6 gives 4.
	return l <= 3 ? l : 3 + (l - 3) / 3;
}

int Run::magnet_per_round() const { return level("magnet") > 0 ? 2 + 2 * level("magnet") : 0; }

int Run::jolt_per_round() const {
	int l = level("jolt");
	return (l <= 3 ? l : 3 + (l - 3) / 2) + static_cast<int>(perk_amount("updraft"));
}

int Run::float_per_round() const { return 4 * level("float"); }
int Run::rain_per_round() const { return level("rain") > 0 ? 1 : 0; }
int Run::rain_coins() const { return level("rain") > 0 ? 12 + 4 * (level("rain") - 1) : 0; }
// Starts at 0.45 and closes in on 0.95, with 0.59 at level 2.
double Run::bumper_cover() const { return level("bumpers") > 0 ? 0.95 - 0.5 * std::pow(0.72, level("bumpers") - 1) : 0; }
double Run::bumper_kick() const { return level("bumpers") > 0 ? 4.4 - 1.6 * std::pow(0.72, level("bumpers") - 1) : 0; }
double Run::combo_window() const { return level("combo") > 0 ? 1.0 : 0; }
int Run::combo_cap() const { return level("combo") > 0 ? std::min(1 + level("combo"), COMBO_MAX) : 1; }
int Run::lucky_every() const { return level("lucky") > 0 ? std::max(8 - level("lucky"), 3) : 0; }
// 10 seconds at level 1 and 13 at level 2, staying below 25.
double Run::rush_seconds() const { return level("rush") > 0 ? 25 - 15 * std::pow(0.8, level("rush") - 1) : 0; }
int Run::catch_return() const { return level("catcher") > 0 ? CATCH_SIZE + 2 * (level("catcher") - 1) : 0; }
int Run::win_multiplier() const { return (frenzy_active() ? 2 : 1) * (rush_active() ? 2 : 1); }
double Run::quota_scale() const { return 0.5 + 0.5 * std::pow(0.93, level("zoning")); }
double Run::frenzy_seconds() const { return FRENZY_SECONDS + perk_amount("sugar"); }

// ---- the snapshot

Map Run::spot_state() const {
	Map spot = Fields::save(*this);
	spot.set("dice", PusherSpot::dice(*rng_));
	// Whether the stream is shared must be stored too: a shared one also moves with the other
	// draws, so its place alone wouldn't continue the run alike.
	bool own = special_rng_ != rng_;
	spot.set("special_own", own);
	if (own) spot.set("special_dice", PusherSpot::dice(*special_rng_));
	spot.set("house_seed", house_seed_);
	if (round_dice_)
		spot.set("round_dice", Map{{"day", day_seed_},
		                           {"drop", PusherSpot::dice(*drop_rng_)},
		                           {"loss", PusherSpot::dice(*loss_rng_)},
		                           {"lucky", PusherSpot::dice(*lucky_rng_)}});
	return spot;
}

bool Run::readable(const Map& spot) {
	constexpr int MOST = 100000;  // rounds, levels, seconds
	// The record is tried on a run of its own, so a refused one changes nothing in play.
	Run run(1);
	const int64_t state = spot.get("state").whole();
	// Infinity is allowed for the combo's clock, but NaN would make every comparison with it
	// false.
	if (!Fields::restore(run, spot) || state < PLAYING || state > OVER || std::isnan(run.since_combo_)) return false;
	if (!PusherSpot::is_dice(spot.get("dice"))) return false;
	for (int64_t count : {run.bank, run.won, run.lost, run.dropped, run.round_collected, run.carry_})
		if (!PusherSpot::is_count(count)) return false;
	for (int count : {run.rounds_cleared, run.jolt_charges, run.magnet_left_, run.rain_left, run.lucky_count, run.free_count_, run.caught,
	                  run.tipped_, run.returned_, run.streak_})
		if (!PusherSpot::is_count(count)) return false;
	// Written as a negated comparison so that NaN is refused as well.
	for (double seconds : {run.frenzy_left, run.rush_left, run.since_win_, run.still_})  // older builds may have stopped below 0
		if (!(std::abs(seconds) < MOST)) return false;
	if (run.round_index < 1 || run.round_index > MOST || run.combo < 1 || run.combo > COMBO_MAX) return false;

	auto is_card = [](Id id) { return std::ranges::count(Upgrades::ids(), id) > 0; };
	auto is_rule = [](Id id) { return id.empty() || std::ranges::count(HouseRules::ALL, id) > 0; };
	return std::ranges::all_of(run.levels, [&](const auto& card) { return is_card(card.first) && card.second >= 0 && card.second <= MOST; }) &&
	       std::ranges::all_of(run.perk_levels_, [](const auto& perk) { return perk.second >= 0 && perk.second <= AlbumSets::GOLD_FINISH; }) &&
	       std::ranges::all_of(run.offered, is_card) && is_rule(run.house_rule) && is_rule(run.house_rule_only_) &&
	       std::ranges::all_of(run.pending, [](int kind) { return kind >= CoinFacts::GOLD && kind <= CoinFacts::SHARD; }) &&
	       std::ranges::all_of(run.found_prizes, Prizes::known);
}

void Run::restore_spot(const Map& spot) {
	PusherSpot::set_dice(*rng_, spot.get("dice"));
	special_rng_ = spot.get("special_own").flag() ? std::make_shared<Random>() : rng_;
	if (special_rng_ != rng_) PusherSpot::set_dice(*special_rng_, spot.get("special_dice"));
	if (const Map* dice = spot.get("round_dice").as<Map>()) {
		// Must come before the dice are set; otherwise the streams would still be rng_ and
		// overwrite the place restored above.
		own_round_dice();
		day_seed_ = dice->get("day").whole();
		PusherSpot::set_dice(*drop_rng_, dice->get("drop"));
		PusherSpot::set_dice(*loss_rng_, dice->get("loss"));
		PusherSpot::set_dice(*lucky_rng_, dice->get("lucky"));
	}
	// A record without this seed falls back on the main generator's, which has been restored by
	// now.
	house_seed_ = spot.get("house_seed").whole(static_cast<int64_t>(rng_->seed()));
	house_ = HouseRules::Deck(house_seed_, allowed_rules());
	// Comes last and writes the fields directly, so set_perks doesn't run and the stored bank and
	// charges stand.
	Fields::restore(*this, spot);
}

void Run::count_missed(Id prize, int piece) {
	// Listing the piece keeps win_prize from counting it again if it comes down the chute later.
	found_prizes.push_back(prize);
	found_pieces.push_back(piece);
	// A prize already counted must not be promised to the next prize coin too.
	if (next_prize == prize) next_prize = {};
}
