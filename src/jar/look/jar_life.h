#pragma once

#include "src/jar/look/beast_sprite.h"
#include "src/jar/rules/jar_table.h"

// The beasts as they are seen, in the table's own pixels. They breathe, blink, glance at what is about to fall, squash
// where they hit and under whoever sits on them, worry near the fill line, and doze off when nothing happens: then
// nothing is drawn at all. It reads the table and never changes it.
class JarLife : public CanvasItem {
public:
	static constexpr double IDLE_HZ = 12;        // steps a second when nothing moves
	static constexpr double BREATH = 0.022;      // share of a beast's size
	static constexpr double BLINK = 0.13;        // seconds
	static constexpr double IMPACT = 240;        // pixels a second that a fall must lose to squash
	static constexpr double SWELL = 0.34;        // seconds in which a new beast grows
	static constexpr double WORRY_BAND = 80;     // pixels below the fill line
	static constexpr double GLANCE_REACH = 2400;
	static constexpr int HEAVY = 3;              // tiers that whoever sits on a beast must be above it to squash it
	static constexpr double DOZE_AFTER = 8;      // seconds
	static constexpr double GLANCE_HOLD = 1.2;   // seconds after the aim moved last

	explicit JarLife(JarTable& table);

	double now() const { return now_; }          // seconds that it has lived
	int64_t steps() const { return steps_; }     // grows when beasts may have moved
	bool dozing() const { return dozing_; }
	BeastSprite* picture_of(const JarToken& token) const;

	// Where the player aims: heads turn that way for a while.
	void look_at(const Vec2& at);
	// A beast was made here: it grows and is happy.
	void made(int tier, const Vec2& at);
	void startle(double seconds);
	// The game is lost; until `reset`.
	void slump();
	void reset();

	// Beasts that have just left near a point, the last ones first, two at most; each is told once.
	struct Gone {
		int tier;
		Vec2 at;
		double r, time;
	};
	std::vector<Gone> take_pair(int tier, const Vec2& near);

protected:
	void frame(double delta) override;

private:
	struct Beast {
		Ref<JarToken> token;
		BeastSprite* picture;
		double phase, next_blink;
		double squash = 0, squash_speed = 0, tilt = 0, fall = 0;
		double swell_from = -10, happy_until = 0, wide_until = 0;
		bool sat_on = false;
	};
	Ref<JarTable> table_;
	std::vector<Beast> beasts_;
	std::vector<Gone> gone_;
	Random rng_{387671};
	double now_ = 0, stepped_ = -10, quiet_from_ = 0, aimed_ = -10;
	std::optional<double> slump_from_;
	int64_t steps_ = 0;
	bool dozing_ = false;
	Vec2 aim_{JarTable::W / 2, JarTable::HANG_Y};

	void dress(JarToken& token);
	void undress(JarToken& token);
	bool aiming() const { return now_ - aimed_ < GLANCE_HOLD; }
	bool busy() const;
	void step(double delta);
	void move(Beast& beast, double delta);
	void spring(Beast& beast, double delta);
	double swell(const Beast& beast) const;
	bool has_rider(const Beast& beast) const;
	Mood mood_of(Beast& beast);
	void sag();
};
