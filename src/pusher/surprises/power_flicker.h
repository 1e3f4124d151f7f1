/*
 * Dims the lights already in the scene, runs three coloured ones over the bed, then brings the
 * room back. start() draws the stutters, level() and disco() turn the age into two brightness
 * curves, and the view reads both whenever it is shown. Entering gathers the room's lights and
 * leaving sets their dimmers to 1, so the two belong together.
 */
#pragma once

#include "engine/geometry/light.h"
#include "engine/tree/tree.h"
#include "src/pusher/surprises/kit/surprise_kit.h"

// The lights stutter and sag. Somebody finds a switch, but it is the one for parties.
class PowerFlicker : public SurpriseOf<PowerFlicker> {
public:
	static constexpr double DIP = 1.4, DISCO = 2.6;  // seconds

	PowerFlicker() : SurpriseOf("power_flicker", "POWER FLICKER", "Somebody plugged in a kettle. Somebody else found the party switch.", DIP + DISCO + 0.6) {
		weight = 0.9;
	}

	// Filled by start(), but fields() lets a visitor reach it too, so level() copes with an empty
	// or short list.
	std::vector<double> pattern;  // how bright each stutter is

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("_pattern", pattern, 0.0, 1.0);
	}

	std::map<std::string, std::string> art() const override {
		return {{"bulb", "A glowing light bulb that hangs on a black wire."}};
	}

	// Of all the room's light.
	double level(double time) const {
		if (time >= DIP + DISCO) return lerp(0.35, 1.0, SurpriseKit::ramp(time, DIP + DISCO, DIP + DISCO + 0.5));
		if (time >= DIP || pattern.empty()) return 0.35;
		// Twelve stutters share 1.4 seconds: at 0.7 the index is 0.7 / 1.4 * 12 = 6. The clamp
		// keeps it inside a shorter list; an empty one has returned above, since its upper bound
		// would be -1.
		const int now = std::clamp(static_cast<int>(time / DIP * STUTTERS), 0, static_cast<int>(pattern.size()) - 1);
		return lerp(1.0, 0.15, SurpriseKit::ramp(time, 0, 0.3)) * (0.3 + 0.7 * pattern[now]);
	}
	// Full from 1.6 to 3.6 seconds and gone at 4.0, just as level() starts to climb from 0.35.
	double disco(double time) const { return SurpriseKit::ramp(time, DIP, DIP + 0.2) * SurpriseKit::ramp(DIP + DISCO - time, 0, 0.4); }

	void start() override {
		pattern.clear();
		for (int i = 0; i < STUTTERS; ++i) pattern.push_back(rng.real(0.05, 1.0));
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<FlickerView>(*this); }

private:
	static constexpr int STUTTERS = 12;

	struct FlickerView : SurpriseKit::ViewOf<PowerFlicker> {
		explicit FlickerView(PowerFlicker& surprise) : ViewOf(surprise) {
			for (const Color& color : {Color(1.0, 0.2, 0.6), Color(0.2, 0.8, 1.0), Color(0.9, 1.0, 0.2)}) {
				Light& light = party.emplace_back(make<Light>("Party"));
				light.color = color;
				light.range = 6;
			}
			// Signs shine without lamps: they go dark as well.
			night.depth_test = false;
			night.priority = SurpriseKit::PIECE_PRIORITY - 1;
			night.shadow = Drawn::NO_SHADOW;
		}
		Sprite& night = make<Sprite>("Night", std::make_shared<Texture>(Picture(1, 1, 3)), 80);
		Spatial& bulb = add(SurpriseKit::piece_or_box(s, "bulb", 1.9, {1.0, 0.95, 0.6}, {0.3, 0.45, 0.3}));
		SurpriseKit::Cord& wire = make<SurpriseKit::Cord>();
		std::vector<std::reference_wrapper<Light>> party;
		std::vector<Ref<Light>> room;  // whatever shone before

		void enter() override {
			auto walk = [this](auto& self, Node& node) -> void {
				// Leaves out this view's own branch, or the party lights would be dimmed with the
				// room.
				if (&node == this) return;
				if (auto* light = dynamic_cast<Light*>(&node)) room.emplace_back(light);
				for (const auto& child : node.children()) self(self, *child);
			};
			walk(walk, tree()->root());
		}
		void leave() override { dim(1); }
		// A light may be gone by the time it is dimmed, hence the test of each Ref.
		void dim(double level) {
			for (const Ref<Light>& light : room)
				if (light) light->set_dimmer(level);
		}

		void show(double) override {
			dim(s.level(s.age));
			const Vec3 middle = SurpriseKit::bed_middle(table);
			night.set_position(middle);
			night.set_opacity(0.9 * (1 - s.level(s.age)) * (1 - 0.5 * s.disco(s.age)));
			for (size_t i = 0; i < party.size(); ++i) {
				const double turn = 3 * s.age + double(i) * TAU / 3;
				party[i].get().set_position(middle + Vec3(1.8 * std::cos(turn), 2, 1.4 * std::sin(turn)));
				party[i].get().set_energy(5 * s.disco(s.age));
			}
			const Vec3 hangs(table.layout->bed_half_width - 1.2, SurpriseKit::shelf_y(table) + 3, table.layout->play_from_z + 0.8);
			constexpr double NECK = 1.5;  // above its middle
			const double swing = 0.16 * std::sin(5 * s.age);
			// Turning about the middle moves the neck sideways by 1.5 * sin(swing), at most about
			// 0.24; this shift cancels it, so the bulb stays under its wire.
			SurpriseKit::place(bulb, hangs + Vec3(NECK * std::sin(swing), 0, 0), 1, swing);
			wire.hold(hangs + Vec3(0, NECK, 0));
			const double left = SurpriseKit::ramp(DIP + 0.3 - s.age, 0, 0.3);
			wire.set_opacity(left);
			SurpriseKit::fade(bulb, left * (s.age < DIP && std::sin(50 * s.age) > 0.2 ? 1 : 0.4));
		}
	};
};
