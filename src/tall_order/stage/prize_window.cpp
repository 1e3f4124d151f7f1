/*
 * Shows the prize on its turntable and plays its way in and out. Three clocks drive this: coming_,
 * falling_ and swinging_ count seconds while their motion runs and are below 0 when it doesn't.
 * show() and drop() start or reset them, and frame() advances them and places the plush anew from
 * the elapsed time. The plush is one node that hangs under the turntable until drop() moves it to
 * this node, and show() brings it back. Landing starts the flap, so the order of the steps in
 * frame() matters.
 */
#include "src/tall_order/stage/prize_window.h"

#include "src/looks/cabinet_text.h"
#include "src/looks/parts.h"
#include "src/prizes/plush/butter_art.h"
#include "src/prizes/prizes.h"
#include "src/tall_order/stage/cabinet_plan.h"
#include "src/tall_order/stage/tall_order_blocks.h"

using namespace CabinetPlan;
using Blocks = TallOrderBlocks;

static constexpr double SCALE = 1.45;        // of the plush in the window
static constexpr double CHUTE_WIDE = 0.52;   // and how wide it is in the chute
static constexpr double DISC = 0.08;         // the turntable's height
static constexpr double HOP_TIME = 0.32, FALL_G = 26, REST_TIME = 1.2, SWING_TIME = 2;
// 1.55, which a fall at FALL_G takes in about 0.35 seconds.
static constexpr double HEAD = WIN_Y1 - WIN_Y0;  // how far above its seat nothing of it is seen

PrizeWindow::PrizeWindow() : Spatial("PrizeWindow") {
	build_window();
	build_chute();
	build_door();
}

// The entry in the list and the returned reference are the same material, so chute_art_ can be
// driven from here and from outside.
MaterialRef PrizeWindow::lamp(int motif, const Vec2& size, double energy) {
	auto made = std::make_shared<Material>("tall_order/art_lightbox");
	made->set("motif", motif).set("size", size).set("energy", energy);
	made->set("low", Blocks::LOW).set("minor", Blocks::MINOR).set("high", Blocks::HIGH);
	return lamps.emplace_back(std::move(made));
}

void PrizeWindow::build_window() {
	const Vec2 size(Game::WELL, WIN_Y1 - WIN_Y0);
	const double middle = (WIN_Y0 + WIN_Y1) / 2;
	Parts::decal(*this, lamp(0, size, 1.15), size, Transform::at({0, middle, WIN_BACK}));

	Spatial& seat = make<Spatial>("Turntable");
	seat.set_position({0, WIN_Y0 + 0.03, (WIN_BACK + FRONT) / 2 - 0.02});
	Kit kit = Kit::cached("tall_order/turntable", 9);
	kit.lathe({{0.62, 0}, {0.66, 0.03}, {0.64, 0.07}, {0.58, DISC}, {0, DISC}}, 48, Surface::trim(GROUP, CHROME, 0.08));
	kit.commit(seat);
	Parts::add_part(seat, Kit::lathe_mesh({{0.66, 0.075}, {0.66, 0.085}, {0.6, 0.085}, {0.6, 0.075}}, 48), Parts::glow(GOLD, 2.2), {0, 0, 0});
	// Only this inner node turns, with the plush on it. The disc is round and can stand still.
	turntable_ = &seat.make<Spatial>("Turning");
	// Without a mesh until show() sets one.
	plush_ = &turntable_->make<MeshNode>("Plush", nullptr, ButterArt::plush_material());

	Parts::add_part(*this, Mesh::box({size.x, size.y, 0.03}),
	                Parts::front_pane({{"tint", Color(0.6, 0.85, 1.0)}, {"marks", 0.5}, {"marks_at", Vec2(-0.6, WIN_Y0 + 0.6)}, {"roof_y", WIN_Y1}}),
	                {0, middle, FRONT - 0.05});
}

void PrizeWindow::build_chute() {
	const Vec2 size(CHUTE_W, CHUTE_HIGH - CHUTE_LOW);
	const double middle = (CHUTE_LOW + CHUTE_HIGH) / 2;
	chute_art_ = lamp(3, size, 0.9);
	Parts::decal(*this, chute_art_, size, Transform::at({CHUTE_X, middle, CHUTE_Z - 0.255}));
	Parts::add_part(*this, Mesh::box({size.x, size.y, 0.025}),
	                Parts::front_pane({{"tint", Color(0.6, 0.9, 1.0)}, {"marks", 0.4}, {"roof_y", CHUTE_HIGH}}), {CHUTE_X, middle, FRONT - 0.03});
}

void PrizeWindow::build_door() {
	const Vec2 size(CHUTE_W, DOOR_HIGH - DOOR_LOW);
	// A dim lamp hides above the opening: its light on the wall behind reaches down to the floor.
	const MaterialRef light = Parts::effect("tall_order/strip_light", {{"color", Color(1.0, 0.7, 0.4) * 0.35}});
	// Centred on the opening's upper edge and twice its height, so the lower half ends exactly at
	// DOOR_LOW: 0.24 - 0.82 = -0.58. The upper part lies behind the chute's picture.
	Parts::decal(*this, light, {size.x, 2 * size.y}, Transform::at({CHUTE_X, DOOR_HIGH, CHUTE_Z - 0.258}));

	flap_ = &make<Spatial>("Flap");
	// The node's origin is the hinge: the sheet and its words hang below it, so turning the node
	// about x swings them from the top edge.
	flap_->set_position({CHUTE_X, DOOR_HIGH - 0.02, FRONT - 0.015});
	const Vec3 sheet(size.x - 0.03, size.y - 0.05, 0.02);
	const MaterialRef smoked = Parts::pane({0, 0, 1}, DOOR_LOW);
	smoked->set("tint", Color(0.3, 0.2, 0.35)).set("face_alpha", 0.2);
	Parts::add_part(*flap_, Mesh::box(sheet), smoked, {0, -sheet.y / 2, 0});
	CabinetText::print(*flap_, "PRIZE", 0.19, size.x - 0.14, GOLD * 1.5, Transform::at({0, -0.16, 0.02}));
	CabinetText::print(*flap_, "PUSH", 0.1, size.x - 0.3, CREAM, Transform::at({0, -0.3, 0.02}));
}

// ---- The plush

Vec3 PrizeWindow::seat() const { return {0, DISC + ButterArt::radii(prize_).y * SCALE * 0.92, 0}; }

double PrizeWindow::slim() const {
	Vec3 low, high;
	plush_->mesh()->bounds(low, high);
	return CHUTE_WIDE / std::max({0.01f, high.x - low.x, high.z - low.z});
}

void PrizeWindow::show(Id animal) {
	// Before the first frame the plush is simply put in its place; later ones drop in.
	const bool window_was_seen = clock_ > 0;
	// Asking again for the prize that is already there must not restart its entry. After a drop
	// the same animal does come in anew.
	if (window_was_seen && animal == prize_ && !dropped_) return;
	prize_ = animal;
	dropped_ = false;
	// Stops whatever was running, also halfway down the chute, and the flap is shut by hand since
	// its clock no longer does it.
	coming_ = falling_ = swinging_ = -1;
	flap_->set_angles({0, 0, 0});
	plush_->set_visible(Prizes::has(animal));
	if (!plush_->visible()) return;
	plush_->set_mesh(ButterArt::plush_mesh(animal));
	if (plush_->parent() != turntable_) plush_->move_to(*turntable_);
	plush_->set_transform({scaled(Basis(1), Vec3(SCALE)), seat()});
	if (!window_was_seen) return;
	coming_ = 0;
	// Puts it up in the head at once, or it could be seen on its seat for one picture.
	come_in(0);
}

// Starts at 0, where a fall ends, with hops of pi / 14, about 0.22 seconds. The first is about
// 0.06 high, and by REST_TIME nothing visible is left.
static double rebound(double since) { return std::abs(std::sin(14 * since)) * std::exp(-7 * since) * 0.12; }

// As slim as it will go down the chute, until it is out of the head.
void PrizeWindow::come_in(double delta) {
	coming_ += delta;
	// The share of HEAD that it has fallen, and the time since it touched the seat, negative while
	// in the air. After 0.2 seconds way is about 0.34, so it is still 1.03 up and has grown by
	// just 0.11 of the difference, as way is squared.
	const double way = FALL_G * coming_ * coming_ / 2 / HEAD, since = coming_ - std::sqrt(2 * HEAD / FALL_G);
	const double scale = since < 0 ? lerp(slim(), SCALE, way * way) : SCALE, above = since < 0 ? HEAD * (1 - way) : rebound(since);
	plush_->set_transform({scaled(Basis(1), Vec3(scale)), seat() + Vec3(0, above, 0)});
	if (since > REST_TIME) coming_ = -1;
}

void PrizeWindow::drop() {
	if (!plush_->visible() || dropped_) return;
	dropped_ = true;
	coming_ = -1;
	falling_ = 0;
	// From here on its place is in this node's space, which hop(), fall() and land() rely on.
	plush_->move_to(*this);
}

void PrizeWindow::frame(double delta) {
	clock_ += delta;
	if (!dropped_) turntable_->set_angles({0, std::sin(0.55 * clock_) * 1.05, 0});
	if (coming_ >= 0) come_in(delta);
	// Before the flap, so that a landing in this frame already moves it.
	if (falling_ >= 0) fall(delta);
	if (swinging_ >= 0) swing_flap(delta);
	// Summed up step by step, so the arrows change speed without a jump when the prize falls.
	chute_run_ += delta * (falling_ >= 0 ? 6 : 0.6);
	chute_art_->set("spin", chute_run_);
}

void PrizeWindow::fall(double delta) {
	// A slow picture must not swallow the hop.
	falling_ += falling_ < HOP_TIME ? std::min(delta, HOP_TIME / 4) : delta;
	if (falling_ < HOP_TIME) return hop(falling_ / HOP_TIME);

	const double time = falling_ - HOP_TIME, from = WIN_Y0 + 0.2, scale = slim();
	const double floor = DOOR_LOW + ButterArt::radii(prize_).y * scale * 0.9, y = from - FALL_G * time * time / 2;
	// y isn't held at the floor, so once it has been reached each later frame comes here too, with
	// the time since the touch.
	if (y <= floor) return land(time - std::sqrt(2 * (from - floor) / FALL_G), floor);
	plush_->set_transform({scaled(turned(Vec3(5 * time, 0.4 * std::sin(7 * time), 2.2 * time)), Vec3(scale)), {CHUTE_X, y, CHUTE_Z}});
}

// Off the turntable and into the column; it grows slim on the way, or it would show through the column's front.
void PrizeWindow::hop(double share) {
	// seat() lies on the turning axis, so the turntable's angle doesn't matter for the start.
	const Vec3 from = static_cast<Spatial*>(turntable_->parent())->position() + seat(), to(CHUTE_X, WIN_Y0 + 0.2, CHUTE_Z - 0.15);
	// The same formula as in frame(). The plush has left the turntable and must carry its angle
	// along, which then fades out.
	const double turn = std::sin(0.55 * clock_) * 1.05;
	plush_->set_transform({scaled(turned(Vec3(0, turn * (1 - share), -0.6 * share)), Vec3(lerp(SCALE, slim(), share * share))),
	                       lerp(from, to, share) + Vec3(0, std::sin(PI * share) * 0.5, 0)});
}

void PrizeWindow::land(double since, double floor) {
	// Starts the flap once. SWING_TIME has to stay longer than REST_TIME, or the flap would finish
	// while this still runs and be pushed again.
	if (swinging_ < 0) swinging_ = 0;
	const Transform rest(scaled(turned(Vec3(-0.15, -0.25, 0)), Vec3(slim())), {CHUTE_X, floor + rebound(since), CHUTE_Z + 0.08});
	// Just the turn is blended, from wherever the tumbling stopped, and it is complete after 1/6
	// second. The place follows the rebound directly.
	plush_->set_transform({blend(plush_->transform(), rest, std::min(1.0, 6 * since)).basis, rest.origin});
	if (since > REST_TIME) falling_ = -1;
}

// Pushed open once, with a rattle.
void PrizeWindow::swing_flap(double delta) {
	swinging_ += delta;
	const double s = swinging_;
	if (s > SWING_TIME) swinging_ = -1;
	// The push is half a sine wave, over after pi / 7, about 0.45 seconds, when min() holds it at
	// 0; the faster second term is the rattle. A negative angle moves the lower edge toward the
	// player: at 0.2 seconds it is about -0.33 radians.
	const double angle = -0.55 * std::sin(std::min(7 * s, PI)) * std::exp(-2.5 * s) - 0.12 * std::sin(16 * s) * std::exp(-4 * s);
	// Exactly 0 at the end, since the fading rattle alone would leave a trace.
	flap_->set_angles({s > SWING_TIME ? 0 : angle, 0, 0});
}
