/*
 * Lowers a mirror ball over the bed, lights up the pile while it hangs there, and pulls it up
 * again. start() only picks the x; lowered() gives the height for an age, and the view derives the
 * lamps, the glints, the string and the shade from that and the age. The coins themselves are left
 * alone.
 */
#pragma once

#include "engine/geometry/light.h"
#include "src/pusher/surprises/kit/surprise_kit.h"

// A mirror ball comes down over the pile on its string, has its song, and goes up again.
class DiscoBall : public SurpriseOf<DiscoBall> {
public:
	// Ages, not lengths: it is down at DOWN, starts up at SPIN and is out of sight at UP.
	static constexpr double DOWN = 0.8, SPIN = 4.6, UP = 5.4;  // seconds

	DiscoBall() : SurpriseOf("disco_ball", "DISCO BALL", "The coins were going to move anyway. Now they have a reason.", UP + 0.2) {}

	double x = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("x", x);
	}

	std::map<std::string, std::string> art() const override { return {{"ball", "A mirror ball with a hook, some of its facets lit in party colours."}}; }

	// The second factor stays at 1 until SPIN and then falls: at 5.0 seconds it is 0.4 / 0.8, half
	// the way up.
	double lowered(double time) const { return SurpriseKit::ease_out(time / DOWN, 0.4) * SurpriseKit::ramp(UP - time, 0, UP - SPIN); }

	void start() override { x = rng.real(-0.4, 0.4) * table->layout->bed_half_width; }

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<DiscoView>(*this); }

private:
	struct DiscoView : SurpriseKit::ViewOf<DiscoBall> {
		static constexpr int GLINTS = 16;
		explicit DiscoView(DiscoBall& surprise) : ViewOf(surprise) {
			const Color colors[] = {{1.0, 0.3, 0.7}, {0.3, 0.8, 1.0}, {1.0, 0.9, 0.3}};
			for (const Color& color : colors) {
				Light& light = lights.emplace_back(make<Light>("Party"));
				light.color = color;
				light.range = 2.6;
			}
			// The glints take the three colours in turn, so each matches one of the lamps.
			for (int i = 0; i < GLINTS; ++i) glints.push_back(make<SurpriseKit::Glint>(colors[i % 3]));
		}
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		std::vector<std::reference_wrapper<SurpriseKit::Glint>> glints;
		std::vector<std::reference_wrapper<Light>> lights;
		SurpriseKit::Cord& string = make<SurpriseKit::Cord>();
		Spatial& ball = add(SurpriseKit::piece_or_box(s, "ball", 2.0, {0.85, 0.88, 0.95}, Vec3(0.7)));

		void show(double) override {
			constexpr double LOWEST = 2.6;
			const Vec3 floor = SurpriseKit::bed_middle(table) + Vec3(s.x, 0, 0);
			const double y = lerp(ABOVE, floor.y + LOWEST, s.lowered(s.age));
			// The lights come on only once the ball is down, from 0.8 to 1.1 seconds, and fade
			// from 4.2 to 4.6, so they are out when it starts to rise.
			const double on = SurpriseKit::ramp(s.age, DOWN, DOWN + 0.3) * SurpriseKit::ramp(SPIN - s.age, 0, 0.4);
			SurpriseKit::place(ball, {floor.x, y + 0.05 * std::sin(2 * s.age), floor.z}, Vec3(1 + 0.04 * std::sin(9 * s.age), 1, 1), 0.05 * std::sin(3 * s.age));
			string.hold({floor.x, y + 0.9, floor.z});
			shade.fall(table, {floor.x, y - 0.7, floor.z}, 1.2);
			for (size_t i = 0; i < lights.size(); ++i) {
				// A third of a turn apart, so the three colours chase each other around the ball's
				// place on the floor.
				const double turn = 2.2 * s.age + double(i) * TAU / 3;
				lights[i].get().set_position(floor + Vec3(1.6 * std::cos(turn), 0.6, 1.1 * std::sin(turn)));
				lights[i].get().set_energy(2.5 * on);
			}
			// What its mirrors throw over the pile, in two rings that turn with it.
			for (int i = 0; i < GLINTS; ++i) {
				// Odd glints run on the wide ring and even ones on the narrow, eight each. The
				// 0.75 below flattens both rings in depth.
				const double turn = 0.9 * s.age + i * TAU / GLINTS, far = i % 2 ? 2.6 : 1.5;
				glints[i].get().fall(table, floor.x + far * std::cos(turn), floor.z + 0.75 * far * std::sin(turn), 0.5, on);
			}
		}
	};
};
