/*
 * Builds the layers of the picture and keeps them in step with the game. Signals connected in
 * `hear` go straight to the layers, while changed tiles gather in the world's `touched` until the
 * next update. A frame moves the camera first, then hands the touched tiles to the ground and
 * empties the list, then updates ground, darkness and works. A new claim bypasses that list: the
 * ground is painted whole and nothing is eased.
 */
#include "src/dig/view/dig_view.h"

#include "engine/tree/tree.h"
#include "engine/ui/page.h"
#include "src/dig/view/ahead.h"
#include "src/dig/view/backdrop.h"
#include "src/dig/view/darkness.h"
#include "src/dig/view/dig_camera.h"
#include "src/dig/view/earth.h"
#include "src/dig/view/find_flash.h"
#include "src/dig/view/gas_look.h"
#include "src/dig/view/guide.h"
#include "src/dig/view/happenings.h"
#include "src/dig/view/life/creature_look.h"
#include "src/dig/view/life/plug_look.h"
#include "src/dig/view/life/trap_look.h"
#include "src/dig/view/life/works_look.h"
#include "src/dig/view/radar_look.h"
#include "src/dig/view/rig/rig_look.h"
#include "src/dig/view/tile_looks.h"

#include <numeric>

DigView::DigView(DigGame& game)
	: Node("DigView"), game(game), camera(make<DigCamera>(*this)), backdrop(make<Backdrop>(*this)), earth(make<Earth>(*this)),
	  grass(make<GrassLine>(*this)), works(make<WorksLook>(*this)), beacon(make<BeaconLook>(*this)),
	  cracks(make<CrackLook>(*this)), rocks(make<RockLook>(*this)), traps(make<TrapLook>(*this)),
	  creatures(make<CreatureLook>(*this)), rig(make<RigLook>(*this)), fx(make<Fx>("Fx")),
	  dark_layer(make<CanvasLayer>("Dark", 1)), dark(dark_layer.make<Darkness>(*this)),
	  glow_layer(make<CanvasLayer>("Glow", 2, true)), radar(glow_layer.make<RadarLook>(*this)), air(glow_layer.make<Fx>("Air")),
	  gases(glow_layer.make<GasLook>(*this)), flashes(glow_layer.make<FindFlash>()),
	  guide(make<CanvasLayer>("Way", 2, true).make<Guide>(*this)), plug(make<CanvasLayer>("Flood", 3).make<PlugLook>(*this)) {
	make<Happenings>(*this);
	game.world->touched.clear();
	hear();
}

void DigView::enter() {
	// Beasts that live already send no signal now, so they are reported by hand, through the
	// method that `creature_spawned` calls.
	for (int i = 0; i < DigData::CREATURE_POOL; ++i)
		if (const DigTrip::Beast& beast = game.beasts[i]; beast.live) creatures.spawned(i, beast.kind, beast.at);
	snap();
	update(0);
	Ahead::sights(*this);
}

void DigView::hear() {
	game.landed.connect(rig, &RigLook::landed);
	game.gas_released.connect(gases, &GasLook::released);
	game.gas_moved.connect(gases, &GasLook::moved);
	game.gas_faded.connect(gases, &GasLook::faded);
	game.gas_lit.connect(gases, &GasLook::lit);
	game.creature_spawned.connect(creatures, &CreatureLook::spawned);
	game.creature_gone.connect(creatures, &CreatureLook::gone);
	game.creature_hit.connect(creatures, &CreatureLook::hit);
	game.burrow_dug.connect(creatures, &CreatureLook::burrowed);
	game.lamp_eaten.connect(dark, &Darkness::eat_lamp);
	game.trap_armed.connect(traps, &TrapLook::armed);
	game.trap_sprung.connect(traps, &TrapLook::sprung);
	game.plug_pulled.connect(plug, &PlugLook::pulled);
	game.claim_changed.connect(*this, &DigView::new_claim);
	game.hollow_breached.connect(*this, [this](int i) {
		for (const auto& tile : game.world->ring_tiles(i)) game.world->touch(tile.at.x, tile.at.y);
	});
}

Vec2 DigView::screen() { return Page::size(); }
Vec2 DigView::corner() const { return camera.position(); }
void DigView::kick(double shake) { camera.kick(shake); }

// Whoever steps the game by hand sees each step as it is.
double DigView::share() const { return game.running() && game.has_ticks() ? game.tree()->tick_share() : 1; }
// With a share of 0.25, a rig that stepped from 4 to 5 tiles is drawn at 4.25 tiles, then scaled
// to pixels.
Vec2 DigView::rig_px() const { return lerp(game.prev_pos, game.pos, share()) * T; }

void DigView::snap() {
	camera.snap();
	earth.at_once();
	creatures.at_once();
	rig.at_once();
	dark.at_once();
	gases.at_once();
}

Map DigView::sight() const { return camera.sight(); }
void DigView::show_again(const Map& sight) {
	// Comes first, since it acts on the camera too and the kept sight must have the last word.
	snap();
	camera.show_again(sight);
	update(0);
}

int DigView::yard_stage() const {
	// The sum starts at 0.0 to keep the division in fractions. If there were 6 lines of 5 tiers, 8
	// tiers bought would give 0.27 and stage 1, and 18 would give 0.6 and stage 2.
	const double bought = std::accumulate(game.tiers.begin(), game.tiers.end(), 0.0) / (DigData::LINES * DigData::TOP_TIER);
	return bought >= 0.6 ? 2 : bought >= 0.25 ? 1 : 0;
}

void DigView::frame(double delta) {
	camera.follow(delta);
	update(delta);
}

void DigView::update(double delta) {
	take_touched();
	earth.update(delta);
	dark.update(delta);
	works.tick_view();
}

void DigView::take_touched() {
	std::vector<Vec2i>& touched = game.world->touched;
	// Called even with an empty list, because sideways flows that have arrived are ended in there,
	// whether or not a tile changed.
	earth.repaint(touched);
	if (touched.empty()) return;
	if (std::ranges::any_of(touched, [](const Vec2i& tile) { return tile.y == 0; })) grass.redraw();
	touched.clear();
	radar.dirty = works.dirty = true;
}

void DigView::new_claim() {
	game.world->touched.clear();
	earth.new_claim();
	grass.redraw();
	radar.dirty = works.dirty = true;
	dark.eat_lamp(0);
	gases.clear();
	snap();
}

int DigView::tile_hash(int c, int r) {
	// Widened before multiplying: an int would overflow from column 30 on. The absolute value
	// keeps the remainder from going negative. Tile (1, 0) gives 855874.
	return static_cast<int>(std::abs((int64_t(c) * 73856093) ^ (int64_t(r) * 19349663)) % 1000003);
}

int DigView::old_works_at(const DigWorld& world, int c, int r) {
	if (r < 1 || world.kind_at(c, r) != DigData::EMPTY || DigArt::layer_key(world.layer_at(c, r)) != "oldworks") return 0;
	auto timber = [&](int up) {
		// Above the top row counts as empty: seen from row 1, two up would be row -1.
		const int kind = r >= up ? world.kind_at(c, r - up) : DigData::EMPTY;
		return kind == DigData::TIMBER || kind == DigData::RIGGED;
	};
	int found = 0;
	if (world.solid(c, r + 1) && (timber(1) || timber(2))) found |= OW_RAIL;
	// A quarter of the hashes hang a lamp under timber. A second hash, taken 11 columns on,
	// decides whether it is lit: a remainder of 0, about one in three, adds 6 to the flags, others
	// add 2.
	if (timber(1) && tile_hash(c, r) % 4 == 1) found |= tile_hash(c + 11, r) % 3 ? OW_LAMP : OW_LAMP | OW_LIT;
	return found;
}
