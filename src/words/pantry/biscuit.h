#pragma once

#include "engine/geometry/drawn.h"

// A biscuit with its letter in solid icing and its worth in the corner, baked darker or golden by that worth. Its origin
// is the middle of its foot, it looks along +z.
class WordsBiscuit : public Spatial {
public:
	static inline const Vec3 SIZE{1, 1.12, 0.22};

	struct Bake {
		Color dough, baked, icing;
		double gloss, glow;
	};
	static const Bake& bake(int value);  // the plain one for a value that has none

	explicit WordsBiscuit(char letter);
	// Without a letter.
	static std::unique_ptr<WordsBiscuit> blank(int value);

	const char letter;
	const int value;

private:
	WordsBiscuit(char letter, int value);
};
