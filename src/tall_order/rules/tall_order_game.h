#pragma once

#include "engine/base/random.h"
#include "src/tall_order/rules/tall_order_piece.h"
#include "src/tall_order/rules/tall_order_state.h"

// The rules of one tower: a row slides from wall to wall, a tap stops it, what lies over the row below stays, and the
// rest falls. It needs no picture; whoever draws it reads the fields (see TallOrderState) and listens. To pause it, hold
// it: `set_held`. After any pause a row that was sliding starts again at the wall.
//
// Space: one unit in all three directions, x from wall to wall and 0 in the middle of the well, y up from the top of
// the plinth, z towards the player. Row 0 is the plinth, rows 1 to 20 are the player's, each centred at `row_y`.
class TallOrderGame : public Node, public TallOrderState {
public:
	static constexpr double BLOCK = 0.6;
	static constexpr int COLUMNS = 7;
	static constexpr double WELL = BLOCK * COLUMNS;
	static constexpr int START_BLOCKS = 3;
	static constexpr double START_W = BLOCK * START_BLOCKS;  // no row grows wider
	static constexpr double ROW_H = 0.45;
	static constexpr double DEPTH = 0.6;
	static constexpr int TOP = 20;
	static constexpr int MINOR = 12;  // where the player may take the minor prize and go
	static constexpr double PERFECT = 0.06;
	static constexpr double MIN_KEEP = 0.03;
	static constexpr int WARM_ROWS = 3;
	static constexpr double WARM_SPEED = 1.8;
	static constexpr double BUILD_LOW = 5.0;
	static constexpr double BUILD_HIGH = 6.8;
	static constexpr double FINAL_LOW = 7.2;
	static constexpr double FINAL_HIGH = 7.6;
	static constexpr double GROW = 0.3;  // at most, by a perfect landing
	static constexpr double READY_TIME = 0.8;
	static constexpr double BEAT_TIME = 1.0;  // between a landing and the next row
	static constexpr int ROW_POINTS = 10;      // for each row below and itself
	static constexpr int PERFECT_POINTS = 25;  // for each perfect in a row
	static constexpr int MINOR_BONUS = 1000;
	static constexpr int TOP_BONUS = 3000;
	static constexpr int MAX_PIECES = 10;
	static constexpr double PIECE_LIFE = 3.2;
	static constexpr double DRAIN_Y = -3.2;
	static constexpr double SEAM = 0.035;       // between neighbouring blocks, as drawn
	static constexpr double SLIVER = 0.16;      // narrower ends of a row join their neighbour
	static constexpr double INPUT_LAG = 0.033;  // a touch means the row as it was seen so long before
	static constexpr double HISTORY = 0.25;
	static constexpr double LAND_SPEED = 0.8;
	static constexpr double LAND_GAP = 0.15;  // between two landings of one piece
	static constexpr double LAND_ANY = 0.04;  // and of any

	explicit TallOrderGame(std::string name = "TallOrderGame") : Node(std::move(name)) {}

	Random rng;                // where rows begin, how pieces spin
	bool spawn_pieces = true;  // off where nobody looks

	bool sliding() const { return state == SLIDING; }
	bool minor_at_risk() const { return past_minor && state != OVER; }
	const Row& below() const { return rows.back(); }
	double reach() const { return (WELL - width) / 2; }  // of the sliding row's middle
	const std::vector<TallOrderPiece*>& pieces() const { return pieces_; }  // the oldest first
	static double row_y(int row) { return (row - 0.5) * ROW_H; }
	static double speed_for(int row);

	void reset();  // not from within a piece's signals
	// Stops the row where it was `lag` seconds ago. These three answer false when it isn't their time.
	bool drop(double lag = 0);
	bool cash_out();
	bool keep_going();

	// A game in play, or nothing. What can't be one is refused whole, and nothing has changed.
	Value snapshot() const;
	bool restore(const Value& snapshot);

	// For who draws the tower: all rows and pieces are gone; a row stands now, the plinth too; a piece breaks off.
	Signal<> cleared;
	Signal<int> placed;
	Signal<TallOrderPiece&> broke_off;

	Signal<int> row_started;
	Signal<int, double> near;                 // row, how far beside the row below; before any other of a landing
	Signal<int, double, double, bool> landed;  // row, width that stays, width that falls, perfect
	Signal<int, double> grew;                 // row, by how much
	Signal<int, double> piece_landed;         // row, change of speed
	Signal<int> piece_drained;
	Signal<int> missed;
	Signal<> minor_reached, cashed_out, topped;
	Signal<End> ended;  // the last of its step
	Signal<> changed;   // something that a display shows

protected:
	void enter() override;
	void frame(double delta) override;
	void tick(double delta) override;
	void running_changed() override;

private:
	StaticBody* tower_ = nullptr;  // null until the well is built
	std::vector<TallOrderPiece*> pieces_;

	struct Slide {
		double x, dir;
	};
	struct Held;  // all that a resume file holds

	void build_well();
	void clear();
	void stand(Row row);
	void start_row();
	void leave_wall();
	void slide(double delta);
	Slide travel(Slide from, double distance) const;
	Slide seen(double lag) const;
	void miss(int row);
	double grow(Row& row) const;
	void count_points(bool perfect);
	void go_on();
	void rest();
	void end(End how, const Signal<>& word);
	TallOrderPiece* break_off(const Row& part, int row, const Vec3& velocity);
	void listen_to(TallOrderPiece& piece);
};
