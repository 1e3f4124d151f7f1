/*
 * Feeds the shader that darkens the screen. The constructor sets what stays the same, update eases
 * the darkness and the lamp's loss toward their goals and sets what changes with the rig and the
 * camera, and draw lays one rectangle over the screen. Positions are handed over relative to the
 * view's corner.
 */
#include "src/dig/view/darkness.h"

#include "engine/ui/page.h"
#include "src/dig/view/dig_view.h"
#include "src/dig/view/earth.h"
#include "src/dig/view/life/plug_look.h"
#include "src/dig/view/rig/rig_look.h"

static constexpr double T = DigView::T;

Darkness::Darkness(const DigView& view)
	: CanvasItem("Darkness"), material(std::make_shared<Material>("dig/dark")), view_(view) {
	const DigMaps& maps = view.earth.maps;
	material->set("map", maps.tiles).set("light", maps.light).set("rock", maps.rock).set("finds", DigArt::finds());
	material->set("tile", T).set("claim", Vec2(DigData::COLS, DigData::ROWS)).set("ramp", RAMP * T).set("glow", GLOW * T);
	Page::resized.connect(*this, &Darkness::redraw);
}

void Darkness::at_once() {
	// Below 0 means that no darkness is known yet, so update takes its goal at once.
	dark_ = -1;
	eaten_ = eaten_goal_ = view_.game.lamp_dim;
}

void Darkness::update(double delta) {
	const DigGame& game = view_.game;
	const int layer = game.world->layer_at(game.col(), game.row());
	constexpr int HUSH = 10;  // some claims are as dark as this stratum long before it
	const double goal = DigArt::ambient(game.row() >= game.world->twist_rules().dark_row ? HUSH : layer);
	// At 0.25 a second, a step of 0.5 between two strata takes two seconds.
	dark_ = dark_ < 0 ? goal : move_toward(dark_, goal, 0.25 * delta);
	eaten_ = move_toward(eaten_, eaten_goal_, 0.8 * delta);
	const Color tint = DigArt::dark_tint(layer) * DigArt::claim_dark(DigData::claim_look(game.claim));
	const Vec2 corner = view_.corner();
	// The curve darkens early: 0.5 becomes about 0.84. The bound at 0 keeps pow from a negative
	// base, which would give no number.
	material->set("dark", 1 - std::pow(std::max(1 - dark_, 0.0), 2.6)).set("eaten", eaten_).set("flood", view_.plug.strength());
	material->set("tint", Vec3(tint.r, tint.g, tint.b)).set("lamp", game.lamp() * T).set("aim", view_.rig.aim());
	material->set("cam", corner).set("rig", view_.rig_px() - corner).set("surface_y", 0.3 * T - corner.y);
	material->set("screen", view_.screen());
}

void Darkness::draw(Canvas& canvas) {
	canvas.set_material(material);
	canvas.rect({{0, 0}, view_.screen()}, WHITE);
}
