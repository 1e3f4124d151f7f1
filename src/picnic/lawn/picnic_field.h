#pragma once

#include "engine/ui/control.h"
#include "src/picnic/lawn/lawn_effects.h"

#include <map>

// The lawn as one sees and touches it. It steps the rules, turns what happened there into sounds and effects, and
// touches into `tapped` and `poked`; it knows no rule itself. Whoever owns it calls `advance` once a frame. How it
// looks stands in `LawnDrawing`.
//
// Places are in cells from the lawn's top left corner, y down.
class PicnicField : public Control {
public:
	static constexpr Vec2i NONE{-1, -1};
	static constexpr Vec2 GAUGE{PicnicGame::COLS - 0.75f, 0.75f};  // tells when the thumb is ready
	static constexpr double GAUGE_R = 0.6;
	static constexpr Vec2 CALL{2.2f, 5.5f}, CALL_END{6.8f, 7.4f};  // around "PAUSED" and "TAP GO"
	static constexpr double WIND = 0.26;       // seconds from a swat to the thumb's landing
	static constexpr double DRAG_LIFT = 1.25;  // cells above the finger at which a dragged tower hangs

	explicit PicnicField(std::string name = "PicnicField");

	double cell = 120;      // pixels
	bool paused = false;    // the game and all that lives in it stand still
	double speed = 1;
	Vec2i selected = NONE;
	Id ghost;               // the kind of tower that shows on a free selected cell
	Id drag_kind;           // the kind on its way here from the shop, for whoever drags it

	Signal<const std::string&> sfx;  // a sound to play
	Signal<const Vec2i&> tapped;     // a cell
	Signal<const Vec2&> poked;       // a point of the trail, during a wave
	Signal<> called;                 // "TAP GO" itself, in a held wave

	// Once, before it joins the screen. The game must outlive it.
	void setup(PicnicGame& game, double cell);
	Vec2 lawn_size() const { return Vec2(PicnicGame::COLS, PicnicGame::ROWS) * cell; }
	void advance(double delta);
	// Raises the thumb over this point. False when it can't stomp now: then the gauge says why.
	bool swat(const Vec2& at);

	// For its picture.
	struct Swing {
		Vec2 at;
		double t;  // since it began
	};
	const PicnicGame* game() const { return game_; }
	const LawnEffects& effects() const { return effects_; }
	const std::optional<Swing>& swing() const { return swing_; }
	double clock() const { return clock_; }  // at one speed

protected:
	void finger(const Finger& finger) override;

private:
	class Layer;
	PicnicGame* game_ = nullptr;
	LawnEffects effects_{1204};
	std::optional<Swing> swing_;
	double clock_ = 0;
	std::map<Id, double> heard_;  // by the clock
	std::optional<Vec2> home_;
	std::vector<Layer*> moving_;
	Layer* cake_ = nullptr;
	int slices_ = -1;  // as drawn
	struct Choice {
		PicnicGame::State state;
		size_t towers;
		Vec2i selected;
		Id ghost, drag_kind;
		bool operator==(const Choice&) const = default;
	};
	std::optional<Choice> held_;  // what a pause shows

	void step(double delta);
	void drain_events();
	void hear(Id event);
	void show();
};
