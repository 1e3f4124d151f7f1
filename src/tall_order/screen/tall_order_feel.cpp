#include "src/tall_order/screen/tall_order_feel.h"

#include "engine/base/text.h"
#include "src/common/haptics.h"
#include "src/tall_order/rules/tall_order_words.h"
#include "src/tall_order/stage/tall_order_blocks.h"
#include "src/ui/ui_kit.h"

using Blocks = TallOrderBlocks;
using Text::filled;

static constexpr double NEAR_BAND = 0.16;                     // beside the tower, where it still hurts
static constexpr double TICK_SLOW = 0.26, TICK_FAST = 0.14;   // seconds between the sliding row's ticks
static constexpr double HEART_EVERY = 0.85, HEART_FIRST = 0.6;
static constexpr Color ALARM{1.0, 0.2, 0.2};

TallOrderFeel::TallOrderFeel(TallOrderGame& game, TallOrderStage& stage, Pops& pops, const TallOrderSave& save, bool buzzes)
	: Node("Feel"), sfx(make<TallOrderSfx>()), game_(game), stage_(stage), pops_(pops), save_(save), buzzes_(buzzes) {
	game.row_started.connect(*this, &TallOrderFeel::row_started);
	game.near.connect(*this, &TallOrderFeel::near);
	game.landed.connect(*this, [this](int row, double, double cut, bool perfect) { landed(row, cut, perfect); });
	game.grew.connect(*this, [this] {
		sfx.play("grow");
		buzz("stack_grow");
	});
	game.piece_landed.connect(*this, [this](int, double speed) {
		sfx.play("thud", Db(0.8 * to_db(clamped(speed / 4, 0.15, 1)).value), Pitch(0.9 + 0.2 * floor_mod(speed * 7.13, 1.0)));
		buzz("stack_thud");
	});
	game.piece_drained.connect(*this, [this] { sfx.play("clatter"); });
	game.missed.connect(*this, &TallOrderFeel::missed);
	game.minor_reached.connect(*this, &TallOrderFeel::minor_reached);
	game.cashed_out.connect(*this, &TallOrderFeel::cashed_out);
}

void TallOrderFeel::buzz(const char* effect) const {
	if (buzzes_) Haptics::play(effect);
}

void TallOrderFeel::say(const Vec3& at, const std::string& text, double size, const Color& color) { pops_.say(stage_.on_screen(at), text, size, color); }

// ---- Rows

void TallOrderFeel::row_started(int row) {
	stage_.set_pace(double(row) / game_.TOP);
	stage_.attract(false);
	sfx.play("row");
}

void TallOrderFeel::near(int, double offset) {
	if (std::abs(offset) > game_.PERFECT && std::abs(offset) <= NEAR_BAND) sfx.play("near");
}

void TallOrderFeel::landed(int row, double cut, bool perfect) {
	const Vec3 at(game_.x, game_.row_y(row), 0);
	const int streak = game_.streak;
	sfx.play(filled("land%d", row));
	if (perfect) {
		sfx.play(filled("perfect%d", std::min(streak, 5)));
		if (buzzes_) Haptics::level("stack_perfect", streak);
		stage_.flash(Blocks::color(row), 0.6 + 0.15 * std::min(streak, 4));
		stage_.kick(0.12);
		stage_.flash_row(row, 1.4);
		say(at + Vec3(0, 0.5, 0), streak < 2 ? "PERFECT" : filled("PERFECT X%d", streak), 64, UiKit::GOLD);
	} else if (cut > 0) {
		sfx.play("cut");
		buzz("stack_chop");
		stage_.kick(0.18 + 0.15 * cut);
	} else {
		buzz("stack_drop");
	}
	say(at + Vec3(0, -0.05, 0.4), filled("+%d", game_.ROW_POINTS * row + game_.PERFECT_POINTS * streak), 44, UiKit::CREAM);
}

void TallOrderFeel::missed(int row) {
	sfx.play("miss");
	buzz("stack_miss");
	stage_.kick(0.7);
	stage_.flash(ALARM, 0.9);
	say({game_.x, game_.row_y(row) + 0.4, 0}, TallOrderWords::miss_call(row + save_.games), 64, UiKit::PINK);
}

// ---- Prizes

void TallOrderFeel::minor_reached() {
	sfx.play("minor");
	buzz("stack_choice");
	stage_.flash(Blocks::MINOR, 1);
	heart_ = HEART_FIRST;
}

void TallOrderFeel::cashed_out() {
	sfx.play("cash");
	buzz("stack_cash");
	stage_.flash(Blocks::HIGH, 1);
	stage_.celebrate(0);
}

void TallOrderFeel::jingle(bool great) {
	sfx.play(great ? "top2" : "top");
	buzz("stack_top");
	stage_.set_party(true);
	stage_.flare_top();
	stage_.flash(Blocks::HIGH, 1.6);
	stage_.kick(0.5);
	say({0, game_.row_y(game_.TOP), 0.4}, filled("+%d", game_.TOP_BONUS), 96, UiKit::GOLD);
}

// ---- What goes on by itself

void TallOrderFeel::frame(double delta) {
	if (game_.state == game_.CHOICE && (heart_ -= delta) <= 0) {
		heart_ = HEART_EVERY;
		sfx.play("heartbeat", Db(-2));
	}
	tick_ = game_.sliding() ? tick_ - delta : 0;
	if (!game_.sliding() || tick_ > 0) return;
	const double haste = clamped((game_.speed - game_.WARM_SPEED) / (game_.FINAL_HIGH - game_.WARM_SPEED), 0, 1);
	tick_ = lerp(TICK_SLOW, TICK_FAST, haste);
	sfx.play("slide", Db(-9 + 5 * haste), Pitch(0.9 + 0.35 * haste));
}
