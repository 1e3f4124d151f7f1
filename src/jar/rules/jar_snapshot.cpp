/*
 * Writes a table as a record and rebuilds it from one. Restoring first checks the whole record
 * against bounds for the game and for each beast, and refuses it before anything on the table has
 * changed. Then the table is set up, the beasts are made and moved to fit the depth, the figures
 * and the random generator are filled in, and the listeners are told last, when all of it is in
 * place.
 */
#include "src/jar/rules/jar_ladder.h"
#include "src/jar/rules/jar_table.h"

#include <charconv>
#include <span>

// How a game in play is written, and what is believed of a file that says it is one.

static constexpr double MANY = 1e12, LONG = 1e7, FAST = 20000;
static constexpr double DEEPEST = 2000;  // more than any page has room for
// Y grows downwards, so negative places are above the top of the jar.
static constexpr double HIGHEST = -4000;  // beasts that are dropped into a heap shoot up, but not over the walls
static constexpr int64_t LONG_SINCE = 100000;  // ticks

struct Bounds {
	const char* key;
	double low, high;
	bool whole = false;

	bool hold(const Value& record) const {
		const Value& value = record[key];
		const double number = value.real();
		// A NaN fails both comparisons and is refused like any number out of range.
		return value.is_number() && number >= low && number <= high && (!whole || number == std::floor(number));
	}
};

static bool all_hold(std::span<const Bounds> bounds, const Value& record) {
	return std::ranges::all_of(bounds, [&](const Bounds& one) { return one.hold(record); });
}

// JSON has no room for 64 bits.
static std::optional<uint64_t> bits_of(const Value& value) {
	const std::string text = value.text();
	uint64_t bits = 0;
	const auto read = std::from_chars(text.data(), text.data() + text.size(), bits);
	// The text has to be a number to its very end: an empty one, "12x", a minus sign or more than
	// 64 bits give nothing.
	return read.ec == std::errc() && read.ptr == text.data() + text.size() ? std::optional(bits) : std::nullopt;
}

Map JarTable::snapshot() const {
	List tokens;
	for (const auto& token : tokens_) {
		const Vec2 at = token->position(), velocity = token->velocity();
		// The remainder folds the angle into half a turn either way, so a beast that rolled for
		// long still passes the bounds on reading. Of a fall only the fact is written, not its
		// speed.
		tokens.push_back(Map{{"tier", token->tier}, {"x", at.x}, {"y", at.y}, {"r", std::remainder(token->angle(), TAU)}, {"vx", velocity.x}, {"vy", velocity.y},
		                     {"w", token->spin()}, {"age", token->age}, {"over", token->over}, {"fall", token->falling.has_value()}});
	}
	// The last merge is written as ticks gone by, capped at 100000, which is well inside what
	// is_game accepts. Seed and state are texts so that no digit is lost.
	return {
		{"tokens", tokens}, {"score", score}, {"biggest", biggest}, {"drops", drops}, {"merges", merges},
		{"units_in", units_in}, {"units_out", units_out}, {"held", held}, {"next", next}, {"chain", chain}, {"best_chain", best_chain},
		{"rattles", rattles}, {"rattles_used", rattles_used}, {"ticks", ticks}, {"full", full},
		{"cooldown", cooldown}, {"rattle_wait", rattle_wait_}, {"line_rest", line_rest_},
		{"since_merge", std::min(ticks - last_merge_, LONG_SINCE)}, {"height", height},
		{"seed", std::to_string(rng.seed())}, {"state", std::to_string(rng.state())},
	};
}

static bool is_token(const Value& record, double height) {
	// Built anew on each call because the lowest allowed place depends on the depth the game was
	// saved with.
	const Bounds TOKEN[] = {{"tier", 0, JarLadder::TOP, true}, {"x", 0, JarTable::W}, {"y", HIGHEST, height}, {"vx", -FAST, FAST}, {"vy", -FAST, FAST},
	                        {"r", -1000, 1000}, {"w", -FAST, FAST}, {"age", 0, LONG}, {"over", 0, LONG}};
	return all_hold(TOKEN, record);
}

static bool is_game(const Value& record, double height) {
	static const Bounds GAME[] = {
		{"score", 0, MANY}, {"drops", 0, MANY}, {"merges", 0, MANY}, {"units_in", 0, MANY}, {"units_out", 0, MANY}, {"best_chain", 0, MANY},
		{"rattles_used", 0, MANY}, {"ticks", 0, MANY}, {"chain", 0, MANY}, {"held", 0, 4}, {"next", 0, 4}, {"rattles", 0, JarTable::RATTLE_MAX},
		{"cooldown", 0, 10}, {"rattle_wait", 0, 10}, {"line_rest", 0, 10}, {"since_merge", -1e6, 1e6}};
	// These two may be absent: restore then takes -1 for the biggest beast and the table's own
	// height. If they are there, they have to hold.
	const auto may_lack = [&](const Bounds& one) { return record[one.key].is_nothing() || one.hold(record); };
	const List& tokens = record["tokens"].list();
	// The number of beasts is limited before each is looked at, and a record marked as over is not
	// taken up again.
	return record["tokens"].is(Value::LIST) && tokens.size() <= JarTable::MAX_BODIES && !record["over"].flag() && all_hold(GAME, record) &&
	       may_lack({"biggest", -1, JarLadder::TOP, true}) && may_lack({"height", JarTable::LINE_Y, DEEPEST}) &&
	       bits_of(record["seed"]) && bits_of(record["state"]) &&
	       std::ranges::all_of(tokens, [&](const Value& token) { return is_token(token, height); });
}

bool JarTable::restore(const Value& record) {
	// Without a saved height the current one stands in, and the beasts aren't moved.
	const double old_height = record["height"].real(height);
	if (!is_game(record, old_height)) return false;
	// A jar is as deep as its page allows, and that may have changed since. In a deeper one the heap stays on the floor; in
	// one less deep it would stand over the line, so it brings its own.
	setup(std::max(height, old_height));
	for (const Value& one : record["tokens"].list()) {
		// Places are measured from the top, so a deeper jar moves them down by the difference:
		// saved at 1300 and restored at 1500, a beast at 1200 goes to 1400 and is still 100 above
		// the floor. In a jar that brought its own depth the difference is 0.
		const Vec2 at(one["x"].real(), one["y"].real() + (height - old_height)), velocity(one["vx"].real(), one["vy"].real());
		JarToken& token = make_token(static_cast<int>(one["tier"].whole()), at, velocity);
		token.set_place(at, one["r"].real());
		token.set_spin(one["w"].real());
		token.age = one["age"].real();
		token.over = one["over"].real();
		// The record holds only a flag, so the restored velocity serves as the speed of the fall.
		if (one["fall"].flag()) token.falling = velocity;
	}
	// Only the first entry names the pair type, and the others follow it; a figure of another
	// number type therefore needs a loop of its own.
	for (auto [key, number] : {std::pair("score", &score), {"drops", &drops}, {"merges", &merges}, {"units_in", &units_in}, {"units_out", &units_out},
	                           {"chain", &chain}, {"best_chain", &best_chain}, {"rattles_used", &rattles_used}, {"ticks", &ticks}})
		*number = record[key].whole();
	for (auto [key, number] : {std::pair("held", &held), {"next", &next}, {"rattles", &rattles}}) *number = static_cast<int>(record[key].whole());
	for (auto [key, number] : {std::pair("cooldown", &cooldown), {"rattle_wait", &rattle_wait_}, {"line_rest", &line_rest_}})
		*number = record[key].real();
	biggest = static_cast<int>(record["biggest"].whole(-1));
	full = record["full"].flag();
	// This needs `ticks` from the loop above: at tick 5000 with 40 since the merge, it becomes
	// 4960.
	last_merge_ = ticks - record["since_merge"].whole();
	rng.set_seed(*bits_of(record["seed"]));
	// The state goes in after the seed, so that the beasts to come continue the saved game and
	// don't start over from the seed.
	rng.set_state(*bits_of(record["state"]));
	tell_danger(0);
	rattles_changed(rattles);
	changed();
	return true;
}
