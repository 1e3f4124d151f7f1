#pragma once

#include "engine/tree/tree.h"
#include "src/pusher/looks/coin_covers.h"
#include "src/pusher/rules/machines/machine_layout.h"

// Draws all coins and prize objects of a table: one batch for each coin kind and each shape of object,
// so that hundreds of coins cost a handful of draw calls. After every physics step it copies where the
// bodies are. Slots are dense: the last coin moves into the place of one that goes.
class CoinField : public Spatial, private Simulation {
public:
	static constexpr int THING_KEY = 100;  // batches of prize objects begin here

	struct Batch {
		int key;
		Vec3 scale{1, 1, 1};
		std::vector<Ref<Coin>> coins;  // in the order of their slots
		Ref<Instances> copies;         // hidden while there are none
	};

	explicit CoinField(const MachineLayout& layout)
		: Spatial("CoinField"), prize_cap_(layout.max_prize_size), bed_half_width_(layout.bed_half_width) {}

	// Draws the coin for as long as it is in the tree and visible.
	void add(Coin& coin);
	const Batch& batch_of(const Coin& coin) { return batch(key_of(coin)); }
	static int key_of(const Coin& coin) { return coin.thing >= 0 ? THING_KEY + coin.thing : coin.kind; }

protected:
	void enter() override;
	void leave() override;

private:
	const double prize_cap_;  // no object is larger on this table
	const double bed_half_width_;
	std::vector<std::unique_ptr<Batch>> batches_;
	CoinCovers covers_;
	double time_ = 0;

	void step(double delta) override;
	Batch& batch(int key);
	void show(Coin& coin);
	void hide(Coin& coin);
	void put(Batch& batch, int slot);
};
