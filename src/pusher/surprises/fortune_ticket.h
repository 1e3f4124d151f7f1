#pragma once

#include "engine/canvas/text3d.h"
#include "src/pusher/surprises/kit/surprise_kit.h"

// The machine prints a ticket, and on it what it thinks of the player's future.
class FortuneTicket : public SurpriseOf<FortuneTicket> {
public:
	static constexpr double PRINT = 2.0, READ = 4.0;  // seconds

	FortuneTicket() : SurpriseOf("fortune_ticket", "FORTUNE TICKET", "The machine has something to tell you.", PRINT + READ + 0.6) {}

	std::string fortune;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("fortune", fortune);
	}

	std::map<std::string, std::string> art() const override { return {{"ticket", "An empty cream paper ticket with a red border and a torn edge at both ends."}}; }

	void start() override {
		static const std::array<const char*, 8> FORTUNES{
			"A coin will fall. You will say you knew it.",
			"You will soon need one more coin.",
			"Great wealth is near. It is behind the glass.",
			"Your lucky number is the other one.",
			"Patience pays. I do not.",
			"An old friend returns. It is the pusher.",
			"Today is your day. So was yesterday, apparently.",
			"You will read this twice. It won't help.",
		};
		fortune = FORTUNES[rng.bits() % FORTUNES.size()];
		toast = "The machine has something to tell you. \"" + fortune + "\"";
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<TicketView>(*this); }

private:
	struct TicketView : SurpriseKit::ViewOf<FortuneTicket> {
		explicit TicketView(FortuneTicket& surprise) : ViewOf(surprise) {
			words.set_style({.font = &Font::plain(true), .size = 40, .color = {0.45, 0.08, 0.08}});
			words.set_flow({.width = 680, .wrap = true});
			words.faces_camera = true;
			words.depth_test = false;
			words.priority = SurpriseKit::PIECE_PRIORITY + 1;
			words.shadow = Drawn::NO_SHADOW;
		}
		Spatial& ticket = add(SurpriseKit::piece_or_box(s, "ticket", 4.2, {0.98, 0.94, 0.82}, {3.8, 0.75, 0.02}));
		Text3D& words = make<Text3D>("Words", s.fortune, 40, 0.005);

		void show(double) override {
			// It comes out in jerks, a line at a time.
			const double printed = SurpriseKit::ramp(s.age, 0, PRINT), jerk = 0.03 * std::sin(printed * 10 * TAU);
			const double out = SurpriseKit::ease_out(printed, 0.5) + jerk, seen = SurpriseKit::ramp(s.duration - s.age, 0, 0.6);
			const Vec3 at(0, SurpriseKit::bed_y(table) - 0.4 + out + 0.03 * std::sin(3 * s.age), table.layout->front_z + 0.4);
			SurpriseKit::place(ticket, at, Vec3(std::max(out, 0.05), 1, 1));
			SurpriseKit::fade(ticket, seen);
			words.set_position(at + Vec3(0, 0, 0.05));
			words.set_opacity(seen * SurpriseKit::ramp(s.age, 0.7 * PRINT, 0.7 * PRINT + 0.4));
		}
	};
};
