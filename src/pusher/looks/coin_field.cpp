/*
 * Draws the table's coins and things in batches, one Instances node for each key, instead of
 * giving every coin a node of its own. Showing and hiding keep a batch's list without gaps, and
 * draw_slot ties a coin to its index there, or is -1 while it isn't drawn. Each step then writes
 * all placements anew and has covers_ work out which coins lie on which.
 */
#include "src/pusher/looks/coin_field.h"

#include "src/looks/coin_look.h"
#include "src/prizes/things/things.h"
#include "src/pusher/looks/trough.h"

namespace {

constexpr const char* KNOWN = "coin_field";  // a mark that saved tables leave out
constexpr int GOLD_ROOM = 256, ROOM = 16, OBJECT_ROOM = 4;

// Only what lies on something throws its shade there.
double rests(const Coin& coin) { return coin.asleep() ? 1 : coin.landed_tick < 0 ? 0 : clamped(1.3 - std::abs(coin.velocity().y), 0, 1); }

}  // namespace

void CoinField::enter() {
	Spatial::enter();
	set_smooth(Smooth::ON);
	for (int kind = Coin::GOLD; kind <= Coin::SHARD; ++kind) batch(kind);
	tree()->add(*this);
}

void CoinField::leave() {
	tree()->remove(*this);
	Spatial::leave();
}

// Batches are held by pointer, so a reference handed out stays good when a new key makes batches_
// grow.
CoinField::Batch& CoinField::batch(int key) {
	for (const auto& batch : batches_)
		if (batch->key == key) return *batch;
	Batch& made = *batches_.emplace_back(std::make_unique<Batch>());
	made.key = key;
	int thing = key - THING_KEY;
	bool is_thing = thing >= 0;
	made.scale = is_thing ? Vec3(Things::scale_on(thing, Things::size_on(thing, prize_cap_))) : Coin::scale_of(static_cast<Coin::Kind>(key));
	Instances& copies = make<Instances>("Coins" + std::to_string(key), is_thing ? Things::mesh(thing) : CoinLook::mesh(),
	                                    is_thing ? Things::material() : CoinLook::material(key));
	copies.set_count(is_thing ? OBJECT_ROOM : key == Coin::GOLD ? GOLD_ROOM : ROOM);
	copies.set_shown(0);
	copies.set_visible(false);
	made.copies = copies;
	return made;
}

void CoinField::add(Coin& coin) {
	// The mark stays on the coin, so one that is added again is shown but not connected twice.
	if (!coin.marks().has(KNOWN)) {
		coin.marks().set(KNOWN, true);
		coin.leaving_tree.connect(*this, [this, &coin] { hide(coin); });
		coin.visibility_changed.connect(*this, [this, &coin] { coin.visible() ? show(coin) : hide(coin); });
	}
	show(coin);
}

void CoinField::show(Coin& coin) {
	if (coin.draw_slot >= 0) return;
	Batch& batch = this->batch(key_of(coin));
	int slot = static_cast<int>(batch.coins.size());
	if (slot == batch.copies->count()) batch.copies->set_count(2 * slot);
	batch.coins.push_back(coin);
	put(batch, slot);
	batch.copies->set_shown(slot + 1);
	batch.copies->set_visible(true);
}

// The last coin fills the gap: of slots 0 to 4, hiding 1 moves 4 there. As draw_slot turns -1 at
// once, a coin hidden first and leaving the tree later is taken out only once.
void CoinField::hide(Coin& coin) {
	if (coin.draw_slot < 0) return;
	Batch& batch = this->batch(key_of(coin));
	int slot = std::exchange(coin.draw_slot, -1);
	Ref<Coin> last = batch.coins.back();
	batch.coins.pop_back();
	if (last != &coin) {
		batch.coins[slot] = last;
		put(batch, slot);
	}
	batch.copies->set_shown(static_cast<int>(batch.coins.size()));
	batch.copies->set_visible(!batch.coins.empty());
}

// Into a slot that another coin may have had: it must not slide over from there.
void CoinField::put(Batch& batch, int slot) {
	Coin& coin = *batch.coins[slot];
	coin.draw_slot = slot;
	batch.copies->set_placement(slot, Trough::seen(coin, bed_half_width_) * Transform(scaled(Basis(1.0f), batch.scale), {0, 0, 0}));
	// Three times -1 means that nothing lies on it; covers_ later replaces these and keeps the
	// wear.
	batch.copies->set_data(slot, Vec4(CoinLook::wear(coin.kind, coin.object_id()), -1, -1, -1));
	batch.copies->reset_smooth(slot);
}

void CoinField::step(double delta) {
	if (!has_ticks()) return;
	if (running()) time_ += delta;  // under a page nothing asks for a new picture
	covers_.clear();
	for (const auto& batch : batches_) {
		if (CoinLook::pulses(batch->key) && !batch->coins.empty()) batch->copies->set("time", time_);
		for (size_t i = 0; i < batch->coins.size(); ++i) {
			const Coin& coin = *batch->coins[i];
			const Transform at = Trough::seen(coin, bed_half_width_);
			int slot = static_cast<int>(i);
			batch->copies->set_placement(slot, {scaled(at.basis, batch->scale), at.origin});
			// The alpha carries how firmly it lies: once landed, a vertical speed of 0.8 gives
			// 0.5, and 0.3 or less gives 1.
			batch->copies->set_color(slot, WHITE.with_alpha(rests(coin)));
			if (batch->key < THING_KEY) covers_.add(at, batch->scale, *batch->copies, slot);
		}
	}
	// Only after all batches are in, since a coin can lie on one of another kind.
	covers_.tell();
}
