/*
 * Draws a win over the page in three separate parts: a wash, the flying coins with their rings,
 * and a chip with the sum. Calls on WinFx only start something; each part then ages itself in
 * frame() and stops showing when its time is over. A flight takes its target from bank_position()
 * at launch, keeps it, and raises landed on arrival. Flights and rings live in fixed arrays: a
 * flight without a free slot is refused, while a ring takes the place of the oldest.
 */
#include "src/pusher/feel/win_fx.h"

#include "engine/base/random.h"
#include "engine/ui/page.h"
#include "src/looks/coin_look.h"
#include "src/pusher/feel/glow.h"
#include "src/pusher/hud/hud.h"
#include "src/ui/ui_kit.h"

#include <array>

// ---- The wash

class WinFx::Veil : public CanvasItem {
public:
	Veil() { set_visible(false); }

	// Starts over even when a wash is on. The floors of 0.01 keep frame() from dividing by zero,
	// and one redraw is enough, as only the opacity changes afterwards.
	void begin(const Wash& wash) {
		wash_ = wash;
		wash_.rise = std::max(wash.rise, 0.01);
		wash_.fall = std::max(wash.fall, 0.01);
		age_ = 0;
		set_alpha(0);
		set_visible(true);
		redraw();
	}

protected:
	void frame(double delta) override {
		if (!visible()) return;
		age_ += delta;
		// The lower of a rising and a falling line. With rise 0.2, hold 0.5 and fall 0.4: at 0.1 s
		// it is min(0.5, 2.5) = 0.5, from 0.2 to 0.7 both are at least 1, and at 0.9 it is 0.5
		// again.
		const double level = clamped(std::min(age_ / wash_.rise, 1 - (age_ - wash_.rise - wash_.hold) / wash_.fall), 0, 1);
		set_alpha(smoothstep(0, 1, level));
		set_visible(age_ < wash_.rise + wash_.hold + wash_.fall);
	}
	void draw(Canvas& canvas) override {
		const Rect page({0, 0}, Page::size());
		if (!wash_.additive) return canvas.rect(page, wash_.color);
		// Light comes from the table, and leaves the scoreboard readable.
		canvas.set_blend(Material::ADD);
		canvas.picture(Glow::soft(), {-0.5 * page.size.x, 0.1 * page.size.y, 2.0 * page.size.x, 1.1 * page.size.y}, wash_.color);
	}

private:
	Wash wash_{CLEAR, 0, 0, 0};
	double age_ = 0;
};

// ---- Flights and rings

namespace {

void draw_glow(Canvas& canvas, const Vec2& center, double side, const Color& color) {
	canvas.picture(Glow::soft(), Rect(center - Vec2(side / 2), Vec2(side)), color);
}

// One coin on its way.
struct Airborne {
	WinFx::Flight flight;
	Vec2 bend, to;
	double seconds;
	double share = 0;  // of the way, in time
	bool live = false;

	// A curve between the two ends, pulled toward bend and slow at either end. The share is passed
	// in and hides the member, since the trail asks for earlier points too.
	Vec2 at(double share) const {
		const double u = smoothstep(0, 1, share);
		return lerp(lerp(flight.from, bend, u), lerp(bend, to, u), u);
	}
	double radius() const { return 15 * flight.size * (1 - 0.3 * share); }
};

struct Ring {
	Vec2 at;
	Color tint;
	double size = 1, age = 0, life = 0;  // seconds
	bool live() const { return age < life; }
	double open() const { return age / life; }
	double radius() const { return (18 + 70 * open()) * size; }
};

}  // namespace

class WinFx::Sky : public CanvasItem {
public:
	explicit Sky(WinFx& owner) : owner_(owner) {}

	// When no slot is free, landed is never raised for that coin, so the caller can't wait for it.
	bool launch(const Flight& flight) {
		const auto free = std::ranges::find_if(flights_, [](const Airborne& one) { return !one.live; });
		if (free == flights_.end()) return false;
		const Vec2 to = owner_.bank_position();
		const double away = flight.from.x < to.x ? -1 : 1;
		const Vec2 bend = lerp(flight.from, to, 0.5) + Vec2(away * random_.real(60, 200), 0) + Vec2(0, random_.real(-40, 80));
		const double seconds = random_.real(0.38, 0.5) + (flight.kind == Coin::GOLD ? 0 : 0.12);
		*free = {flight, bend, to, seconds, 0, true};
		redraw();
		return true;
	}

	void ring(const Vec2& at, const Color& tint, double size) {
		rings_[next_ring_++ % RINGS] = {at, tint, size, 0, 0.3 + 0.12 * size};
		redraw();
	}

protected:
	void frame(double delta) override {
		bool alive = false;
		for (Airborne& one : flights_) {
			if (!one.live) continue;
			alive = true;
			one.share += delta / one.seconds;
			one.live = one.share < 1;
			if (!one.live) owner_.landed(one.flight, one.to);
		}
		for (Ring& ring : rings_) {
			// Asked before it ages, so a ring that ends now still causes the redraw that wipes it
			// away; flights set alive before they land for the same reason.
			alive |= ring.live();
			ring.age += delta;
		}
		if (alive) redraw();
	}

	void draw(Canvas& canvas) override {
		for (const Ring& ring : rings_)
			if (ring.live()) canvas.ring(ring.at, ring.radius(), ring.tint.with_alpha(0.85 * (1 - ring.open())), 5 * ring.size * (1 - ring.open()) + 1);
		canvas.set_blend(Material::ADD);
		for (const Airborne& one : flights_)
			if (one.live) draw_trail(canvas, one);
		for (const Ring& ring : rings_)
			if (ring.live()) draw_glow(canvas, ring.at, 2.8 * ring.radius(), ring.tint.with_alpha(0.45 * std::pow(1 - ring.open(), 2)));
		for (const Airborne& one : flights_)
			if (one.live) draw_glow(canvas, one.at(one.share), 5.2 * one.radius(), one.flight.tint.with_alpha(0.55));
		canvas.set_blend(Material::MIX);
		for (const Airborne& one : flights_)
			if (one.live) draw_coin(canvas, one);
	}

private:
	WinFx& owner_;
	std::array<Airborne, FLIGHTS> flights_{};
	std::array<Ring, RINGS> rings_{};
	size_t next_ring_ = 0;
	Random random_{5};

	static constexpr double TRAIL = 0.2;    // share of the way
	static constexpr double TUMBLES = 1.5;  // on the way

	// Bright along its middle, and thinner and fainter the longer ago.
	static void draw_trail(Canvas& canvas, const Airborne& one) {
		constexpr int PIECES = 12;
		std::vector<Vec2> points;
		std::vector<Color> colors;
		std::vector<uint32_t> indices;
		Vec2 across(0, 0);
		for (int k = 0; k <= PIECES; ++k) {
			const double back = TRAIL * k / PIECES, left = 1 - static_cast<double>(k) / PIECES;
			const Vec2 at = one.at(std::max(0.0, one.share - back)), older = one.at(std::max(0.0, one.share - back - TRAIL / PIECES));
			// Where both points fall together, as at the start of a flight, the last direction is
			// kept: a zero vector has none to normalise.
			if (glm::distance(at, older) > 0.01) across = normalized(Vec2(at.y - older.y, older.x - at.x));
			const Vec2 half = across * (0.9 * one.radius() * (0.25 + 0.75 * left));
			points.insert(points.end(), {at - half, at, at + half});
			for (double alpha : {0.0, 0.8 * left, 0.0}) colors.push_back(one.flight.tint.with_alpha(alpha));
			if (k == 0) continue;
			const uint32_t now = 3 * k, last = now - 3;
			// Three points a row make two quads between this row and the last. For k = 1 the
			// triangles are 0 1 3, 3 1 4 and 1 2 4, 4 2 5.
			for (uint32_t side : {0u, 1u})
				indices.insert(indices.end(), {last + side, last + side + 1, now + side, now + side, last + side + 1, now + side + 1});
		}
		canvas.triangles(points, colors, indices);
	}

	// The coin itself, tumbling.
	static void draw_coin(Canvas& canvas, const Airborne& one) {
		constexpr int SIDES = 24;
		// The cosine runs through 1.5 turns from 1 to -1, so the coin starts and lands flat and
		// stands on edge three times, at 1/6, 1/2 and 5/6 of the way. Its height stops at 15 % of
		// its width, and its dark edge shows more the thinner it gets.
		const double radius = one.radius(), lean = std::cos(TUMBLES * TAU * one.share);
		const Vec2 at = one.at(one.share), radii(radius, radius * std::max(std::abs(lean), 0.15)), edge(0, 0.22 * radius * (1 - std::abs(lean)));
		canvas.ellipse(at + edge, radii, one.flight.tint.darkened(0.45));
		canvas.ellipse(at, radii, lerp(one.flight.tint, WHITE, 0.35));
		std::vector<Vec2> points, uv;
		for (int i = 0; i < SIDES; ++i) {
			const Vec2 out(std::cos(TAU * i / SIDES), std::sin(TAU * i / SIDES));
			points.push_back(at + out * radii * 0.88);
			uv.push_back(Vec2(0.5) + out * 0.42);
		}
		const double shine = 1 + 0.5 * std::abs(lean);
		canvas.polygon(points, uv, CoinLook::face(one.flight.kind), Color(shine, shine, shine));
		canvas.ellipse(at - Vec2(0.3, 0.35) * radii, radii * 0.22, {1.0, 1.0, 0.9, 0.7});
	}
};

// ---- The chip

class WinFx::Chip : public Panel {
public:
	Chip() : Panel(ground()), sum_(add(UiKit::label("0", 64, WHITE))) {
		TextStyle style = sum_.style();
		style.outline = 10;
		style.outline_color = BLACK.with_alpha(0.85);
		sum_.set_style(style);
		UiKit::mute(*this);
		set_visible(false);
	}

	void pay(const Vec2& at, int64_t value, const Color& tint) {
		// A payout within 0.4 s of the last joins its sum and stays where that one began; a later
		// one starts anew, even while the old chip is still up. The first value shows at once,
		// further ones count up.
		if (!visible() || idle_ > TOGETHER) {
			sum_value_ = 0;
			shown_ = static_cast<double>(value);
			at_ = at;
		}
		sum_value_ += value;
		idle_ = 0;
		sum_.set_color(lerp(WHITE, tint, 0.45));
		set_alpha(1);
		set_visible(true);
		show();
	}

	// With the middle at 360 and room 200, a chip at 300 goes to 160 and one at 600 stays. A new
	// sum brings its own place, so this has to be asked again.
	void step_aside(double room) {
		const float middle = Page::size().x / 2;
		at_.x = at_.x < middle ? std::min<float>(at_.x, middle - room) : std::max<float>(at_.x, middle + room);
	}

protected:
	void frame(double delta) override {
		if (!visible()) return;
		idle_ += delta;
		const double left = static_cast<double>(sum_value_) - shown_;
		// With 100 left and a frame of 0.02 s it gains 10; the floor of 1 makes it arrive instead
		// of only getting nearer.
		shown_ = move_toward(shown_, static_cast<double>(sum_value_), std::max(left, 1.0) * delta / CATCH_UP);
		at_.y -= static_cast<float>(DRIFT * delta);
		show();
		set_alpha(clamped(1 - (idle_ - STAYS) / FADES, 0, 1));
		set_visible(idle_ < STAYS + FADES);
	}

private:
	static constexpr double TOGETHER = 0.4, STAYS = 0.9, FADES = 0.3, CATCH_UP = 0.2;  // seconds
	static constexpr double DRIFT = 40;  // upward, a second

	Label& sum_;
	int64_t sum_value_ = 0;
	double shown_ = 0, idle_ = 0;
	Vec2 at_{0, 0};  // of its middle

	static BoxStyle ground() {
		BoxStyle made = UiKit::plate(BLACK.with_alpha(0.55), WHITE.with_alpha(0.14), 14, 3, 0);
		made.margins.left = made.margins.right = 18;
		return made;
	}
	void show() {
		sum_.set_text(std::to_string(rounded(shown_)));
		shrink();
		set_position(at_ - size() / 2.0f);
	}
};

// ---- All of it

WinFx::WinFx() : CanvasLayer("WinFx", 6), veil_(make<Veil>()), sky_(make<Sky>(*this)), chip_(make<Chip>()) {}

// Looks two levels up and keeps the answer; while there is none it looks again on each call, so a
// Hud that joins later is found.
Hud* WinFx::hud() const {
	if (!hud_ && parent() && parent()->parent()) hud_ = parent()->parent()->child_of_kind<Hud>();
	return hud_.get();
}

Vec2 WinFx::bank_position() const {
	if (const Hud* shown = hud()) return shown->bank_position();
	return Page::size() * Vec2(0.84, 0.1);
}

bool WinFx::launch(const Flight& flight) { return sky_.launch(flight); }
void WinFx::payout(const Vec2& at, int64_t value, const Color& tint) { chip_.pay(at, value, tint); }
bool WinFx::chip_visible() const { return chip_.visible(); }
void WinFx::clear_middle(double room) { chip_.step_aside(room); }
void WinFx::wash(const Wash& wash) { veil_.begin(wash); }
bool WinFx::is_busy() const { return veil_.visible(); }

void WinFx::pop(const Vec2& at, const Color& tint, double size) {
	if (Hud* shown = hud()) shown->pulse_quota(tint, size);
	else sky_.ring(at, tint, size);
}
