#include "src/words/pantry/pantry_stage.h"

namespace {

// Across the shelves, up, and toward the player.
constexpr double ROW_STEP = 3.5, BOARD = 0.2;
constexpr double SHELF_LEFT = -5.35, SHELF_RIGHT = 5.35;
constexpr double BEAST_X = 4, BEAST_Z = -0.05, BEAST_WIDTH = 2.6;
constexpr double LOOKS_DOWN = 10;  // degrees
double shelf_top(int row) { return ROW_STEP * (WordsStage::ROWS - 1 - row); }

// Seconds.
constexpr double FLIGHT = 0.34, SETTLING = 0.16;
constexpr double BITE_EVERY = 0.36, BITE_FLIGHT = 0.3, GREEDY = 0.92;  // long words are eaten faster
constexpr double SWALLOW_AFTER = 0.5, SWEEP = 0.9, SWEPT_AT = 0.5, REFUSAL = 0.34;

FittedCamera::View view_between(double top, double bottom) {
	return {.points = {{-5.65, 17.7, 1}, {5.65, 17.7, 1}, {-5.75, -3.3, 3.3}, {5.75, -3.3, 3.3}},
	        .looking = turned(Vec3(radians(-LOOKS_DOWN), 0, 0)), .top = clamped(top, 0, 0.45), .bottom = clamped(bottom, 0, 0.4), .side = 0.015};
}

}  // namespace

void WordsStage::enter() { camera_ = &make<FittedCamera>(view_between(0.12, 0.06)); }
void WordsStage::fit_camera(double top, double bottom) { camera_->set_view(view_between(top, bottom)); }

// ---- Shows

Show& WordsStage::play(int lane, double length) {
	settle(lane);
	return *(lanes_[lane] = std::make_shared<Show>(length));
}

void WordsStage::settle(int lane) {
	while (const std::shared_ptr<Show> running = std::exchange(lanes_[lane], nullptr)) running->finish();
}

bool WordsStage::busy() const {
	return std::ranges::any_of(lanes_, [](const auto& lane) { return lane != nullptr; });
}

void WordsStage::finish_now() {
	for (int lane = 0; lane <= CHEER; ++lane) settle(lane);
}

void WordsStage::frame(double delta) {
	for (std::shared_ptr<Show>& lane : lanes_) {
		const std::shared_ptr<Show> running = lane;
		if (!running || !running->advance(delta)) continue;
		if (lane == running) lane = nullptr;
		running->end();
	}
}

// ---- What stands there

void WordsStage::show_state(const WordsGame& game) {
	finish_now();
	letters_ = game.rows;
	for (int row = 0; row < ROWS; ++row) set_status(row, game.row_status(row));
	show_hand(game.hand(), game.left());
}

void WordsStage::show_hand(std::string_view letters, int) { hand_ = letters; }
void WordsStage::set_status(int, const ShelfStatus&) {}
void WordsStage::arm_scrape(bool) {}

// ---- Moves

void WordsStage::drop(int row) {
	settle(row);
	if (letters_[row].size() >= SLOTS || hand_.empty()) return nope(row);
	const int slot = static_cast<int>(letters_[row].size()), value = WordsGame::value(hand_.front());
	letters_[row] += hand_.front();
	hand_.erase(0, 1);
	play(row, FLIGHT + SETTLING).beat(FLIGHT, [this, row, slot, value] { landed(row, slot, value); });
}

void WordsStage::feed(int row, int) {
	settle(row);
	const std::string word = std::exchange(letters_[row], "");
	if (word.empty()) return nope(row);
	const int count = static_cast<int>(word.size()), big = clamped(count - 5, 0, 2);
	const double every = BITE_EVERY * (big > 0 ? GREEDY : 1), last = every * (count - 1) + BITE_FLIGHT;
	Show& show = play(row, last + 0.75 + 0.35 * big);
	for (int i = 0; i < count; ++i)
		show.beat(every * i + BITE_FLIGHT, [this, row, i, count, value = WordsGame::value(word[i])] { bitten(row, i, count, value); });
	show.beat(last + SWALLOW_AFTER, [this, row, count] { swallowed(row, count); });
}

void WordsStage::scrape(int row) {
	settle(row);
	const int count = static_cast<int>(std::exchange(letters_[row], "").size());
	play(row, SWEEP).beat(SWEPT_AT, [this, row, count] { scraped(row, count); });
}

void WordsStage::nope(int row) { play(row, REFUSAL); }
void WordsStage::cheer(int tier) { play(CHEER, 1.2 + 0.5 * tier); }

// ---- Taps

Vec2 WordsStage::row_point(int row) const { return camera_->to_page({BEAST_X, shelf_top(row) + 1.35, BEAST_Z}); }

// A beast's own box lies before its shelf, and a higher shelf before the one below it.
bool WordsStage::tap_at(const Vec2& at) {
	const auto holds = [&](int row, const Vec2& left, const Vec2& right) {
		const Vec2 head = camera_->to_page({left.x, shelf_top(row) + ROW_STEP - BOARD, left.y});
		const Vec2 foot = camera_->to_page({right.x, shelf_top(row) - BOARD, right.y});
		return Rect(head, foot - head).holds(at);
	};
	constexpr double REACH = 0.55 * BEAST_WIDTH;
	for (int row = 0; row < ROWS; ++row)
		if (holds(row, {BEAST_X - REACH, BEAST_Z}, {BEAST_X + REACH, BEAST_Z})) return beast_tapped(row), true;
	for (int row = 0; row < ROWS; ++row)
		if (holds(row, {SHELF_LEFT, 0.6}, {SHELF_RIGHT, 1.1})) return shelf_tapped(row), true;
	return false;
}

bool WordsStage::touch(const Touch& touch) { return touch.phase == Touch::PRESS && tap_at(touch.position); }
