/*
 * Plays the tower as a small state machine: frame() counts READY and BEAT down to start_row(),
 * which sets a row sliding, and drop() cuts it and leads to BEAT, CHOICE or OVER. CHOICE waits for
 * cash_out() or keep_going(). The fields x, width and segments describe the sliding row and, once
 * stand() has run, the top of the tower, so whatever is cut must be taken from them before that.
 * Broken-off pieces are handled apart in tick(), which ages, drains and listens to them by its own
 * clock, physics_t.
 */
#include "src/tall_order/rules/tall_order_game.h"

static constexpr double HAIR = 0.0005;  // nobody sees, and nothing falls, that is narrower

// ---- Blocks of a row

static TallOrderGame::Segments blocks(int count, double w) {
	TallOrderGame::Segments all;
	for (int i = 0; i < count; ++i) all.emplace_back(-w / 2 + i * w / count, -w / 2 + (i + 1) * w / count);
	return all;
}

// At least one block, however narrow the row: 1.6 / 0.6 is 2.67, so three blocks of 0.533.
static TallOrderGame::Segments even_blocks(double w) {
	return blocks(std::max(1, static_cast<int>(rounded(w / TallOrderGame::BLOCK))), w);
}

// What lies between the two ends of a row that stands at `at`; slivers at its ends join their neighbours.
static TallOrderGame::Row part_of(const TallOrderGame::Segments& segments, double at, double from, double to) {
	// The blocks come in counted from `at` and leave counted from the part's own middle.
	TallOrderGame::Row part{.x = (from + to) / 2, .w = to - from};
	for (const Vec2& block : segments) {
		const double left = std::max(at + block.x, from), right = std::min(at + block.y, to);
		if (right - left > HAIR) part.segments.emplace_back(left - part.x, right - part.x);
	}
	TallOrderGame::Segments& kept = part.segments;
	const auto sliver = [](const Vec2& block) { return block.y - block.x < TallOrderGame::SLIVER; };
	if (kept.size() > 1 && sliver(kept.front())) {
		kept[1].x = kept[0].x;
		kept.erase(kept.begin());
	}
	if (kept.size() > 1 && sliver(kept.back())) {
		kept[kept.size() - 2].y = kept.back().y;
		kept.pop_back();
	}
	return part;
}

// ---- The well

void TallOrderGame::enter() {
	if (tower_) return;
	build_well();
	reset();
}

void TallOrderGame::build_well() {
	constexpr double WALL = 1.0, HEIGHT = TOP * ROW_H + 6, GAP = 0.12;  // GAP: between rows and panes
	// The well runs from y = -2 to 13. The side walls, centred at 2.6, have their faces at 2.1,
	// half of WELL; the panes, centred at 0.92, have theirs at 0.42, which is GAP beyond a row's
	// face at 0.3.
	constexpr double MIDDLE = HEIGHT / 2 - 2, SIDE = (WELL + WALL) / 2, PANE = (DEPTH + WALL) / 2 + GAP;
	StaticBody& walls = make<StaticBody>("Walls");
	walls.set_material(physics_material(0.25, 0.15));
	const ShapeRef side = Shape::box({WALL, HEIGHT, 3}), pane = Shape::box({WELL + 2 * WALL, HEIGHT, WALL});
	for (int to : {-1, 1}) {
		walls.add_shape(side, Transform::at({to * SIDE, MIDDLE, 0}));
		walls.add_shape(pane, Transform::at({0, MIDDLE, to * PANE}));
	}
	tower_ = &make<StaticBody>("Tower");
	tower_->set_material(physics_material(0.6, 0.1));
}

void TallOrderGame::clear() {
	for (TallOrderPiece* piece : pieces_) piece->free_now();
	pieces_.clear();
	if (tower_) tower_->remove_shapes();
	rows.clear();
	cleared();
}

void TallOrderGame::reset() {
	clear();
	state = READY;
	reason = NONE;
	height = perfects = streak = best_streak = 0;
	score = row_points = 0;
	past_minor = begun = false;
	elapsed = 0;
	wait = READY_TIME;
	stand({0, START_W, blocks(START_BLOCKS, START_W)});
	changed();
}

void TallOrderGame::stand(Row row) {
	const int number = static_cast<int>(rows.size());
	if (tower_) tower_->add_shape(Shape::box({row.w, ROW_H, DEPTH}), Transform::at({row.x, row_y(number), 0}), "Row" + std::to_string(number));
	x = row.x;
	width = row.w;
	segments = row.segments;
	rows.push_back(std::move(row));
	placed(number);
}

// ---- The sliding row

double TallOrderGame::speed_for(int row) {
	row = std::clamp(row, 1, TOP);
	const auto between = [row](double low, double high, int first, int last) { return lerp(low, high, double(row - first) / (last - first)); };
	// Measured towards row 4, where the next stretch begins at 5.0: rows 1 to 3 get 1.8, 2.87 and
	// 3.93.
	if (row <= WARM_ROWS) return between(WARM_SPEED, BUILD_LOW, 1, WARM_ROWS + 1);
	if (row <= MINOR) return between(BUILD_LOW, BUILD_HIGH, WARM_ROWS + 1, MINOR);
	return between(FINAL_LOW, FINAL_HIGH, MINOR + 1, TOP);
}

void TallOrderGame::frame(double delta) {
	if (begun && state != OVER) elapsed += delta;
	if (state == READY || state == BEAT) {
		wait -= delta;
		if (wait <= 0) start_row();
	} else if (state == SLIDING) {
		slide(delta);
	}
}

void TallOrderGame::start_row() {
	begun = true;
	state = SLIDING;
	speed = speed_for(height + 1);
	dir = rng.real() < 0.5 ? 1 : -1;
	leave_wall();
	row_started(height + 1);
	changed();
}

// Needs dir and width set: the row starts at the wall it moves away from, 1.2 from the middle when
// it is 1.8 wide. The history starts anew, so a late tap can't reach back into an earlier row.
void TallOrderGame::leave_wall() {
	x = -dir * reach();
	clock = 0;
	hist_t = {0};
	hist_x = {x};
	hist_dir = {dir};
}

// Who sees the row stand still over the tower could carry on with a tap that stops it there.
void TallOrderGame::running_changed() {
	if (sliding() && !running()) leave_wall();
}

void TallOrderGame::slide(double delta) {
	const Slide now = travel({x, dir}, speed * delta);
	x = now.x;
	dir = now.dir;
	clock += delta;
	hist_t.push_back(clock);
	hist_x.push_back(x);
	hist_dir.push_back(dir);
	// The second entry is tested, not the first, so after trimming the oldest one kept still lies
	// before the window and seen() has a place to start from.
	while (hist_t.size() > 2 && hist_t[1] < clock - HISTORY)
		for (std::vector<double>* history : {&hist_t, &hist_x, &hist_dir}) history->erase(history->begin());
}

// What overshoots an end is folded back: with the end at 1.2, going 0.3 right from 1.1 gives 1.4,
// then 1.0 heading left. The limit of eight folds and the clamp keep a huge distance, or an end of
// 0, from holding the loop.
TallOrderGame::Slide TallOrderGame::travel(Slide from, double distance) const {
	const double end = reach();
	from.x += from.dir * distance;
	for (int bounces = 0; bounces < 8 && std::abs(from.x) > end; ++bounces) {
		from.dir = from.x > end ? -1 : 1;
		from.x = -from.dir * 2 * end - from.x;
	}
	return {clamped(from.x, -end, end), from.dir};
}

TallOrderGame::Slide TallOrderGame::seen(double lag) const {
	if (lag <= 0 || hist_t.empty()) return {x, dir};
	const double then = clock - lag;
	const auto after = std::ranges::upper_bound(hist_t, then);
	// The last entry not later than the time asked for. The row is moved on from there, so a turn
	// at the wall between two frames is found too; before the first entry it stands at its start.
	const size_t i = after == hist_t.begin() ? 0 : after - hist_t.begin() - 1;
	return travel({hist_x[i], hist_dir[i]}, speed * std::max(0.0, then - hist_t[i]));
}

// ---- A tap

bool TallOrderGame::drop(double lag) {
	if (state != SLIDING) return false;
	const Slide judged = seen(lag);
	const double under = below().x, offset = judged.x - under;
	const bool perfect = std::abs(offset) <= PERFECT;
	const int row = height + 1;
	dir = judged.dir;
	x = perfect ? under : judged.x;

	// Both rows are equally wide, so the overlap follows from their middles: at width 1.8, with
	// the tower at 0 and the row at 0.5, -0.4 to 0.9 stays and 0.5 falls on the right.
	const double left = std::max(x, under) - width / 2, right = std::min(x, under) + width / 2;
	if (right - left < MIN_KEEP) {
		miss(row);
		return true;
	}
	const double cut = width - (right - left) > HAIR ? width - (right - left) : 0;
	if (cut > 0) {
		const int side = offset > 0 ? 1 : -1;
		const Row rest = side > 0 ? part_of(segments, x, right, x + width / 2) : part_of(segments, x, x - width / 2, left);
		break_off(rest, row, {dir * speed * 0.45 + side * 0.6, 0, 0});
	}
	// Must come before stand(), which overwrites x, width and segments.
	Row kept = part_of(segments, x, left, right);
	const double grown = perfect ? grow(kept) : 0;
	const double stays = kept.w;
	stand(std::move(kept));
	height = row;
	count_points(perfect);

	near(row, offset);
	landed(row, stays, cut, perfect);
	if (grown > 0) grew(row, grown);
	go_on();
	return true;
}

void TallOrderGame::miss(int row) {
	break_off({x, width, segments}, row, {dir * speed * 0.5, 0, 0});
	streak = 0;
	// Takes back the minor bonus, which count_points() adds to score but keeps out of row_points.
	score = row_points;
	state = OVER;
	reason = MISS;
	missed(row);
	changed();
	ended(reason);
}

// What one side has no room for goes to the other.
double TallOrderGame::grow(Row& row) const {
	if (row.w >= START_W - HAIR) return 0;
	// A row 1.2 wide at 1.4 has 0.1 of room on the right: right takes 0.1, left the other 0.2, and
	// the middle moves to 1.35.
	const double most = std::min(GROW, START_W - row.w);
	const double room_left = row.x - row.w / 2 + WELL / 2, room_right = WELL / 2 - (row.x + row.w / 2);
	double right = std::min(most / 2, room_right);
	const double left = std::min(most - right, room_left);
	right = std::min(most - left, room_right);
	const double grown = left + right;
	if (grown <= HAIR) return 0;
	row.x += (right - left) / 2;
	row.w += grown;
	row.segments = even_blocks(row.w);
	return grown;
}

// Needs the new height. Row 5 as the third perfect running earns 10 * 5 + 25 * 3 = 125.
void TallOrderGame::count_points(bool perfect) {
	row_points += ROW_POINTS * height;
	streak = perfect ? streak + 1 : 0;
	if (perfect) {
		++perfects;
		best_streak = std::max(best_streak, streak);
		row_points += PERFECT_POINTS * streak;
	}
	score = row_points + (height >= MINOR ? MINOR_BONUS : 0);
}

void TallOrderGame::go_on() {
	if (height >= TOP) {
		score = row_points + MINOR_BONUS + TOP_BONUS;
		end(TOPPED, topped);
	} else if (height == MINOR && !past_minor) {
		state = CHOICE;
		changed();
		minor_reached();
	} else {
		rest();
	}
}

void TallOrderGame::rest() {
	state = BEAT;
	wait = BEAT_TIME;
	changed();
}

void TallOrderGame::end(End how, const Signal<>& word) {
	state = OVER;
	reason = how;
	changed();
	word();
	ended(how);
}

// ---- The minor prize

bool TallOrderGame::cash_out() {
	if (state != CHOICE) return false;
	end(CASHED, cashed_out);
	return true;
}

bool TallOrderGame::keep_going() {
	if (state != CHOICE) return false;
	past_minor = true;
	rest();
	return true;
}

// ---- What falls

TallOrderPiece* TallOrderGame::break_off(const Row& part, int row, const Vec3& velocity) {
	if (!spawn_pieces) return nullptr;
	while (pieces_.size() >= MAX_PIECES) {
		pieces_.front()->free_now();
		pieces_.erase(pieces_.begin());
	}
	auto made = std::make_unique<TallOrderPiece>(row, part.w, part.segments);
	made->set_position({part.x, row_y(row), 0});
	made->set_velocity(velocity);
	// Three draws for a piece, even when the last isn't used. With spawn_pieces off there are
	// none, so the same seed may then start later rows at other walls.
	const double x_spin = rng.real(-0.6, 0.6), y_spin = rng.real(-0.4, 0.4), z_spin = rng.real(1, 3);
	made->set_spin({x_spin, y_spin, velocity.x == 0 ? 0 : -std::copysign(z_spin, velocity.x)});
	// Otherwise the launch itself could count as a hit in the first tick.
	made->was_ = velocity;
	TallOrderPiece& piece = add(std::move(made));
	pieces_.push_back(&piece);
	broke_off(piece);
	return &piece;
}

void TallOrderGame::tick(double delta) {
	physics_t += delta;
	// A copy, since pieces leave the list during the loop. A reset from a piece's signal would
	// free pieces that the copy still holds.
	for (TallOrderPiece* piece : std::vector(pieces_)) {
		piece->age += delta;
		const bool drained = piece->position().y < DRAIN_Y;
		if (!drained && piece->age <= PIECE_LIFE) {
			listen_to(*piece);
			continue;
		}
		std::erase(pieces_, piece);
		piece->free();
		if (drained) piece_drained(piece->row);
	}
}

void TallOrderGame::listen_to(TallOrderPiece& piece) {
	// A landing shows as a jump in velocity within one tick. The new velocity is stored before any
	// return, so a hit held back by the gaps isn't heard a tick later.
	const double hit = glm::length(piece.velocity() - piece.was_);
	piece.was_ = piece.velocity();
	const auto long_since = [this](double then, double gap) { return then == -1 || physics_t - then >= gap; };
	if (hit <= LAND_SPEED || !long_since(piece.bang_, LAND_GAP) || !long_since(last_bang, LAND_ANY)) return;
	piece.bang_ = last_bang = physics_t;
	piece_landed(piece.row, hit);
}
