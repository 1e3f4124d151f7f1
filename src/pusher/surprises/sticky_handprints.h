/*
 * Shows a face pressed to the glass and the two handprints it leaves, which fade over the last 3
 * seconds. Only x is drawn by chance and kept; face(), smudge() and the slide follow from the age,
 * so the view needs no memory of earlier frames.
 */
#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A child flattens its face against the glass to see better. Its hands stay after it.
class StickyHandprints : public SurpriseOf<StickyHandprints> {
public:
	static constexpr double PRESS = 0.6, LOOK = 3.0, FADE = 3.0;  // seconds

	StickyHandprints() : SurpriseOf("sticky_handprints", "STICKY HANDPRINTS", "Strawberry, by the smell of it.", PRESS + LOOK + FADE) {}

	double x = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("x", x);
	}

	std::map<std::string, std::string> art() const override {
		return {{"face", "A child's face pressed flat against glass: nose, lips and tongue."}, {"hands", "Two small handprints in strawberry jam, left and right of where the face was."}};
	}

	// Full from 0.6 to 3.2 seconds and gone at 3.6, when the hands begin to fade.
	double face() const { return SurpriseKit::ramp(age, 0, PRESS) * SurpriseKit::ramp(PRESS + LOOK - age, 0, 0.4); }
	double smudge() const { return SurpriseKit::ramp(age, PRESS / 2, PRESS / 2 + 0.3) * SurpriseKit::ramp(duration - age, 0, FADE); }

	// Keeps 1.8 from each side; on a bed with a half width below 1.8, max() leaves x at 0 instead
	// of letting the span go negative and grow again.
	void start() override { x = rng.real(-1, 1) * std::max(table->layout->bed_half_width - 1.8, 0.0); }

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<PrintsView>(*this); }

private:
	struct PrintsView : SurpriseKit::ViewOf<StickyHandprints> {
		using ViewOf::ViewOf;
		Spatial& hands = add(SurpriseKit::piece_or_box(s, "hands", 6.0, {0.95, 0.9, 0.85, 0.4}, {2.6, 1.0, 0.02}));
		Spatial& face = add(SurpriseKit::piece_or_box(s, "face", 2.7, {0.95, 0.78, 0.65}, {1.1, 1.2, 0.02}));

		void show(double) override {
			const Vec3 glass(s.x, SurpriseKit::shelf_y(table) + 2.0, table.layout->play_from_z + 0.3);
			const double pressed = s.face(), looks = 0.07 * std::sin(2.6 * s.age);
			// Jam holds for a while, then it begins to slide.
			const double slid = SurpriseKit::ramp(s.age, PRESS + LOOK, s.duration);
			// Squared, so the slide starts slowly: halfway it has dropped 0.225 of the full 0.9.
			SurpriseKit::place(hands, glass + Vec3(0, 0.1 - 0.9 * slid * slid, 0), Vec3(1, 1 + 0.25 * slid * slid, 1));
			// Stays opaque until smudge() falls below 0.4.
			SurpriseKit::fade(hands, std::min(1.0, 2.5 * s.smudge()));
			SurpriseKit::place(face, glass, Vec3(lerp(0.85, 1.05, pressed), lerp(0.85, 0.97, pressed), 1), looks);
			SurpriseKit::fade(face, pressed);
		}
	};
};
