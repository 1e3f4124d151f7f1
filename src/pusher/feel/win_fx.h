#pragma once

#include "engine/canvas/item.h"
#include "src/pusher/rules/coin.h"

class Hud;

// What a win draws over the picture: each coin's flight from where it fell to the scoreboard, a chip at the
// edge that adds up what was just paid, and a wash of colour over everything.
class WinFx : public CanvasLayer {
public:
	static constexpr int FLIGHTS = 28, RINGS = 10;

	WinFx();

	struct Flight {
		Vec2 from;  // on the page
		Color tint;
		Coin::Kind kind = Coin::GOLD;
		int streak = 0;
		double size = 1;
	};
	// False when too many are on their way.
	bool launch(const Flight& flight);
	// It has arrived, at this point of the page.
	Signal<const Flight&, const Vec2&> landed;

	Vec2 bank_position() const;  // where they go
	// A ring opens there; around TO CLEAR, where there is a scoreboard.
	void pop(const Vec2& at, const Color& tint, double size);
	// Those that follow each other quickly become one sum.
	void payout(const Vec2& at, int64_t value, const Color& tint);
	bool chip_visible() const;
	void clear_middle(double room);  // of the page, so far to either side: the chip steps aside

	// Rises to the colour's own opacity, stays, and falls.
	struct Wash {
		Color color;
		double rise, hold, fall;  // seconds
		bool additive = false;
	};
	void wash(const Wash& wash);
	bool is_busy() const;  // a wash is on

	// The display of the scene that this hangs in, if it has one.
	Hud* hud() const;

private:
	class Veil;
	class Sky;
	class Chip;
	Veil& veil_;
	Sky& sky_;
	Chip& chip_;
	mutable Ref<Hud> hud_;
};
