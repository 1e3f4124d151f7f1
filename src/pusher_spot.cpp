/*
 * Turns a generator into two signed integers and back; the casts keep all 64 bits, so large values
 * return unchanged.
 */
#include "src/pusher_spot.h"

Value PusherSpot::dice(const Random& rng) {
	return List{static_cast<int64_t>(rng.seed()), static_cast<int64_t>(rng.state())};
}

void PusherSpot::set_dice(Random& rng, const Value& stored) {
	const List& pair = stored.list();
	if (pair.size() != 2 || !pair[0].is(Value::INT) || !pair[1].is(Value::INT)) return;
	rng.set_seed(static_cast<uint64_t>(pair[0].whole()));
	rng.set_state(static_cast<uint64_t>(pair[1].whole()));
}
