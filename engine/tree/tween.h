#pragma once

#include "engine/base/maths.h"
#include "engine/tree/process.h"

#include <concepts>
#include <optional>
#include <utility>
#include <vector>

enum class Ease {
	LINEAR,
	QUAD_IN, QUAD_OUT, QUAD_IN_OUT,
	CUBIC_IN, CUBIC_OUT, CUBIC_IN_OUT,
	SINE_IN, SINE_OUT, SINE_IN_OUT,
	BACK_IN, BACK_OUT,  // overshoots by about a tenth
	ELASTIC_OUT, BOUNCE_OUT
};
double eased(Ease ease, double share);

// A timed sequence: each step begins when the one before it is done, or together with it after
// `together()`. A value starts from where it stands when its step begins, so that a sequence
// can take over from one that was stopped halfway.
//
//	node.tween()->to(card, &Control::alpha, &Control::set_alpha, 1.0, 0.2).wait(1.5).call([this] { close(); });
class Tween : public Process {
public:
	// The next step runs beside the last one.
	Tween& together();
	// Starts the next step this much later than its turn.
	Tween& delayed(double seconds);
	Tween& wait(double seconds);
	Tween& call(std::function<void()> what);
	// Goes from 0 to 1 along the curve. A tween that begins with it shows 0 in the frame in which it began.
	Tween& run(double seconds, std::function<void(double)> show, Ease ease = Ease::LINEAR);

	// Between what the object's getter says when the step begins and the target.
	template <class T, class Has, class Got, class Takes, class Set>
	Tween& to(T& object, Got (Has::*get)() const, Set (Takes::*set)(const std::remove_cvref_t<Got>&),
	          std::type_identity_t<std::remove_cvref_t<Got>> target, double seconds, Ease ease = Ease::LINEAR) {
		return glide<std::remove_cvref_t<Got>>(object, get, set, target, seconds, ease);
	}
	template <class T, class Has, class Got, class Takes, class Set, class Taken>
		requires(!std::same_as<Taken, const std::remove_cvref_t<Got>&>)
	Tween& to(T& object, Got (Has::*get)() const, Set (Takes::*set)(Taken), std::type_identity_t<std::remove_cvref_t<Got>> target,
	          double seconds, Ease ease = Ease::LINEAR) {
		return glide<std::remove_cvref_t<Got>>(object, get, set, target, seconds, ease);
	}

	// From the beginning again, this many times in all; 0 is for ever.
	Tween& repeat(int times = 0);

protected:
	bool step(double delta) override;
	void show_start() override;
	void drop() override { steps_.clear(); }

private:
	struct Step {
		double delay = 0, seconds = 0;
		Ease ease = Ease::LINEAR;
		std::function<void(double)> show;
		bool with_last = false;
	};
	std::vector<Step> steps_;
	std::vector<Step> fresh_;  // as first given, for the next round
	size_t done_ = 0;  // steps
	double at_ = 0;
	int rounds_ = 1;
	bool next_together_ = false;
	double next_delay_ = 0;

	Tween& add(Step step);
	void show(size_t index);
	template <class V, class T, class Get, class Set>
	Tween& glide(T& object, Get get, Set set, const V& target, double seconds, Ease ease) {
		return run(seconds, [object = Ref<T>(object), get, set, target, from = std::optional<V>()](double share) mutable {
			if (!object || (!from && share == 0.0)) return;  // it stands there already
			if (!from) from = ((*object).*get)();
			((*object).*set)(share == 1.0 ? target : static_cast<V>(lerp(*from, target, share)));
		}, ease);
	}
};
