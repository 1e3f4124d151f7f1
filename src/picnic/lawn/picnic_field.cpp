/*
 * Runs the lawn frame by frame: `advance` moves the clock, steps the game, passes its events on as
 * sounds and effects, and then has the layers redrawn. The layers hold no state of their own and
 * paint from the field through `LawnDrawing`. Touches go the other way, out through signals, and
 * `swat` only starts a swing that `step` later turns into a stomp. `setup` has to come before
 * `advance`, which uses the game and the cake's layer unchecked.
 */
#include "src/picnic/lawn/picnic_field.h"

#include "src/picnic/lawn/lawn_drawing.h"

#include <unordered_map>

static constexpr double GHOSTLY = 0.45;  // nobody takes it for a tower that stands

// One sheet of the picture. Those that stand still are recorded once.
class PicnicField::Layer : public CanvasItem {
public:
	using Paint = void (*)(Canvas&, const PicnicField&);
	Layer(std::string name, const PicnicField& field, Paint paint) : CanvasItem(std::move(name)), field_(field), paint_(paint) {}

protected:
	void draw(Canvas& canvas) override { paint_(canvas, field_); }

private:
	const PicnicField& field_;
	Paint paint_;
};

PicnicField::PicnicField(std::string name) : Control(std::move(name)) {
	set_touch_manner(TouchManner::TAKES);
	set_clips(true);
}

void PicnicField::setup(PicnicGame& game, double cell_size) {
	game_ = &game;
	// Must be set before `lawn_size` is read on the next line.
	cell = cell_size;
	set_size(lawn_size());
	auto layer = [this](const char* name, Layer::Paint paint) { return &make<Layer>(name, *this, paint); };
	layer("Ground", LawnDrawing::ground);
	moving_.push_back(layer("Stains", LawnDrawing::stains));
	layer("Cloth", LawnDrawing::cloth);
	cake_ = layer("Cake", LawnDrawing::cake);
	moving_.push_back(layer("Choice", LawnDrawing::choice));
	moving_.push_back(layer("Ghost", LawnDrawing::ghost));
	// Tints the layer pushed last, so this has to follow the ghost's own line directly.
	moving_.back()->set_own_tint(WHITE.with_alpha(GHOSTLY));
	moving_.push_back(layer("Price", LawnDrawing::price));
	moving_.push_back(layer("Life", LawnDrawing::life));
	moving_.push_back(layer("Signs", LawnDrawing::signs));
}

// ---- Time

void PicnicField::advance(double delta) {
	// A long frame counts as 0.05 seconds at most, so the game slows down instead of leaping
	// ahead. `speed` scales the game's step but not the clock.
	double real = std::min(delta, 0.05);
	if (!paused) {
		clock_ += real;
		step(real * speed);
		// Forgetting the last choice makes the first frame of the next pause differ from it, so
		// that frame is drawn.
		held_.reset();
	} else if (const Choice now{game_->state, game_->towers.size(), selected, ghost, drag_kind}; std::exchange(held_, now) == now) {
		return;  // nothing moves but what the player chooses
	}
	show();
}

void PicnicField::step(double delta) {
	game_->update(delta);
	if (swing_ && (swing_->t += delta) >= WIND) {
		// Copied out because the reset destroys the swing. The stomp comes before `drain_events`,
		// so what it causes is heard and shown in the same step.
		Vec2 at = swing_->at;
		swing_.reset();
		game_->stomp(at);
	}
	drain_events();
	effects_.step(delta, *game_);
}

void PicnicField::drain_events() {
	for (const PicnicGame::Event& event : game_->events) {
		hear(event.n);
		effects_.happen(event, *game_);
	}
	// Without this the same events would sound again in the next step.
	game_->events.clear();
}

// Many things happen at once, and few of them want to be heard each time.
void PicnicField::hear(Id event) {
	static const std::unordered_map<Id, Id> LIKE = {{"stomp", "swat"}, {"gift", "upgrade"}};
	static const std::unordered_map<Id, double> GAPS = {
		{"build", 0}, {"upgrade", 0}, {"sell", 0}, {"wave", 0}, {"pepper", 0.09}, {"soda", 0.1}, {"mustard", 0.16},
		{"swat", 0.08}, {"fizz", 0.1}, {"squash", 0.07}, {"bite", 0}, {"clear", 0}, {"over", 0},
	};
	auto like = LIKE.find(event);
	auto gap = GAPS.find(like == LIKE.end() ? event : like->second);
	if (gap == GAPS.end()) return;
	auto [last, first] = heard_.try_emplace(gap->first, clock_);
	// The time is kept only for sounds that play. After a swat at 1.00, a stomp at 1.05 shares its
	// gap of 0.08 and is dropped, while one at 1.09 is heard.
	if (!first && clock_ - last->second < gap->second) return;
	last->second = clock_;
	sfx(gap->first.text());
}

void PicnicField::show() {
	// The first place shown counts as home, and the jolt is added to that rather than to the
	// current position, so shaking does not make the lawn drift.
	if (!home_) home_ = position();
	Vec2 jolt = paused ? Vec2(0) : Vec2(std::sin(97 * clock_), std::cos(83 * clock_)) * (effects_.quake() * cell);
	if (position() != *home_ + jolt) set_position(*home_ + jolt);

	const double shake = paused ? 0 : 0.05 * cell * effects_.cake_shake / 0.35;
	cake_->set_position(Vec2(std::sin(70 * clock_), std::cos(55 * clock_)) * shake);
	int slices = LawnDrawing::slices_shown(*this);
	if (slices != slices_) cake_->redraw();
	slices_ = slices;
	for (Layer* layer : moving_) layer->redraw();
}

// ---- Touch

bool PicnicField::swat(const Vec2& at) {
	// A thumb already raised, or no wave, refuses silently; only the wait flashes a ring at the
	// gauge.
	if (swing_ || game_->state != PicnicGame::WAVE) return false;
	if (game_->stomp_wait > 0) {
		effects_.rings.push_back({GAUGE, 1.2, 0.35, 0.35, Color::hex(0xff5a4a)});
		return false;
	}
	swing_ = {at, 0};
	return true;
}

void PicnicField::finger(const Finger& finger) {
	if (finger.phase != Touch::PRESS || !game_ || !game_->playing()) return;
	Vec2 at = finger.at / cell;
	if (paused && game_->state == PicnicGame::WAVE && Rect(CALL, CALL_END - CALL).holds(at)) return called();
	// Rounding down puts a touch at -0.3 in cell -1, where plain truncation would put it in cell
	// 0.
	Vec2i touched(glm::floor(at));
	const bool wave = game_->state == PicnicGame::WAVE;
	// The trail goes first, so a poke counts even under the gauge. On grass the gauge swallows the
	// touch unless a tower stands in that cell.
	if (wave && PicnicGame::on_trail(touched)) poked(at);
	else if (wave && glm::distance(at, GAUGE) < GAUGE_R && game_->tower_at(touched) < 0) return;  // nobody means the grass that it hides
	else if (PicnicGame::on_lawn(touched)) tapped(touched);
}
