/*
 * The meal is posed from the time alone, so each call sets jaw, body and biscuits afresh. Bite
 * times come from one formula, which both the poses here and whoever plays the meal go by. The
 * biscuits belong to the meal from its start and are freed with it.
 */
#include "src/words/pantry/feeding.h"

// Seconds.
static constexpr double EVERY = 0.36, GREEDY = 0.92, FLIGHT = 0.3, OPENS = 0.12, SHUTS = 0.06, CHEWS = 0.24;
static constexpr double GULP_AT = 0.12, GULP = 0.4, SETTLES = 0.2;

Feeding::Feeding(PantryShelf& shelf) : shelf_(shelf) {
	// The shelf's list is emptied in the same step, so it keeps no pointers to biscuits that the
	// destructor frees.
	for (WordsBiscuit* biscuit : std::exchange(shelf.biscuits, {})) meal_.push_back({*biscuit, biscuit->transform()});
}

Feeding::~Feeding() {
	for (const Bite& bite : meal_)
		if (bite.biscuit) bite.biscuit->free();
}

// The moment a biscuit reaches the mouth. Of five, the second arrives at 0.66 seconds; of seven
// the step shrinks to 0.3312, so it arrives at about 0.63.
double Feeding::bite_at(int biscuit) const { return EVERY * (size() > 0 ? GREEDY : 1) * biscuit + FLIGHT; }

void Feeding::pose(double time) {
	WordsBeast::Act& act = shelf_.beast.act;
	act.jaw = act.squash = act.hop = act.wince = 0;
	for (int i = 0; i < count(); ++i) {
		const double flying = time - bite_at(i) + FLIGHT, chewing = flying - FLIGHT;
		// Biscuits leave in order, so none after this one has started either.
		if (flying < 0) break;
		act.jaw = std::max(act.jaw, std::min(flying / OPENS, 1.0) * (1 - clamped(chewing / SHUTS, 0, 1)));
		if (chewing > 0 && chewing < CHEWS) act.squash = std::max(act.squash, 0.1 * std::sin(PI * chewing / CHEWS));
		meal_[i].biscuit->set_visible(chewing < 0);
		if (chewing < 0) fly(i, flying / FLIGHT);
	}
	// This comes last, since the swallow overwrites the squash of chewing. It needs at least one
	// biscuit.
	swallow(time - bite_at(count() - 1) - GULP_AT, act);
}

// In an arc, the later ones higher, turning over and growing smaller on their way.
void Feeding::fly(int biscuit, double share) {
	const Transform& from = meal_[biscuit].from;
	// Biscuits are posed in the shelf's own space, so the mouth is brought there; it is asked for
	// anew as the beast moves.
	const Vec3 mouth = shelf_.global_transform().inverse() * shelf_.beast.mouth();
	const Vec3 over = (from.origin + mouth) * 0.5 + Vec3(0, 1.2 + 0.2 * biscuit, 0.6);
	const double way = share * share * (3 - 2 * share);
	// Blending twice gives a quadratic curve that leaves the slot toward `over` and ends in the
	// mouth.
	const Vec3 at = lerp(lerp(from.origin, over, way), lerp(over, mouth, way), way);
	const Basis turn = from.basis * turned(Vec3(1, 0, 0), -0.9 * share) * turned(Vec3(0, 1, 0), 0.6 * share);
	meal_[biscuit].biscuit->set_transform({scaled(turn, Vec3(1 - 0.7 * way * way)), at});
	shelf_.beast.looks_at = shelf_.global_transform() * at;
}

void Feeding::swallow(double since, WordsBeast::Act& act) const {
	if (since <= 0) return;
	const double gulp = std::sin(PI * std::min(since / GULP, 1.0));
	act.squash = since < GULP ? -(0.14 + 0.06 * size()) * gulp : 0.08 * std::max(0.0, 1 - (since - GULP) / SETTLES);
	act.hop = (0.06 + 0.12 * size()) * gulp;
	act.wince = std::min(since / 0.1, 1.0);  // bliss
}
