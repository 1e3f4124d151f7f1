/*
 * Each move becomes a timed show on its shelf's lane, and the cheer has a lane of its own. A move
 * settles the lane, changes the shelf's list of biscuits at once, and leaves the show to catch up
 * in pictures; the show's last step puts everything at rest. Touches go the other way: they are
 * matched with shelves and beasts on the page and told as signals, and whoever listens decides
 * which move to call.
 */
#include "src/words/pantry/pantry_stage.h"

#include "src/looks/scale_governor.h"
#include "src/words/pantry/feeding.h"
#include "src/words/pantry/pantry_plan.h"
#include "src/words/pantry/pantry_set.h"

using namespace PantryPlan;

static constexpr double LOOKS_DOWN = 10;  // degrees
// Seconds.
static constexpr double FLIGHT = 0.34, SETTLING = 0.16, SWEEP = 0.9, SWEPT_AT = 0.5, REFUSAL = 0.34, HOP = 0.24, HOP_LATER = 0.045;
static constexpr double ONE_HAND = 0.12;  // fingers that come down within so much are one tap
static constexpr double BEFORE_SHELVES = 1.75;  // so far out a biscuit passes the boards on its way up

static FittedCamera::View view_between(double top, double bottom) {
	// The limits leave at least 0.15 of the page's height to the pantry, whatever the display asks
	// for.
	return {.points = {{-5.65, 17.7, 1}, {5.65, 17.7, 1}, {-5.75, -3.3, 3.3}, {5.75, -3.3, 3.3}},
	        .looking = turned(Vec3(radians(-LOOKS_DOWN), 0, 0)), .top = clamped(top, 0, 0.45), .bottom = clamped(bottom, 0, 0.4), .side = 0.015};
}

// The pointers are null until this has run, so no other method that uses them may be called
// earlier.
void WordsStage::enter() {
	make<PantrySet>();
	for (int row = 0; row < ROWS; ++row) shelves_[row] = &make<PantryShelf>(row);
	counter_ = &make<PantryCounter>();
	crumbs_ = &make<WordsCrumbs>();
	camera_ = &make<FittedCamera>(view_between(0.12, 0.06));
	camera_->shake = {.aside = 0.06, .closer = 0, .roll = 0.002, .strongest = 1};
	make<ScaleGovernor>();
}

void WordsStage::fit_camera(double top, double bottom) { camera_->set_view(view_between(top, bottom)); }

// ---- Shows

Show& WordsStage::play(int lane, double length) {
	// The old show must end before the new one is set up, or its last step would overwrite poses
	// the new one starts from. The caller fills in tick, beats and done on the show returned.
	settle(lane);
	return *(lanes_[lane] = std::make_shared<Show>(length));
}

// Ending a show can start another on the same lane, as a hop waiting for a drop does, hence the
// loop. The lane is emptied before finish(), so what that calls finds it free.
void WordsStage::settle(int lane) {
	while (const std::shared_ptr<Show> running = std::exchange(lanes_[lane], nullptr)) running->finish();
}

bool WordsStage::busy() const {
	return std::ranges::any_of(lanes_, [](const auto& lane) { return lane != nullptr; });
}

void WordsStage::finish_now() {
	// The shows go first, because their last beats may still throw crumbs, which are then cleared.
	for (int lane = 0; lane <= CHEER; ++lane) settle(lane);
	crumbs_->clear();
	counter_->rest();
	for (PantryShelf* shelf : shelves_) shelf->beast.pose_now();
}

void WordsStage::frame(double delta) {
	clock_ += delta;
	for (std::shared_ptr<Show>& lane : lanes_) {
		// This copy keeps the show alive while its own callbacks put another into the lane.
		const std::shared_ptr<Show> running = lane;
		if (!running || !running->advance(delta)) continue;
		// A beat may already have started a new show here, which must stay. The lane is freed
		// before end(), so that whatever follows on can play on it.
		if (lane == running) lane = nullptr;
		running->end();
	}
	const WordsBiscuit* next = counter_->in_hand();
	for (PantryShelf* shelf : shelves_) {
		// While a show runs, the beast's gaze belongs to the show; otherwise it follows the next
		// biscuit, unless the beast sleeps.
		if (!busy(shelf->row)) {
			shelf->beast.looks_at.reset();
			if (next && shelf->beast.mood != WordsBeast::ASLEEP) shelf->beast.looks_at = next->global_position() + Vec3(0, 0.8, 0);
		}
		// With the scraper armed each shelf that holds something glows, else only the one under
		// the carried biscuit. The glow swings between 1 and 3.
		const bool marked = scrape_armed_ ? !shelf->biscuits.empty() : carrying_ && carrying_->over == shelf->row;
		shelf->glow(marked ? 2 + std::sin(5 * clock_) : 0);
	}
}

// ---- What stands there

void WordsStage::show_state(const WordsGame& game) {
	// Running shows hold plain pointers to biscuits, so they have to be over before the shelves
	// are filled anew.
	finish_now();
	for (PantryShelf* shelf : shelves_) {
		shelf->stand(game.rows[shelf->row]);
		shelf->show(game.row_status(shelf->row));
		shelf->beast.pose_now();
	}
	counter_->show(game.hand(), game.left(), false);
}

void WordsStage::show_hand(std::string_view letters, int left) { counter_->show(letters, left, true); }

void WordsStage::set_status(int row, const ShelfStatus& status) {
	PantryShelf& shelf = *shelves_[row];
	const auto show = [=, this, &shelf] {
		shelf.show(status);
		if (status.kind == ShelfStatus::WORD) hop(row);
	};
	// A hop settles the lane it plays on. Started right away, it would cut short the drop that
	// made the word.
	if (lanes_[row]) lanes_[row]->afterwards(show);
	else show();
}

void WordsStage::arm_scrape(bool on) {
	scrape_armed_ = on;
	// Scraping and carrying exclude each other: this ends a carry, and pick_up starts none while
	// armed.
	if (on) counter_->put_back();
}

// ---- Moves

// Whatever ran on the shelf is over, and its beast is ready for the next.
PantryShelf& WordsStage::begin(int row) {
	settle(row);
	PantryShelf& shelf = *shelves_[row];
	WordsBeast::Act& act = shelf.beast.act;
	// The cheer plays on another lane, which settling the row does not end. A hop or open jaw it
	// left half way is cleared here, since a drop would never reset it.
	act = {.lean = act.lean, .shake = act.shake};
	return shelf;
}

void WordsStage::puff(int row, const Vec3& at, int value, double size) { crumbs_->puff(at, value, size, shelf_top(row)); }

void WordsStage::drop(int row) {
	PantryShelf& shelf = begin(row);
	// The count is also the next free slot. On a full shelf give() is not called, so the biscuit
	// stays in hand.
	const int place = static_cast<int>(shelf.biscuits.size());
	WordsBiscuit* biscuit = place < SLOTS ? counter_->give() : nullptr;
	if (!biscuit) return nope(row);
	// Its transform is read only after the move, so that `from` and `to` are both in the shelf's
	// space.
	biscuit->move_to(shelf);
	shelf.biscuits.push_back(biscuit);

	const Transform from = biscuit->transform(), to = slot(place);
	Show& show = play(row, FLIGHT + SETTLING);
	show.tick = [=, &shelf](double time) {
		// Fast at first and slow at the end: half of the time covers 0.875 of the way.
		const double way = std::min(time / FLIGHT, 1.0), eased = 1 - std::pow(1 - way, 3);
		Transform at = blend(from, to, eased);
		at.origin.y += static_cast<float>(1.4 * std::sin(PI * way));
		// It comes out before the boards in the first 15 percent, stays there while it rises, and
		// goes in to its slot from 60 percent on. A straight path would cut through the shelves.
		at.origin.z = static_cast<float>(lerp(lerp(from.origin.z, BEFORE_SHELVES, smoothstep(0, 0.15, way)), to.origin.z, smoothstep(0.6, 1, way)));
		// After touching down it is pressed flat by up to 0.16 and has its shape back as the show
		// ends.
		const double flat = time > FLIGHT ? 0.16 * std::sin(PI * (time - FLIGHT) / SETTLING) : 0;
		at.basis = scaled(at.basis, Vec3(1 + flat, 1 - flat, 1));
		biscuit->set_transform(at);
		if (shelf.beast.mood != WordsBeast::ASLEEP) shelf.beast.looks_at = biscuit->global_position();
	};
	show.beat(FLIGHT, [=, this, &shelf] {
		puff(row, shelf.global_transform() * to.origin, biscuit->value, 0.5);
		if (shelf.beast.mood == WordsBeast::ASLEEP) shelf.beast.mood = WordsBeast::WATCHING;
		landed(row, place, biscuit->value);
	});
	// The exact slot, wherever the last tick left it.
	show.done = [=] { biscuit->set_transform(to); };
}

void WordsStage::feed(int row, int pay) {
	PantryShelf& shelf = begin(row);
	// This check must come before the meal is made, whose times count from its last biscuit.
	if (shelf.biscuits.empty()) return nope(row);
	const auto meal = std::make_shared<Feeding>(shelf);
	shelf.beast.mood = WordsBeast::HUNGRY;
	shelf.show_pay(pay);

	const int count = meal->count(), size = meal->size();
	Show& show = play(row, meal->length());
	// The tick holds a share in the meal, which keeps the biscuits alive as long as the show may
	// pose them.
	show.tick = [meal](double time) { meal->pose(time); };
	for (int i = 0; i < count; ++i)
		show.beat(meal->bite_at(i), [=, this, &shelf, value = meal->value(i)] {
			// Bigger words make more crumbs: the sizes are 0.7, 1.05 and 1.4.
			puff(row, shelf.beast.mouth(), value, 0.7 + 0.35 * size);
			if (size > 0) camera_->kick(0.15 * size);
			bitten(row, i, count, value);
		});
	show.beat(meal->swallow_at(), [=, this, &shelf] {
		// The camera leans in only from seven letters on.
		if (size == 2) camera_->lean_in(shelf.position() + BEAST_MIDDLE);
		camera_->kick(0.2 + 0.25 * size);
		swallowed(row, count);
	});
	show.done = [&shelf] {
		shelf.beast.act = {};
		shelf.beast.looks_at.reset();
		shelf.show({});
	};
}

void WordsStage::scrape(int row) {
	PantryShelf& shelf = begin(row);
	std::vector<std::pair<WordsBiscuit*, Transform>> swept;
	// The shelf counts as empty from now on, though its biscuits are still seen falling. Only
	// `swept` knows them until they are freed at the end.
	for (WordsBiscuit* biscuit : std::exchange(shelf.biscuits, {})) swept.emplace_back(biscuit, biscuit->transform());
	const int count = static_cast<int>(swept.size());
	Show& show = play(row, SWEEP);
	// The one at the right is pushed first; they go over the shelf's edge, and fall before the post at its left.
	show.tick = [=, &shelf](double time) {
		for (int i = 0; i < count; ++i) {
			const auto& [biscuit, from] = swept[i];
			// Each starts 0.04 seconds after its right neighbour: of four, the rightmost goes at
			// once and the leftmost at 0.12. Falling begins after 0.3 of the way.
			const double way = clamped((time - 0.04 * (count - 1 - i)) / 0.7, 0, 1), fall = std::max(0.0, way - 0.3);
			const Vec3 swept_by(-7.5 * way * way, -14 * fall * fall, 1.7 * smoothstep(0, 0.35, way));
			biscuit->set_transform({from.basis * turned(Vec3(0, 0, -1), -2.2 * way), from.origin + swept_by});
		}
		shelf.beast.act.lean = -0.5 * std::sin(PI * std::min(time / SWEPT_AT, 1.0));
	};
	show.beat(SWEPT_AT, [=, this] { scraped(row, count); });
	show.done = [=, &shelf] {
		for (const auto& [biscuit, from] : swept) biscuit->free();
		shelf.beast.act.lean = 0;
		shelf.show({});
	};
}

// Letters that have come to be a word, one after the other.
void WordsStage::hop(int row) {
	PantryShelf& shelf = *shelves_[row];
	const int count = static_cast<int>(shelf.biscuits.size());
	// At time 0 no biscuit is lifted, so the same function also lays them back in their slots at
	// the end.
	const auto pose = [=, &shelf](double time) {
		for (int i = 0; i < count; ++i) {
			const double way = clamped((time - HOP_LATER * i) / HOP, 0, 1);
			shelf.biscuits[i]->set_transform(slot(i) * Transform::at({0, 0.32 * std::sin(PI * way), 0}));
		}
	};
	Show& show = play(row, HOP + HOP_LATER * count);
	show.tick = pose;
	show.done = [=] { pose(0); };
}

void WordsStage::nope(int row) {
	PantryShelf& shelf = begin(row);
	const int count = static_cast<int>(shelf.biscuits.size());
	Show& show = play(row, REFUSAL);
	const auto shiver = [&shelf, count](double aside) {
		// The poses start from the slots and not from where the biscuits are, so shivers never add
		// up.
		for (int i = 0; i < count; ++i) shelf.biscuits[i]->set_transform(slot(i) * Transform::at({aside, 0, 0}));
	};
	show.tick = [=, &shelf](double time) {
		const double way = time / REFUSAL;
		// Three swings to and fro, dying away toward the end.
		shiver(0.05 * std::sin(6 * PI * way) * (1 - way));
		WordsBeast::Act& act = shelf.beast.act;
		act.shake = 0.3 * std::sin(TAU * way) * (1 - 0.5 * way);
		act.wince = 1 - smoothstep(0.45, 1, way);
		act.lean = -0.35 * std::sin(PI / 2 * std::min(3 * way, 1.0)) * (1 - way);
	};
	show.done = [=, &shelf] {
		shiver(0);
		shelf.beast.act = {};
	};
}

// ---- The cheer at a tin's end

void WordsStage::cheer(int tier) {
	const double length = 1.2 + 0.5 * tier;
	Show& show = play(CHEER, length);
	// The lanes are asked anew at each call, so a shelf on which a move begins drops out of the
	// cheer and its beast isn't posed twice.
	const auto idle = [this](auto&& each) {
		for (PantryShelf* shelf : shelves_)
			if (!busy(shelf->row)) each(*shelf);
	};
	show.tick = [=, this](double time) { idle([&](PantryShelf& shelf) { cheer_beast(shelf, tier, time, length); }); };
	for (int i = 0; i < 2 * tier; ++i)
		show.beat(0.15 + 0.2 * i, [this, row = i % ROWS] { puff(row, shelves_[row]->beast.mouth() + Vec3(0, 0.8, 0), 5, 1.2); });
	show.done = [=] {
		idle([](PantryShelf& shelf) {
			shelf.beast.act = {};
			shelf.show(shelf.status());
		});
	};
}

// They sag where there is nothing to cheer; else they hop, each a little after the one above.
void WordsStage::cheer_beast(PantryShelf& shelf, int tier, double time, double length) {
	WordsBeast& beast = shelf.beast;
	if (tier <= 0) {
		const double sag = std::sin(PI / 2 * std::min(time / 0.8, 1.0)) * (1 - smoothstep(length - 0.35, length, time));
		beast.act.squash = 0.07 * sag;
		beast.act.wince = 0.45 * sag;
		return;
	}
	if (beast.mood == WordsBeast::ASLEEP) beast.mood = WordsBeast::WATCHING;
	// Only the upper half of the wave counts, so the beast rests between hops. At tier 1 it hops
	// twice a second.
	const double beat = std::max(0.0, std::sin(PI * (time * (3 + tier) - 0.35 * shelf.row)));
	beast.act.hop = beat * (0.04 + 0.07 * tier) * std::max(0.0, 1 - time / length);
	beast.act.jaw = 0.0625 * tier * beat;
}

// ---- Taps

Vec2 WordsStage::row_point(int row) const { return camera_->to_page(Vec3(0, shelf_top(row), 0) + BEAST_MIDDLE); }

// What stands there in the picture, from its upper left to its lower right.
bool WordsStage::covers(const Vec2& at, const Vec3& head, const Vec3& foot) const {
	// The head has to be the upper left corner on the page, or the rectangle gets a negative size.
	const Vec2 corner = camera_->to_page(head);
	return Rect(corner, camera_->to_page(foot) - corner).holds(at);
}

int WordsStage::shelf_at(const Vec2& at) const {
	for (int row = 0; row < ROWS; ++row)
		if (covers(at, {LEFT, shelf_top(row) + ROW_STEP - BOARD, 0.6}, {RIGHT, shelf_top(row) - BOARD, 1.1})) return row;
	return -1;
}

// A tag belongs to the beast above it, though it hangs before the next one's ears.
int WordsStage::beast_at(const Vec2& at) const {
	// Its y is negative, so taking it from the middle gives the upper left corner and adding it
	// the lower right.
	const Vec3 half(TAG_SIZE.x / 2, -TAG_SIZE.y / 2, 0);
	for (const PantryShelf* shelf : shelves_) {
		const Vec3 tag = shelf->position() + TAG;
		if (shelf->status().kind != ShelfStatus::EMPTY && covers(at, tag - half, tag + half)) return shelf->row;
	}
	constexpr double REACH = 0.55 * BEAST_WIDTH;
	for (int row = 0; row < ROWS; ++row)
		if (covers(at, {BEAST_X - REACH, shelf_top(row) + ROW_STEP - BOARD, BEAST_Z}, {BEAST_X + REACH, shelf_top(row) - BOARD, BEAST_Z})) return row;
	return -1;
}

bool WordsStage::tap_at(const Vec2& at) {
	// The beast is asked for first in the choice below, since its area overlaps the shelf's.
	const int beast = beast_at(at), shelf = shelf_at(at);
	if (beast >= 0) beast_tapped(beast);
	else if (shelf >= 0) shelf_tapped(shelf);
	return beast >= 0 || shelf >= 0;
}

bool WordsStage::touch(const Touch& touch) {
	if (touch.phase != Touch::PRESS) return carry(touch);
	// Another finger that follows within 0.12 seconds is used up without effect. The time of the
	// last press starts at -1, so the very first press is never taken for such a follower.
	const bool same_hand = touch.finger != last_press_.finger && clock_ - last_press_.at < ONE_HAND;
	last_press_ = {touch.finger, clock_};
	return same_hand || pick_up(touch) || tap_at(touch.position);
}

// ---- Carrying a biscuit to its shelf, for those who would rather not tap

bool WordsStage::pick_up(const Touch& touch) {
	if (carrying_ || scrape_armed_ || !counter_->in_hand()) return false;
	if (!covers(touch.position, HAND + Vec3(-1.1, 2, 0), HAND + Vec3(1.1, -0.3, 0))) return false;
	carrying_ = Carrying{touch.finger};
	counter_->carry(before_shelves(touch.position));
	return true;
}

// Under the finger is its foot, so that the letter is seen.
Vec3 WordsStage::before_shelves(const Vec2& on_page) const {
	Vec3 from, direction;
	camera_->ray(on_page, from, direction);
	// Where the ray through the finger meets the upright plane at BEFORE_SHELVES.
	return from + direction * ((BEFORE_SHELVES - from.z) / direction.z);
}

bool WordsStage::carry(const Touch& touch) {
	if (!carrying_ || touch.finger != carrying_->finger) return false;
	const bool carries = counter_->carries();  // another finger may have placed it
	// Renewed at each event, the lifting too, so the row read below is where the finger was last.
	carrying_->over = carries ? shelf_at(touch.position) : -1;
	if (touch.phase == Touch::MOVE) {
		if (carries) counter_->carry(before_shelves(touch.position));
		return true;
	}
	// The carry is over before anyone is told, so a listener already finds the stage free for the
	// next.
	const int row = std::exchange(carrying_, std::nullopt)->over;
	// A touch that ends otherwise than by lifting tells nothing.
	if (carries && touch.phase == Touch::LIFT) row >= 0 ? shelf_tapped(row) : put_back();
	// If the biscuit was not placed, it is free to return to its spot on the counter.
	counter_->put_back();
	return true;
}
