#include "src/dig/world/dig_world.h"

// How water and lava move: down, and sideways under the weight of more of the same or toward a drop.

using Dig = DigData;

void DigWorld::wake(int c, int r) {
	enqueue(c, r);
	enqueue(c, r - 1);
	enqueue(c - 1, r);
	enqueue(c + 1, r);
	enqueue(c, r + 1);
}

// Where the queue is full, a fluid rests until something wakes it again.
void DigWorld::enqueue(int c, int r) {
	if (!inside(c, r) || !is_fluid(kind_at(c, r)) || queued_[index(c, r)] || length_ == QUEUE) return;
	queued_[index(c, r)] = 1;
	queue_[(head_ + length_++) % QUEUE] = static_cast<uint16_t>(index(c, r));
}

void DigWorld::flow(double dt) {
	if (length_ == 0) {
		water_time_ = lava_time_ = 0;
		return;
	}
	auto due = [dt](double& time, double period) {
		time += dt;
		if (time < period) return false;
		time -= period;
		return true;
	};
	const bool water = due(water_time_, Dig::WATER_FLOW), lava = due(lava_time_, Dig::LAVA_CREEP);
	if (!water && !lava) return;
	++pass_;
	for (int left = length_; left > 0; --left) {  // who is woken meanwhile waits for the next pass
		const int i = queue_[head_], c = i % C, r = i / C;
		head_ = (head_ + 1) % QUEUE;
		--length_;
		queued_[i] = 0;
		if (!is_fluid(kind[i])) continue;
		if (kind[i] == Dig::WATER ? water : lava) step_fluid(c, r);
		else enqueue(c, r);
	}
}

void DigWorld::step_fluid(int c, int r) {
	const int k = kind_at(c, r);
	auto is = [this](int c, int r, int kind) { return kind_at(c, r) == kind; };
	auto drop = [&](int c) { return r + 1 < Dig::FLOOR_ROW && is(c, r + 1, Dig::EMPTY); };
	if (k == Dig::LAVA && (is(c, r - 1, Dig::WATER) || is(c - 1, r, Dig::WATER) || is(c + 1, r, Dig::WATER) || is(c, r + 1, Dig::WATER)))
		return set_kind(c, r, Dig::ROCK);
	if (drop(c)) return move_fluid(c, r, c, r + 1);

	const bool pressed = is(c, r - 1, k);
	const int first = (pass_ + c + r) % 2 == 0 ? 1 : -1;
	for (int side : {c + first, c - first})
		if (is(side, r, Dig::EMPTY) && (pressed || drop(side))) return move_fluid(c, r, side, r);
}

void DigWorld::move_fluid(int c, int r, int to_c, int to_r) {
	const int k = kind_at(c, r);
	if (k == Dig::LAVA && in_chamber(to_c, to_r)) return set_kind(c, r, Dig::EMPTY);  // it is gone: nobody could pull the plug under it
	kind[index(c, r)] = Dig::EMPTY;
	kind[index(to_c, to_r)] = static_cast<uint8_t>(k);
	touch(c, r);
	touch(to_c, to_r);
	wake(c, r);
	wake(to_c, to_r);
	flowed.emit(to_c, to_r, k);
}
