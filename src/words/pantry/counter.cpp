/*
 * Shows the tin with its pile and the queue of biscuits in front of it. show() matches the queue
 * to the coming letters and either lays them out at once or starts a slide; frame() then advances
 * the slide and the carrying, and pose() sets each biscuit from both. The first place is the one
 * in hand: carry() gives it a target, and give() lets it go.
 */
#include "src/words/pantry/counter.h"

#include "src/looks/surface.h"
#include "src/words/pantry/contact_shade.h"
#include "src/words/pantry/pantry_plan.h"

using namespace PantryPlan;

static constexpr double SLIDE = 0.28;   // seconds
// Used as 1 - exp(-30 * delta), so the pace does not hang on the frame rate: at 60 frames a second
// about 0.39 of the way is made up in each.
static constexpr double FOLLOWS = 30;   // a second: the share of its way that a carried biscuit catches up

PantryCounter::PantryCounter() : Spatial("Counter"), pile_(make<Spatial>("Pile")), count_(make<Text3D>("Count", "", 64, 0.0085)) {
	build_tin();
	count_.set_style({.font = &Font::display(), .size = 64, .color = {1.0, 0.86, 0.5}, .outline = 10, .outline_color = {0.05, 0.1, 0.25}});
	count_.set_position(TIN + Vec3(0, 0.6, 1.36));
}

void PantryCounter::build_tin() {
	const MaterialRef enamel = Surface::paint(GROUP, {0.1, 0.21, 0.5}, 0.28), gold = Surface::trim(GROUP, {0.86, 0.68, 0.32}, 0.22);
	Kit kit = Kit::cached("words tin", 5);
	const Transform at = Transform::at(TIN);
	kit.lathe({{0, 0}, {1.25, 0}, {1.3, 0.06}, {1.3, 1.25}, {1.35, 1.29}, {1.35, 1.36}, {1.22, 1.36}, {1.2, 0.3}, {0, 0.3}}, 48, enamel, at);
	for (double band : {0.1, 1.04}) kit.lathe({{1.3, band}, {1.335, band + 0.02}, {1.335, band + 0.1}, {1.3, band + 0.12}}, 48, gold, at);
	kit.commit(*this);
	// Replaces the place that under() gave it, height included.
	ContactShade::under(*this).set_transform({scaled(Basis(1), Vec3(3.6)), TIN + Vec3(0, 0.004, 0)});

	// A fixed seed, so the pile looks the same each time.
	Random random(12);
	int i = 0;
	for (int value : {1, 2, 1, 1, 5, 2, 1, 2, 1, 1}) {
		const double aside = random.real(-0.03, 0.03), x = random.real(-0.08, 0.08), y = random.real(-0.08, 0.08), z = random.real(-0.06, 0.06);
		// Two columns of five, from z = -0.5 to 0.5; i / 2 must stay a whole division, as it gives
		// both of a pair one depth.
		pile_.add(WordsBiscuit::blank(value))
			.set_transform({turned(Vec3(radians(-8) + x, y, z)), {i % 2 - 0.5 + aside, 0.3, 0.25 * (i / 2) - 0.5}});
		++i;
	}
}

// ---- The queue

bool PantryCounter::moved_on(std::string_view letters) const {
	const auto holds = [&](int place, size_t letter) { return places_[place].biscuit && places_[place].biscuit->letter == letters[letter]; };
	// What lay second must now come first, and what lay third second, if there is a second letter.
	// Otherwise the queue is laid out anew.
	return !letters.empty() && holds(1, 0) && (letters.size() < 2 || holds(2, 1));
}

void PantryCounter::show(std::string_view letters, int left, bool slide) {
	slide = slide && moved_on(letters);
	if (slide) {
		if (places_[0].biscuit) places_[0].biscuit->free();
		// Each biscuit moves up one place. With a single letter left the third stays where it is,
		// and the loop below frees it.
		places_[0].biscuit = std::exchange(places_[1].biscuit, letters.size() > 1 ? std::exchange(places_[2].biscuit, nullptr) : nullptr);
	}
	for (int i = 0; i < PLACES; ++i) {
		Place& place = places_[i];
		const bool kept = slide && i < 2 && i < std::ssize(letters);
		if (!kept) {
			if (place.biscuit) place.biscuit->free();
			place.biscuit = i < std::ssize(letters) ? &make<WordsBiscuit>(letters[i]) : nullptr;
			// A new one pops out of the tin.
			if (place.biscuit) place.biscuit->set_transform(slide ? Transform(scaled(Basis(1), Vec3(0.6)), TIN + Vec3(0, 1, 0)) : lies(i));
		}
		// Where it is right now, so a slide begun during another one goes on without a jump.
		if (place.biscuit) place.from = place.biscuit->transform();
	}
	slid_ = slide ? 0 : 1;
	carried_to_.reset();
	away_ = Vec3(0);
	count_.set_text(std::to_string(left));
	pile_.set_visible(left > 0);
	// A full tin holds the pile at its own height, half a tin lets it sink by 0.475, and more than
	// full counts as full.
	pile_.set_position(TIN - Vec3(0, 0.95 * (1 - std::min(left / double(WordsGame::TIN), 1.0)), 0));
}

// The place forgets the biscuit, so show() will not free it and pose() no longer moves it. Null if
// the place is empty.
WordsBiscuit* PantryCounter::give() { return std::exchange(places_[0].biscuit, nullptr); }

void PantryCounter::carry(const Vec3& to) { carried_to_ = to; }

void PantryCounter::rest() {
	slid_ = 1;
	pose();
}

// Where a place's biscuit belongs once nothing slides. Only the first bobs and follows the
// carrying; NEXT starts at the second place, hence the 1 taken off.
Transform PantryCounter::lies(int place) const {
	const auto leaning = [](double angle, double size) { return scaled(turned(Vec3(radians(angle), 0, 0)), Vec3(size)); };
	if (place == 0) return {leaning(-18, 1.55), HAND + away_ + Vec3(0, 0.05 * std::sin(2.2 * clock_), 0)};
	return {leaning(-16, 0.85), NEXT[place - 1]};
}

void PantryCounter::pose() {
	// Fast at first, then slowing: half the time brings 0.875 of the way.
	const double eased = 1 - std::pow(1 - slid_, 3);
	for (int i = 0; i < PLACES; ++i) {
		if (!places_[i].biscuit) continue;
		Transform at = lies(i);
		if (slid_ < 1) {
			at = blend(places_[i].from, at, eased);
			// The hop follows the eased way, so it is highest, at 0.5, when half the way is done,
			// and back to nothing at the end.
			at.origin.y += static_cast<float>(0.5 * std::sin(PI * eased));
		}
		places_[i].biscuit->set_transform(at);
	}
}

void PantryCounter::frame(double delta) {
	clock_ += delta;
	slid_ = std::min(1.0, slid_ + delta / SLIDE);
	away_ = lerp(away_, carried_to_ ? *carried_to_ - HAND : Vec3(0), 1 - std::exp(-FOLLOWS * delta));
	pose();
}
