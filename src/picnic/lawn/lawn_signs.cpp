/*
 * Paints the notices that lie over the lawn: floating words, the stomp gauge, the coming wave, the
 * wave banner, the pause screen and the marks on the selected cell. It reads the field and its
 * game and changes neither. `choice`, `ghost` and `price` paint the selected cell and share
 * `shows_ghost`, so they agree on when a tower is on offer there; `signs` picks the other notices
 * by the state of the game. Places stay in cells until the last step, which multiplies them by the
 * cell's pixels.
 */
#include "src/picnic/lawn/lawn_drawing.h"
#include "src/picnic/lawn/picnic_art.h"
#include "src/ui/ui_kit.h"

using namespace PicnicArt;

// What is told about the lawn rather than being there. Sizes are in cells.
namespace {

void written(Canvas& canvas, const std::string& text, const Vec2& at, double s, double size, double pen, const Color& color, double alpha = 1,
	double pen_alpha = 1) {
	TextStyle style{.font = &UiKit::display(), .size = std::floor(size * s), .color = color.with_alpha(alpha)};
	style.outline = std::floor(pen * s);
	// The outline fades with the square of alpha: at 0.5 the letters are half there and their rim
	// only a quarter, so the dark rim does not outweigh letters that are nearly gone.
	style.outline_color = INK.with_alpha(alpha * alpha * pen_alpha);
	canvas.text(text, at * s, style, Across::CENTER);
}

void figures(Canvas& canvas, const LawnEffects& effects, double s) {
	// Words are opaque while their life is 0.4 or more and thin out below that: a life of 0.2
	// gives an alpha of 0.5.
	for (const LawnEffects::Words& words : effects.words)
		written(canvas, words.text, words.at - Vec2(0, 0.3), s, 0.3, 0.06, words.color, std::min(1.0, 2.5 * words.life));
}

void stomp_gauge(Canvas& canvas, const PicnicField& field) {
	const PicnicGame& game = *field.game();
	const double s = field.cell;
	const Vec2 middle = PicnicField::GAUGE * s;
	const bool ready = game.stomp_wait <= 0;
	canvas.circle(middle, PicnicField::GAUGE_R * s, {0.05, 0.06, 0.14, 0.72});
	if (TextureRef thumb = art("thumb")) {
		double side = (0.95 + (ready ? 0.06 * std::sin(5 * field.clock()) : 0)) * s;
		canvas.picture(thumb, {middle - Vec2(side / 2), Vec2(side)}, WHITE.with_alpha(ready ? 1 : 0.35));
	}
	// With half of the wait left the arc runs half way round from the top; with none left it
	// closes, just as `ready` turns it gold.
	double share = 1 - clamped(game.stomp_wait / game.stomp_every(), 0, 1);
	canvas.arc(middle, PicnicField::GAUGE_R * s, -PI / 2, -PI / 2 + TAU * share, ready ? GOLD : WHITE.with_alpha(0.8), 0.08 * s);
}

void next_wave(Canvas& canvas, const PicnicField& field) {
	const auto coming = field.game()->preview();
	if (coming.empty()) return;
	// Entries stand 1.12 cells apart until they would need more than COLS - 2.6 cells, then they
	// move closer. So the panel, which starts at 2.15, ends no further right than COLS - 0.33,
	// however many kinds are coming.
	const double s = field.cell, step = std::min(1.12, (PicnicGame::COLS - 2.6) / double(coming.size()));
	const Vec2 corner(2.15, 0.12), size(0.12 + double(coming.size()) * step, 0.86);
	canvas.box({.fill = {0.05, 0.06, 0.14, 0.78}, .radius = std::floor(0.4 * s)}, {corner * s, size * s});
	for (size_t i = 0; i < coming.size(); ++i) {
		const auto& [kind, count] = coming[i];
		Vec2 at = corner + Vec2(0.42 + double(i) * step, size.y / 2);
		// Dividing by the width brings every kind from 0.74 cells up to the same 0.62 cells, the
		// queen's 1.45 included. Narrower ones keep their proportion: a ball of 0.6 comes out at
		// about 0.5. Adding `i` keeps neighbours out of step.
		bug(canvas, kind, (at - Vec2(0.06, 0)) * s, s * 0.62 / std::max(0.74, bug_width(kind)), {1, 0}, 0.5 * field.clock() + double(i));
		written(canvas, std::to_string(count), at + Vec2(0.45, 0.14), s, 0.34, 0.05, UiKit::CREAM);
	}
}

// Called out as it sets off.
void herald(Canvas& canvas, const PicnicField& field) {
	constexpr double TIME = 1.5, LANDS = 0.18;
	const PicnicGame& game = *field.game();
	if (game.wave_t >= TIME) return;
	static const Id QUEEN("queen");
	// Both lists count, so the banner stays royal when the queen leaves the queue for the lawn
	// while it still shows.
	const bool royal = std::ranges::count(game.queue, QUEEN, &PicnicGame::Row::kind) + std::ranges::count(game.bugs, QUEEN, &PicnicGame::Bug::kind) > 0;
	const double alpha = clamped(std::min(game.wave_t / 0.08, (TIME - game.wave_t) / 0.35), 0, 1);
	// Shrinks from 1.7 cells to 1 in the first 0.18 seconds, fast at first: half way there it is
	// already down to 1.175.
	const double size = 1 + 0.7 * std::pow(1 - std::min(1.0, game.wave_t / LANDS), 2);
	const Vec2 middle = Vec2(PicnicGame::COLS, PicnicGame::ROWS) * 0.5;
	written(canvas, "WAVE " + std::to_string(game.wave), middle, field.cell, size, 0.1, royal ? UiKit::PINK : UiKit::CREAM, alpha);
	if (royal) written(canvas, "THE QUEEN IS HUNGRY", middle + Vec2(0, 0.75), field.cell, 0.45, 0.08, GOLD, alpha);
}

void held(Canvas& canvas, const PicnicField& field) {
	const Vec2 middle = Vec2(PicnicGame::COLS, PicnicGame::ROWS) * 0.5;
	canvas.rect({{0, 0}, field.lawn_size()}, {0.02, 0.04, 0.08, 0.42});
	// Both lines have to stay inside `PicnicField::CALL` to `CALL_END`, which `finger` tests for a
	// touch on them.
	written(canvas, "PAUSED", middle - Vec2(0, 0.1), field.cell, 0.9, 0.08, UiKit::CREAM, 1, 0.9);
	written(canvas, "TAP GO", middle + Vec2(0, 0.65), field.cell, 0.42, 0.08, UiKit::GOLD, 1, 0.9);
}

}  // namespace

static bool shows_ghost(const PicnicField& field) {
	// NONE is ruled out first, so `can_build` is not asked about a cell that does not exist.
	return field.selected != PicnicField::NONE && !field.ghost.empty() && field.game()->playing() && field.game()->can_build(field.selected);
}

static Rect selected_square(const PicnicField& field) { return Rect(Vec2(field.selected) * field.cell, Vec2(field.cell)).grown(-3); }

void LawnDrawing::choice(Canvas& canvas, const PicnicField& field) {
	const PicnicGame& game = *field.game();
	if (field.selected == PicnicField::NONE || !game.playing()) return;
	const double s = field.cell;
	const Vec2 middle = PicnicGame::centre(field.selected) * s;
	const int tower = game.tower_at(field.selected);
	const bool ghost = shows_ghost(field);
	if (tower >= 0 || ghost) {
		// The ghost has no entry in `towers`, so its reach comes from a temporary tower with
		// nothing but its kind set. Without a ghost the condition above guarantees that `tower` is
		// a valid index.
		double reach = game.reach_of(ghost ? PicnicGame::Tower{.kind = field.ghost} : game.towers[tower]) * s;
		canvas.circle(middle, reach, WHITE.with_alpha(0.13));
		canvas.ring(middle, reach, WHITE.with_alpha(0.75), 4);
	}
	canvas.rect(selected_square(field), WHITE.with_alpha(0.22));
	canvas.outline(selected_square(field), GOLD, 6);
}

// A dragged one hangs over the lawn already.
void LawnDrawing::ghost(Canvas& canvas, const PicnicField& field) {
	if (!shows_ghost(field) || !field.drag_kind.empty()) return;
	tower(canvas, field.ghost, PicnicGame::centre(field.selected) * field.cell, field.cell, 1, -PI / 2, 0, field.clock());
}

void LawnDrawing::price(Canvas& canvas, const PicnicField& field) {
	if (!shows_ghost(field)) return;
	const bool can = field.game()->crumbs >= PicnicGame::build_cost(field.ghost);
	canvas.rect(selected_square(field), can ? WHITE.with_alpha(0.25) : Color(0.85, 0.1, 0.1, 0.4));
}

void LawnDrawing::signs(Canvas& canvas, const PicnicField& field) {
	const PicnicGame& game = *field.game();
	figures(canvas, field.effects(), field.cell);
	if (game.state == PicnicGame::WAVE) {
		stomp_gauge(canvas, field);
		// The banner and "PAUSED" share the middle of the lawn, so a pause hides the banner.
		if (!field.paused) herald(canvas, field);
	}
	if (game.state == PicnicGame::BUILD) next_wave(canvas, field);
	if (field.effects().glare > 0) canvas.rect({{0, 0}, field.lawn_size()}, WHITE.with_alpha(0.28 * field.effects().glare));
	if (field.paused && game.playing()) held(canvas, field);
}
