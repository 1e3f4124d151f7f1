/*
 * Writes a game in play to a value and builds the game from it again. Held carries the state, the
 * pieces and the random numbers; restore() reads into it and checks it before touching the game,
 * so a refusal changes nothing. What is accepted goes through stand() and break_off(), so that
 * shapes and signals come about as in play, and the held numbers are then laid over the result.
 */
#include "src/tall_order/rules/tall_order_game.h"

#include "engine/base/fields.h"

// How a game in play is written, and what is believed of a file that says it is one.

namespace {

constexpr double FAR = 100, FAST = 1000;  // more than any piece gets to
constexpr double HAIR = 0.001;

struct HeldPiece {
	Transform t;
	Vec3 lv{0, 0, 0}, av{0, 0, 0}, was{0, 0, 0};
	double w = 0, age = 0, bang = -1;
	TallOrderState::Segments segs;
	int row = 0;

	template <class V>
	void fields(V& visit) {
		visit("t", t);
		visit("lv", lv);
		visit("av", av);
		visit("w", w);
		visit("segs", segs);
		visit("row", row, 0, TallOrderGame::TOP);
		visit("age", age);
		visit("was", was);
		visit("bang", bang);
	}
	bool sound() const {
		return w > 0 && w <= TallOrderGame::WELL && std::abs(glm::determinant(t.basis) - 1) < HAIR && glm::length(t.origin) < FAR &&
		       glm::length(lv) < FAST && glm::length(av) < FAST;
	}
};

// The hair lets a row touch the wall: 1.2 + 1.8 / 2 is 2.1, exactly half of WELL.
bool in_the_well(double x, double w) { return w > 0 && std::abs(x) + w / 2 < TallOrderGame::WELL / 2 + HAIR; }
bool is_row(const TallOrderState::Row& row) { return in_the_well(row.x, row.w) && !row.segments.empty(); }

}  // namespace

struct TallOrderGame::Held : TallOrderState {
	std::vector<HeldPiece> pieces;
	int64_t rng_seed = 0, rng_state = 0;

	template <class V>
	void fields(V& visit) {
		TallOrderState::fields(visit);
		visit("pieces", pieces);
		visit("rng_seed", rng_seed);
		visit("rng_state", rng_state);
	}
	bool in_play() const { return height > 0 && height < TOP && (state == SLIDING || state == BEAT || state == CHOICE); }
	// rows counts the plinth too, so it is one longer than height. speed must be above 0 even
	// between rows, since the last row's speed stays.
	bool sound() const {
		return in_play() && reason == NONE && rows.size() == size_t(height) + 1 && !segments.empty() && std::abs(dir) == 1 &&
		       in_the_well(x, width) && speed > 0 && speed <= FINAL_HIGH && wait <= BEAT_TIME && hist_t.size() == hist_x.size() &&
		       hist_t.size() == hist_dir.size() && std::ranges::all_of(rows, is_row) && std::ranges::all_of(pieces, &HeldPiece::sound);
	}
};

Value TallOrderGame::snapshot() const {
	Held held{*this};
	if (!tower_ || !held.in_play()) return {};
	// The values stand in the order of HeldPiece's members, which isn't the order of its fields().
	for (const TallOrderPiece* piece : pieces_)
		held.pieces.push_back({piece->transform(), piece->velocity(), piece->spin(), piece->was_, piece->w, piece->age, piece->bang_, piece->segments, piece->row});
	held.rng_seed = static_cast<int64_t>(rng.seed());
	held.rng_state = static_cast<int64_t>(rng.state());
	return Fields::save(held);
}

bool TallOrderGame::restore(const Value& snapshot) {
	Held held;
	// Written again it must be the same: so nothing is missing, and every number is of its own kind.
	if (!tower_ || !Fields::restore(held, snapshot.map()) || Value(Fields::save(held)) != snapshot || !held.sound()) return false;
	reset();
	// reset() has put up a plinth; without this the held rows would be numbered from 1.
	clear();
	for (Row& row : std::exchange(held.rows, {})) stand(std::move(row));
	// The assignment below replaces rows as well, so they go back into held first.
	held.rows = std::move(rows);
	static_cast<TallOrderState&>(*this) = held;
	for (const HeldPiece& was : held.pieces) {
		TallOrderPiece* piece = break_off({0, was.w, was.segs}, was.row, {0, 0, 0});
		if (!piece) break;
		piece->set_transform(was.t);
		piece->set_velocity(was.lv);
		piece->set_spin(was.av);
		piece->age = was.age;
		piece->was_ = was.was;
		piece->bang_ = was.bang;
	}
	// After the pieces, since break_off() draws their spins from rng.
	rng.set_seed(static_cast<uint64_t>(held.rng_seed));
	rng.set_state(static_cast<uint64_t>(held.rng_state));
	changed();
	return true;
}
