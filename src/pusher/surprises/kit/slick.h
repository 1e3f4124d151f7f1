#pragma once

#include "src/pusher/rules/table.h"

// Coins that lie in something wet are slippery for as long as they do. Those that hold on where they landed keep
// their grip.
class Slick {
public:
	explicit Slick(double friction) : wet_(physics_material(friction, BOUNCE)) {}

	// `lies_in` tells whether a place is wet now.
	template <class Wet>
	void spread(const Table& table, Wet lies_in) {
		for (const Ref<Coin>& coin : table.coins) set(coin, coin->fate == Coin::ON_TABLE && lies_in(coin->position()));
		std::erase_if(dry_, [](const auto& entry) { return !entry.first; });
	}
	void dry() {
		for (const auto& [coin, material] : dry_) give_back(coin, material);
		dry_.clear();
	}

private:
	static constexpr double BOUNCE = 0.1;
	PhysicsMaterialRef wet_;
	std::vector<std::pair<Ref<Coin>, PhysicsMaterialRef>> dry_;  // what each was made of before

	void set(const Ref<Coin>& coin, bool wet) {
		const auto known = std::ranges::find(dry_, coin, &std::pair<Ref<Coin>, PhysicsMaterialRef>::first);
		if (!wet) {
			if (known == dry_.end()) return;
			give_back(coin, known->second);
			dry_.erase(known);
		} else if (coin->material() != wet_ && coin->material() != Coin::magnet_physics()) {
			if (known == dry_.end()) dry_.emplace_back(coin, coin->material());
			coin->set_material(wet_);
			coin->wake();  // what held it may not be enough now
		}
	}
	// Unless somebody else has changed it meanwhile.
	void give_back(const Ref<Coin>& coin, const PhysicsMaterialRef& material) {
		if (!coin || coin->material() != wet_) return;
		coin->set_material(material);
		coin->wake();
	}
};
