/*
 * Shows the unfinished job that is nearest to done, as words and a bar, with lamps for heat and
 * pressure beside it. The caller brings the job through `track` and each hurt through `warn`, and
 * `frame` runs the warnings down. All three end in `show`, which redraws only when the new Reading
 * differs from `now_`. Drawing reads `now_`, not the game.
 */
#include "src/dig/hud/tracker.h"

#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "src/dig/hud/shapes.h"

using namespace UiKit;
using JobKind = DigRecord::JobKind;

namespace DigWidgets {

// `need` is at least 1 in each case, so `share` can't divide by zero. A HAUL target of 0 or past
// the end of the cargo counts as nothing held. HAUL and TAKE may run past `need`; REACH is
// clamped, so layer 7 with a target of 5 gives 5 of 5.
Progress job_progress(const DigMine& game, const DigRecord::Job& job) {
	const int64_t need = std::max<int64_t>(1, job.count);
	switch (job.kind) {
	case JobKind::HAUL: return {job.target > 0 && job.target < int(game.cargo.size()) ? game.cargo[job.target] : 0, need};
	case JobKind::TAKE: return {game.cargo_value(), need};
	case JobKind::REACH: return {std::clamp(game.layer_now, 0, std::max(0, job.target)), std::max(1, job.target)};
	case JobKind::GEODE: return {std::min(game.cargo_geodes, 1), 1};
	case JobKind::FLAWLESS: return {std::ranges::any_of(game.cargo_flawless, [](int count) { return count > 0; }), 1};
	default: return {};
	}
}

static std::string words_for(const DigRecord::Job& job, const Progress& progress) {
	const char* figures = job.kind == JobKind::TAKE ? "%s   $%s/$%s" : job.kind == JobKind::HAUL ? "%s   %s/%s" : "%s";
	return Text::filled(figures, job.text, Text::grouped(progress.have), Text::grouped(progress.need));
}

Tracker::Tracker() : Control("Tracker") {
	set_visible(false);
	set_frames(false);
}

void Tracker::track(const DigMine& game, bool folded) {
	const DigRecord::Job* best = nullptr;
	// A share of -1 lets a job with nothing done yet be picked. Equal shares keep the earlier job:
	// of 3/10, 1/2 and 2/4 the second is shown.
	Progress nearest{-1, 1};
	for (const DigRecord::Job& job : game.jobs) {
		if (job.kind == JobKind::NONE || !game.underground()) continue;
		const Progress progress = job_progress(game, job);
		if (progress.share() >= 1 || progress.share() <= nearest.share()) continue;
		best = &job;
		nearest = progress;
	}
	Reading now = now_;
	now.text = best && !folded ? words_for(*best, nearest) : "";
	// Without a job the -1 becomes 0 here. A share of 0.5 gives 10, half the bar.
	now.twentieths = int(rounded(20 * std::max(0.0, nearest.share())));
	show(now);
}

void Tracker::warn(DigTrip::Hurt cause, double seconds) {
	(cause == DigTrip::Hurt::HEAT ? heat_ : pressure_) = seconds;
	set_frames(true);
	show(now_);
}

void Tracker::frame(double delta) {
	heat_ = std::max(0.0, heat_ - delta);
	pressure_ = std::max(0.0, pressure_ - delta);
	// `show` has to run after the timers: the last frame puts the lamps out in the same call that
	// stops the frames.
	set_frames(heat_ > 0 || pressure_ > 0);
	show(now_);
}

// Callers set the words and the bar. The lamps are overwritten from the timers, so passing a copy
// of `now_` is enough to refresh them.
void Tracker::show(Reading reading) {
	reading.heat = heat_ > 0;
	reading.pressure = pressure_ > 0;
	// With BLINK at 250 it is true for msec 0 to 249 and false for 250 to 499. Without a warning
	// it stays false, so the clock alone causes no redraw.
	reading.blink = (reading.heat || reading.pressure) && Clock::msec() / BLINK % 2 == 0;
	if (reading == now_) return;
	now_ = std::move(reading);
	set_visible(!now_.text.empty() || now_.heat || now_.pressure);
	redraw();
}

// ---- Drawing

static constexpr double CHIP_W = 102, CHIP_STEP = 112, CHIPS = 230;
static constexpr double HEAT_SHIFT = 26;  // of its word, clear of the flame

void Tracker::draw(Canvas& canvas) {
	const bool chips = now_.heat || now_.pressure;
	// Room for both lamps is taken even when one is on: 10 + 112 + 102 = 224 of the 230.
	const double width = size().x - (chips ? CHIPS : 0);
	if (!now_.text.empty()) draw_job(canvas, width);
	double x = width + 10;
	if (now_.heat) draw_chip(canvas, std::exchange(x, x + CHIP_STEP), true);
	if (now_.pressure) draw_chip(canvas, x, false);
}

void Tracker::draw_job(Canvas& canvas, double width) const {
	const double h = size().y;
	canvas.box(glass(18, 8), {0, 0, width, h});
	const Rect bar(14, h - 14, width - 28, 6);
	pill(canvas, bar, {.fill = WHITE.with_alpha(0.12)});
	if (now_.twentieths > 0) pill(canvas, {bar.position, {bar.size.x * now_.twentieths / 20, bar.size.y}}, {.fill = GOLD});
	static constexpr double TAG = 76;  // "JOB" and the room behind it
	const double baseline = h / 2 + 4, size = fit(body(600), now_.text, 30, width - 48 - TAG);
	canvas.text("JOB", {24, baseline}, {.size = 24, .color = GOLD});
	canvas.text(now_.text, {24 + TAG, baseline}, {.font = &body(600), .size = size, .color = CREAM});
}

static void flame(Canvas& canvas, const Vec2& at, double size, const Color& color, const Color& core) {
	static constexpr Vec2 TONGUES[] = {{0.03, -0.5},  {0.07, -0.36}, {0.18, -0.2},  {0.27, -0.02}, {0.3, 0.16},   {0.25, 0.34},  {0.14, 0.46},
	                                   {0.0, 0.5},    {-0.14, 0.46}, {-0.25, 0.34}, {-0.3, 0.16},  {-0.27, 0.0},  {-0.2, -0.14}, {-0.15, 0.0},
	                                   {-0.1, -0.06}, {-0.08, -0.2}, {-0.03, -0.36}};
	static constexpr Vec2 HEART[] = {{0.02, -0.06}, {0.1, 0.08}, {0.15, 0.22}, {0.12, 0.36}, {0.0, 0.43}, {-0.12, 0.36}, {-0.15, 0.22}, {-0.06, 0.08}};
	// The points are shares of `size` around `at`: at 34 the tip lies 17 above the middle. The pop
	// gives later drawing its own scale back.
	canvas.push(Transform2D::of(at, 0, Vec2(size)));
	canvas.polygon(TONGUES, color);
	canvas.polygon(HEART, core);
	canvas.pop();
}

void Tracker::draw_chip(Canvas& canvas, double x, bool is_heat) const {
	const double h = size().y;
	const Color color = is_heat ? Color(1.0, 0.45, 0.15) : Color(0.55, 0.6, 1.0), ink = now_.blink ? INK : color.lightened(0.55);
	const Color glow = now_.blink ? color : color.darkened(0.62);
	const BoxStyle lamp{.fill = glow, .gloss = 0.2, .border = 3, .border_color = color.lightened(0.35), .radius = 16};
	canvas.box(lamp, {x, 0, CHIP_W, h});
	const double shift = is_heat ? HEAT_SHIFT : 0;
	canvas.text(is_heat ? "HEAT" : "CRUSH", {x + (CHIP_W + shift) / 2, h / 2 + 8}, {.size = 21, .color = ink}, Across::CENTER);
	if (is_heat) flame(canvas, {x + 18, h / 2 - 1}, 34, ink, color);
}

}  // namespace DigWidgets
