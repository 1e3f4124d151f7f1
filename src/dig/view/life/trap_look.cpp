/*
 * Keeps a small set of trembling timbers and a ring of flying halves, both run by one clock.
 * armed() and sprung() fill them and turn frames on; frame() drops traps the game no longer holds,
 * moves the halves and turns frames off again once nothing is left. Since the clock stands still
 * meanwhile, times are only compared as differences from it.
 */
#include "src/dig/view/life/trap_look.h"

#include "src/dig/view/dig_view.h"

namespace {
constexpr double T = DigView::T;
const Color EARTH(0.5, 0.4, 0.3), TIMBER(0.5, 0.36, 0.22);
}  // namespace

TrapLook::TrapLook(DigView& view) : CanvasItem("Traps"), view_(view) { set_frames(false); }

void TrapLook::armed(int c, int r) {
	// Takes the first free slot; when all are in use, slot 0 is overwritten.
	const auto free = std::ranges::find(traps_, false, &Trap::on);
	(free == traps_.end() ? traps_[0] : *free) = {true, {c, r}, t_};
	view_.fx.dust(Vec2(c + 0.5, r + 0.9) * T, EARTH, 2);
	view_.kick(0.1);
	set_frames(true);
}

void TrapLook::sprung(int c, int r) {
	for (Trap& trap : traps_)
		if (trap.tile == Vec2i(c, r)) trap.on = false;
	const Vec2 middle = DigView::middle(c, r);
	for (int half = 0; half < 2; ++half) {
		// Half 0 gives -0.5: it starts a quarter tile left of the middle, flies left at 70 to 190
		// and spins backwards. Half 1 mirrors that.
		const double side = half - 0.5;
		const Vec2 v(260 * side + view_.fx.rand(-60, 60), view_.fx.rand(-220, -80));
		bits_[next_] = {middle + Vec2(0.5 * T * side, 0), v, 0, 2 * side * view_.fx.rand(3, 6), 1.6, half};
		// With 8 places the ring holds four falls; a fifth replaces the oldest halves.
		next_ = (next_ + 1) % BITS;
	}
	view_.fx.burst(middle, TIMBER, 22, 620, 1.1);
	view_.fx.dust(middle, EARTH, 6);
	view_.kick(0.45);
	set_frames(true);
}

// The game may have cleared it without a fall.
bool TrapLook::held(const Vec2i& tile) const {
	const DigGame& game = view_.game;
	return game.world->kind_at(tile.x, tile.y) == DigData::RIGGED &&
		std::ranges::any_of(game.traps, [&](const DigTrip::Trap& trap) { return trap.live && trap.tile == tile; });
}

void TrapLook::frame(double delta) {
	t_ += delta, sift_ -= delta;
	const bool sifts = sift_ <= 0;
	if (sifts) sift_ = 0.06;
	bool busy = false;
	for (Trap& trap : traps_) {
		trap.on = trap.on && held(trap.tile);
		if (trap.on && sifts) trickle(trap);
		busy = busy || trap.on;
	}
	for (Bit& bit : bits_) {
		if (bit.life <= 0) continue;
		bit.life -= delta;
		bit.v.y += 1700 * delta;
		bit.at += bit.v * delta;
		bit.angle += bit.spin * delta;
		busy = true;
	}
	// A half that runs out in this frame still counts as busy, so one more frame follows.
	set_frames(busy);
	redraw();
}

void TrapLook::trickle(const Trap& trap) {
	const auto foot = [&] { return Vec2(trap.tile.x + view_.fx.rand(0.1, 0.9), trap.tile.y + 1) * T; };
	view_.fx.sift(foot(), EARTH);
	// After 60% of the beat a second, paler trickle warns that the fall is near.
	if (t_ - trap.since > 0.6 * DigData::TRAP_BEAT) view_.fx.sift(foot(), EARTH.lightened(0.25));
}

void TrapLook::draw(Canvas& canvas) {
	for (int i = 0; i < N; ++i)
		if (traps_[i].on) timber(canvas, i);
	for (const Bit& bit : bits_) {
		if (bit.life <= 0) continue;
		const TextureRef beam = DigArt::works(bit.half ? "beam1" : "beam0");
		const Vec2 size(0.62 * T, beam ? 0.62 * T * beam->height() / beam->width() : 0);
		canvas.push(Transform2D::of(bit.at, bit.angle));
		// Opaque until 0.5 s are left, then fading: 0.25 s gives 0.5.
		canvas.picture(beam, {size * -0.5, size}, WHITE.with_alpha(clamped(2 * bit.life, 0, 1)));
		canvas.pop();
	}
}

void TrapLook::timber(Canvas& canvas, int i) const {
	const Trap& trap = traps_[i];
	const double u = clamped((t_ - trap.since) / DigData::TRAP_BEAT, 0, 1);
	// The squared term saves the violence for the end: the amplitude is 2 at first, 4.25 at half
	// the beat and 11 at its end. The index shifts the phase, so that neighbours don't tremble in
	// step.
	const Vec2 shake = Vec2(std::sin(61 * t_ + i), 0.5 * std::sin(47 * t_ + 1.7 * i)) * (2 + 9 * u * u);
	canvas.push(Transform2D::of(DigView::middle(trap.tile.x, trap.tile.y) + shake + Vec2(0, 0.1 * T * u * u),
		0.06 * u * std::sin(23 * t_)));
	canvas.picture(DigArt::fills(), {-0.53 * T, -0.53 * T, 1.06 * T, 1.06 * T}, DigArt::timber(trap.tile.x, trap.tile.y),
		{0.95, 0.92, 0.88});
	DigArt::effect(canvas, u < 0.5 ? DigArt::CRACK : DigArt::CRACK_HEAVY, {0, 0}, Vec2(T), WHITE.with_alpha(0.4 + 0.6 * u));
	canvas.pop();
}
