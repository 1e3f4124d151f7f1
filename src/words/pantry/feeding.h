#pragma once

#include "src/words/pantry/shelf.h"

// A beast eats the biscuits of its shelf: one after the other they fly into its mouth, it chews, and at the end it
// swallows. Long words are eaten faster and go down harder.
class Feeding {
public:
	// Takes the biscuits off the shelf.
	explicit Feeding(PantryShelf& shelf);
	~Feeding();
	Feeding(const Feeding&) = delete;
	Feeding& operator=(const Feeding&) = delete;

	int count() const { return static_cast<int>(meal_.size()); }
	int size() const { return clamped(count() - 5, 0, 2); }  // how big a mouthful it is, 0 to 2
	double bite_at(int biscuit) const;
	double swallow_at() const { return bite_at(count() - 1) + 0.5; }
	double length() const { return bite_at(count() - 1) + 0.75 + 0.35 * size(); }
	int value(int biscuit) const { return meal_[biscuit].biscuit->value; }

	void pose(double time);

private:
	struct Bite {
		Ref<WordsBiscuit> biscuit;
		Transform from;
	};
	PantryShelf& shelf_;
	std::vector<Bite> meal_;

	void fly(int biscuit, double share);
	void swallow(double since, WordsBeast::Act& act) const;
};
