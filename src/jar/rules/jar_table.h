#pragma once

#include "engine/base/random.h"
#include "src/jar/rules/jar_token.h"

// The jar and its rules: beasts fall, two alike that touch become one bigger beast, and the game ends when one stays
// above the fill line, or when nothing more fits in. It needs no picture; whoever draws it reads the beasts and
// listens. Everything moves on the fixed tick, so equal seeds and equal drops give equal jars. To pause it, hold it.
//
// Space: pixels from the inner top left corner of the glass, y down; the floor is at `height`.
//
// Most signals come in the middle of a tick: their listeners may drop and rattle, but not reset the table.
class JarTable : public Node {
public:
	static constexpr double W = 920.0;
	static constexpr double LINE_Y = 500.0;
	static constexpr double HANG_Y = 150.0;  // where beasts hang before they drop
	static constexpr int HAND_WEIGHTS[] = {5, 5, 4, 3, 2};  // by tier: how often it comes into the hand
	static constexpr double COOLDOWN = 0.5;
	static constexpr double GRACE = 1.0;       // seconds that a dropped beast has to fall past the line
	static constexpr double OVER_AFTER = 2.0;  // seconds above the line that end the game
	static constexpr double TOUCH = 3.0;       // this near is touching
	static constexpr int MAX_BODIES = 60;
	static constexpr double WALL = 240.0;
	static constexpr double CHAIN_WINDOW = 0.5;
	static constexpr int CHAIN_CAP = 5;
	static constexpr int RATTLES_START = 3;
	static constexpr int RATTLE_EARN_TIER = 6;
	static constexpr int RATTLE_MAX = 5;
	static constexpr double RATTLE_LIFT = 600.0;
	static constexpr double RATTLE_SIDE = 260.0;
	static constexpr double RATTLE_GRACE = 1.5;  // seconds in which nobody counts as over the line
	static constexpr double RATTLE_GAP = 1.0;
	static constexpr double DANGER_BAND = 240.0;  // below the line, where worry begins
	static constexpr double SLUMP = 0.8;          // seconds from the end's being certain to the end
	static constexpr double LAND_JOLT = 120.0;
	static constexpr double LAND_GIVE_UP = 3.0;

	explicit JarTable(std::string name = "JarTable") : Node(std::move(name)) {}
	~JarTable() override;

	double height = 1800.0;  // set before it enters the tree, or by `setup`
	Random rng;              // deals the hand and nothing else; seed it before a reset

	int64_t score = 0, drops = 0, merges = 0;
	int biggest = -1;                     // the highest tier of this game
	int64_t units_in = 0, units_out = 0;  // in honeybees, see JarLadder
	int held = 0, next = 0;               // tiers in the hand
	bool over = false;                    // ending or ended
	bool full = false;                    // because nothing more fitted in
	double cooldown = 0;                  // seconds until the next drop
	double warn = 0;                      // the longest that a beast has been over the line
	double danger = 0;                    // 0 to 0.5: how near the line; to 1: how near the end
	int64_t chain = 0, best_chain = 0;    // merges in a row
	int rattles = 0;
	int64_t rattles_used = 0, ticks = 0;

	// The beasts in the jar, the oldest first.
	const std::vector<std::unique_ptr<JarToken>>& tokens() const { return tokens_; }

	Signal<int, double> dropped;                   // tier, x
	Signal<int, const Vec2&, int64_t> merged;      // the new beast's tier and place, points
	Signal<const Vec2&, int64_t> released;         // two narwhals went home: between them, points
	Signal<int, int, const Vec2&> chain_step;      // the chain's length from 2, multiplier; right after its merge
	Signal<JarToken&, double, bool> landed;        // speed before it hit, whether only glass was hit
	Signal<double> danger_changed;
	Signal<int> rattled, rattles_changed;          // those left
	Signal<> slumping, ended, changed;
	Signal<JarToken&> token_added, token_leaving;  // for its picture; it is still whole when it leaves

	void setup(double height);  // a jar of this depth, and a new game
	void reset();
	bool can_drop() const { return !over && cooldown <= 0; }
	static double clamp_x(double x, int tier);
	// Where a beast that falls straight down at x would first touch something; those that still fall themselves may
	// be left out.
	Vec2 rest_point(int tier, double x, bool with_falling = true) const;
	// False while the hand is empty, and when the jar is full: that ends the game.
	bool drop(double x);
	// Puts a beast in without the hand.
	JarToken& place(int tier, const Vec2& at);
	// At the next tick; false when there is none to be had now.
	bool rattle();
	int64_t units_inside() const;  // always units_in - units_out
	// Cuts the slump short.
	void finish();
	bool is_finished() const { return ended_; }

	// A game in play, as it can be written to a file. What can't be one is refused whole, and nothing has changed.
	Map snapshot() const;
	bool restore(const Value& snapshot);

protected:
	void enter() override;
	void tick(double delta) override;

private:
	Ref<World2D> world_;
	std::unique_ptr<Body2D> walls_;
	std::vector<std::unique_ptr<JarToken>> tokens_;
	int64_t last_merge_ = 0;  // the tick
	bool rattle_asked_ = false, ended_ = false;
	double rattle_wait_ = 0, line_rest_ = 0, slump_ = 0;  // seconds left

	void build_world();
	int draw_hand();
	JarToken& make_token(int tier, const Vec2& at, const Vec2& velocity);
	void leave_jar(JarToken& token);
	void shove();
	void watch_landings();
	bool touches_another(const JarToken& token) const;
	void fuse_touching();
	JarToken* partner_of(size_t i, size_t count) const;
	void fuse(JarToken& a, JarToken& b);
	bool chain_lives() const;
	int64_t count_chain();  // the multiplier
	void watch_line(double delta);
	void tell_danger(double level);
	void begin_end();
	void end();
};
