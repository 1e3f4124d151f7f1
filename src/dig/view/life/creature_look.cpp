/*
 * Follows the creatures in the game's pool and draws a smooth likeness of each. The game's calls
 * start, release or jolt a slot; every frame follow() brings its place, facing and presence up to
 * date, then live() advances its waves and works out how it is posed and tinted. The draw methods
 * only read that result. CreatureGlow reads the same slots from the glow layer, so frame() has to
 * redraw both.
 */
#include "src/dig/view/life/creature_look.h"

#include "src/dig/view/dig_view.h"

namespace {

constexpr double T = DigView::T;

// How each kind moves, for shaders/dig/creature.glsl.
struct Manner {
	double pad, amp, waves, stiff_head, breathe, smoke;
	Vec3 inner, rim;
};
// In the order of the kind numbers, since manner() takes the kind as the index.
const Manner MANNERS[] = {
	{0.12, 0.07, 1.1, 0.9, 0.07, 0, {0.06, 0.3, 0.3}, Vec3(0)},
	{0.1, 0.045, 0.75, 0.35, 0.07, 0, Vec3(0), Vec3(0)},
	{0.1, 0.018, 0.45, 0, 0.025, 1, Vec3(0), {0.45, 0.62, 0.9}},
};
static_assert(std::size(MANNERS) == DigData::CREATURE_KINDS);
// A kind that is not known here looks like a dimmer, as it does in live().
const Manner& manner(int kind) { return MANNERS[kind == DigData::DRIFTER || kind == DigData::BURROWER ? kind : DigData::DIMMER]; }

// Rounds down before the cast, which alone would put -0.5 into tile 0 and not -1.
bool solid_at(const DigWorld& world, const Vec2& tiles) { return world.solid(int(std::floor(tiles.x)), int(std::floor(tiles.y))); }
Color ground_at(const DigWorld& world, const Vec2& pixels) {
	return DigData::stratum_tint(world.layer_at(int(std::floor(pixels.x / T)), int(std::floor(pixels.y / T))));
}
double side(double face) { return face < 0 ? -1 : face > 0 ? 1 : 0; }

}  // namespace

CreatureLook::CreatureLook(DigView& view) : CanvasItem("Creatures"), view_(view) {
	// One material for each slot, because each creature has its own phase and manner.
	for (MaterialRef& material : materials_) material = std::make_shared<Material>("dig/creature");
	set_frames(false);
}

void CreatureLook::enter() { glow_ = view_.glow_layer.make<CreatureGlow>(*this); }

void CreatureLook::spawned(int i, int kind, const Vec2& at) {
	if (i < 0 || i >= N) return;
	Beast& beast = beasts_[i];
	// A slot still in use keeps its phase, so the waves don't jump; a free one starts at 1.7 times
	// its number, so that neighbours don't move in step.
	const double phase = beast.on ? beast.phase : 1.7 * i;
	// Everything not named here starts afresh, so presence is 0 and the old trail is gone. The
	// facing comes from the game's own entry, which has to be filled in before this call.
	beast = {.on = true, .kind = kind, .face = double(view_.game.beasts[i].facing), .phase = phase, .at = at * T};
	// Set outright, or a burrower that starts in rock would first show as if in the open.
	beast.open = solid_at(*view_.game.world, at) ? 0 : 1;
	const Manner& how = manner(kind);
	materials_[i]->set("pad", how.pad).set("amp", how.amp).set("waves", how.waves).set("stiff_head", how.stiff_head);
	materials_[i]->set("breathe", how.breathe).set("smoke", how.smoke).set("inner", how.inner).set("rim", how.rim);
	set_frames(true);
}

void CreatureLook::gone(int i, int) {
	// The slot stays on until follow() has faded it out; one that is off stays untouched.
	if (i >= 0 && i < N) beasts_[i].gone = beasts_[i].on;
}

// Of those that could have bitten, the nearest did.
void CreatureLook::hit(int kind, double, std::string_view) {
	Beast* biter = nullptr;
	const Vec2 rig = view_.rig_px();
	// Squared, which is enough to compare distances.
	const auto far = [&](const Beast& beast) { return glm::dot(beast.at - rig, beast.at - rig); };
	for (Beast& beast : beasts_)
		if (beast.on && !beast.gone && beast.kind == kind && (!biter || far(beast) < far(*biter))) biter = &beast;
	if (!biter) return;
	biter->hit = 1;
	if (kind == DigData::DRIFTER) view_.fx.splash(rig - Vec2(0, 0.2 * T), {0.75, 0.92, 1}, 8);
	if (kind == DigData::BURROWER) view_.fx.burst(biter->at, {0.75, 0.62, 0.44}, 12, 520, 0.8);
}

void CreatureLook::burrowed(int c, int r) {
	const Color tint = DigData::stratum_tint(view_.game.world->layer_at(c, r));
	view_.fx.burst(DigView::middle(c, r), tint, 10, 380, 0.85);
	view_.fx.dust(DigView::middle(c, r), tint.darkened(0.35), 2);
}

void CreatureLook::at_once() {
	for (Beast& beast : beasts_)
		if (beast.on && !beast.gone) beast.presence = 1;
	// A step of no time puts place, pose and tint right for the next picture.
	frame(0);
}

void CreatureLook::frame(double delta) {
	t_ += delta;
	// Asked before the creatures are followed, so frames go on for one more round after the last
	// has faded.
	const bool any = std::ranges::any_of(beasts_, &Beast::on);
	for (int i = 0; i < N; ++i)
		if (beasts_[i].on && follow(i, delta)) live(i, delta);
	set_frames(any);
	redraw();
	if (glow_) glow_->redraw();
}

bool CreatureLook::follow(int i, double delta) {
	Beast& beast = beasts_[i];
	const DigTrip::Beast& real = view_.game.beasts[i];
	// Without an entry in the game it drifts on at its last speed; from full presence it is gone
	// in about 0.7 seconds. Then the slot is free.
	if (beast.gone || !real.live) {
		beast.at += beast.v * delta;
		beast.presence -= 1.4 * delta;
		return beast.on = beast.presence > 0;
	}
	// Between the last two places of the game, by the share of the tick that has passed.
	const Vec2 at = lerp(real.prev, real.at, view_.share()) * T;
	// The speed is smoothed, as it sets the pace of the waves and the drift at the end. A step of
	// 0, as at_once() makes, would divide by zero.
	if (delta > 0) beast.v += ((at - beast.at) / delta - beast.v) * (1 - std::exp(-6 * delta));
	beast.at = at;
	beast.presence = std::min(1.0, beast.presence + 1.6 * delta);
	beast.face = move_toward(beast.face, real.facing, 4 * delta);
	return true;
}

void CreatureLook::live(int i, double delta) {
	Beast& beast = beasts_[i];
	const DigTrip::Beast& real = view_.game.beasts[i];
	// One that is let go flees, whatever its last mood was.
	const int mood = beast.gone || !real.live ? int(DigData::FLEEING) : real.mood;
	const double speed = glm::length(beast.v) / T, quick = mood == DigData::HUNTING ? 1.8 : mood == DigData::FLEEING ? 2.6 : 1;
	beast.hit = std::max(0.0, beast.hit - 2.5 * delta);
	beast.tick -= delta;
	switch (beast.kind) {
	case DigData::DRIFTER:
		// Adds to the phase by the present pace, so a change of speed or mood bends the waves but
		// doesn't make them jump. A hunting drifter at 1 tile a second gains 5.4 * 1.8 = 9.72 a
		// second.
		beast.phase += delta * (2.4 + 3 * speed) * quick;
		drifter(i);
		break;
	case DigData::BURROWER:
		// Takes 0.4 seconds from rock to air.
		beast.open = move_toward(beast.open, solid_at(*view_.game.world, beast.at / T) ? 0 : 1, 2.5 * delta);
		beast.phase += delta * (2 + 2.5 * speed) * quick;
		burrower(i);
		break;
	default:
		beast.phase += delta * 1.1 * quick;
		dimmer(i);
	}
	materials_[i]->set("phase", beast.phase);
}

// The creature keeps this width inside the room that the shader leaves around it.
void CreatureLook::pose(Beast& beast, double width, double lift) {
	const TextureRef picture = DigArt::creature(beast.kind);
	const double ratio = picture ? double(picture->height()) / picture->width() : 0.6, room = 1 - 2 * manner(beast.kind).pad;
	beast.middle = beast.at + Vec2(0, lift);
	beast.size = Vec2(1, ratio) * (width / room);
	// The sign mirrors the picture and the width stays at 0.12 or more: a face of -0.05 gives
	// -0.12.
	beast.scale = Vec2(beast.face == 0 ? 1 : side(beast.face) * std::max(0.12, std::abs(beast.face)), 1);
	beast.angle = 0;
}

void CreatureLook::drifter(int i) {
	Beast& beast = beasts_[i];
	pose(beast, 0.95 * T, 0.05 * T * std::sin(1.4 * t_ + i));
	// A bite throws it a quarter tile forward, and it slides back as `hit` falls.
	beast.middle.x += beast.hit * 0.25 * T * side(beast.face);
	beast.tint = {0.86, 0.97, 1, 0.86 * beast.presence};
}

void CreatureLook::burrower(int i) {
	Beast& beast = beasts_[i];
	pose(beast, 1.55 * T, 0.1 * T);
	const double chomp = 1 + 0.05 * std::sin(2.3 * beast.phase) + 0.12 * beast.hit;
	// What it gains in width it loses in height, so the area stays the same.
	beast.scale *= Vec2(chomp, 1 / chomp);
	const Color ground = ground_at(*view_.game.world, beast.at);
	// In rock it takes on the darkened colour of the ground, in the open its own.
	beast.tint = lerp(ground.darkened(0.5), WHITE, beast.open).with_alpha(lerp(0.85, 1, beast.open) * beast.presence);
	if (beast.tick > 0 || beast.gone) return;
	beast.tick = 0.25;
	if (beast.open > 0.5) return;  // air doesn't crack
	// The oldest of six marks is overwritten. At one every 0.25 seconds that takes 1.5 seconds,
	// just when tunnel() stops showing it; a shorter tick needs a longer TRAIL.
	beast.trail[beast.next_mark] = {beast.at, t_};
	beast.next_mark = (beast.next_mark + 1) % TRAIL;
	// Grains fall during three tenths of each round of the phase, so they come in bouts.
	if (floor_mod(beast.phase, 3.0) < 0.9)
		view_.fx.sift(beast.at + Vec2(view_.fx.rand(-0.4, 0.4), 0.3) * T, ground.lightened(0.2));
}

void CreatureLook::dimmer(int i) {
	Beast& beast = beasts_[i];
	pose(beast, 1.7 * T, -0.35 * T);
	beast.middle.x += beast.hit * 0.3 * T * side(beast.face);
	beast.angle = 0.04 * std::sin(0.8 * t_ + 2 * i);
	beast.tint = WHITE.with_alpha(beast.presence);
	if (beast.tick > 0) return;
	beast.tick = 0.18;
	// The puff leaves at its back, opposite to where it faces.
	view_.fx.dust(beast.at + Vec2(-0.4 * side(beast.face), view_.fx.rand(-0.6, 0.3)) * T, {0.02, 0.02, 0.03}, 1);
}

void CreatureLook::draw(Canvas& canvas) {
	for (int i = 0; i < N; ++i) {
		// Dimmers are left to CreatureGlow, or they would be drawn twice.
		if (!beasts_[i].on || beasts_[i].kind == DigData::DIMMER) continue;
		if (beasts_[i].kind == DigData::BURROWER) tunnel(canvas, i);
		else sprite(canvas, i);
	}
}

void CreatureLook::sprite(Canvas& canvas, int i) const {
	const Beast& beast = beasts_[i];
	canvas.push(beast.placement());
	canvas.set_material(materials_[i]);
	canvas.picture(DigArt::creature(beast.kind), {beast.size * -0.5, beast.size}, beast.tint);
	// Back to the plain material, or what is drawn next would wave along.
	canvas.set_material(nullptr);
	canvas.pop();
}

void CreatureLook::tunnel(Canvas& canvas, int i) const {
	const Beast& beast = beasts_[i];
	const auto lay = [&](const Vec2i& cell, const Vec2& at, const Vec2& size, double angle, const Color& color) {
		canvas.push(Transform2D::of(at, angle));
		DigArt::effect(canvas, cell, {0, 0}, size, color);
		canvas.pop();
	};
	for (int k = 0; k < TRAIL; ++k) {
		const double age = t_ - beast.trail[k].since;
		// Marks never set start at -99, so they are too old from the outset.
		if (age > 1.5) continue;
		// Size and angle depend on the slot and the mark's number alone, so a crack keeps its
		// shape while it fades.
		const double side = T * (0.7 + 0.25 * ((i + k) % 3));
		lay(DigArt::CRACK, beast.trail[k].at, Vec2(side), 1.9 * k + i, WHITE.with_alpha(0.75 * (1 - age / 1.5) * beast.presence));
	}
	const double hidden = beast.presence * (1 - beast.open);
	// In the open there is no bulge, just the creature and its last cracks.
	if (hidden <= 0.01) return sprite(canvas, i);
	// Below 1 pixel a second the speed gives no reliable direction, so the facing has to do.
	const Vec2 way = glm::length(beast.v) > 1 ? normalized(beast.v) : Vec2(side(beast.face), 0);
	const double pulse = 1 + 0.12 * std::sin(1.6 * beast.phase);
	const Vec2 size(1.9 * T * pulse, 1.2 * T / pulse);
	// The order makes the bulge: a shadow to the lower right, the creature, then light to the
	// upper left and a crack along its way on top.
	lay(DigArt::GLOW, beast.at + Vec2(0.12, 0.16) * T, size, 0, BLACK.with_alpha(0.85 * hidden));
	sprite(canvas, i);
	lay(DigArt::GLOW, beast.at - Vec2(0.1, 0.12) * T, size * 0.8, 0, {1, 0.94, 0.82, 0.6 * hidden});
	lay(DigArt::CRACK_HEAVY, beast.at - Vec2(0, 0.12) * T, size * Vec2(0.7, 0.7 * 0.45), std::atan2(way.y, way.x),
		WHITE.with_alpha(0.7 * hidden));
}

void CreatureGlow::draw(Canvas& canvas) {
	const auto glow = [&](const Vec2& at, double size, const Color& color) { DigArt::effect(canvas, DigArt::GLOW, at, Vec2(size), color); };
	for (int i = 0; i < CreatureLook::N; ++i) {
		const CreatureLook::Beast& beast = look_.beasts_[i];
		if (!beast.on) continue;
		if (beast.kind == DigData::DRIFTER)
			glow(beast.middle + Vec2(0.12 * T * beast.face, 0), T * (1.1 + 0.1 * std::sin(0.6 * beast.phase)),
				{0.45, 0.95, 0.9, 0.2 * beast.presence});
		if (beast.kind != DigData::DIMMER) continue;
		look_.sprite(canvas, i);
		const DigTrip::Beast& real = look_.view_.game.beasts[i];
		// The placement carries the point along, so the mouth stays in place as the picture turns,
		// tilts or lunges.
		const Vec2 mouth = beast.placement() * (beast.size * Vec2(0.33, -0.2));
		// Burns at full strength while it hunts, at about a third otherwise.
		glow(mouth, 0.5 * T, {1, 0.6, 0.3, 0.45 * beast.presence * (real.live && real.mood == DigData::HUNTING ? 1 : 0.35)});
	}
}
