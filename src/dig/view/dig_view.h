#pragma once

#include "src/dig/art/dig_art.h"
#include "src/dig/game/dig_game.h"
#include "src/dig/view/fx.h"

class Backdrop;
class BeaconLook;
class CrackLook;
class CreatureLook;
class Darkness;
class DigCamera;
class Earth;
class FindFlash;
class GasLook;
class GrassLine;
class Guide;
class PlugLook;
class RadarLook;
class RigLook;
class RockLook;
class TrapLook;
class WorksLook;

// The dig as one sees it: the claim's tiles, sky and yard above them, the rig and all that lives or falls, and the
// darkness over it. It reads the rules and changes nothing there but the world's `touched`, which it empties. It hears
// the game's signals for whatever only looks; the screen calls the effects for the rest.
//
// The rules speak of tiles, the view of world pixels, T to the tile. What stands at a point of the world is seen at
// `point - corner()`.
class DigView : public Node {
public:
	static constexpr double T = DigArt::TILE;
	static Vec2 middle(int c, int r) { return Vec2(c + 0.5, r + 0.5) * T; }  // of a tile

	// The game must outlive it. Where a trip goes on, call the game's `show_held` afterwards.
	explicit DigView(DigGame& game);

	DigGame& game;

	double share() const;     // of the game's step that has passed: what moves is drawn between its last two places
	Vec2 rig_px() const;      // the rig's centre, so drawn
	Vec2 corner() const;      // the point of the world in the screen's top left corner
	static Vec2 screen();     // its size
	void snap();              // nothing is on its way any more: after a tow, a ride, a new claim
	Map sight() const;        // what the camera shows, to be kept with a trip
	void show_again(const Map& sight);  // as one comes back to it
	void kick(double shake);  // at least so hard: 0.04 to 1
	int yard_stage() const;   // 0 to 2, by what the rig is worth

	// ---- Effects, thrown and forgotten

	void flash_rig(const Color& color);
	void break_burst(int c, int r, int kind, int layer, int hard = 0);  // the tile as it was; 0 to 3: how hard
	void pickup_glint(int c, int r);
	void find_flash(int c, int r, int find);
	void bite(int hard);
	void land_dust(double speed);
	void gas(int c, int r);
	void boom(int c, int r);
	void rock_hit(int c, int r);
	void sparks_at_bit();
	void wreck_smoke();
	void quake_dust(double strength);

	static bool is_gem(int find);
	static Color find_hue(int find);

	// ---- What stands in an open tile of the old works

	enum { OW_RAIL = 1, OW_LAMP = 2, OW_LIT = 4 };
	static int old_works_at(const DigWorld& world, int c, int r);
	static int tile_hash(int c, int r);  // 0 to 1000002, the same for ever

	// ---- The layers, from the back to the front. Each gets the view as it is made, when those in front of it aren't
	// there yet: keep the reference, and use it from the first frame on.

	DigCamera& camera;
	Backdrop& backdrop;
	Earth& earth;
	GrassLine& grass;
	WorksLook& works;
	BeaconLook& beacon;
	CrackLook& cracks;
	RockLook& rocks;
	TrapLook& traps;
	CreatureLook& creatures;
	RigLook& rig;
	Fx& fx;                   // particles of the world: the darkness covers them
	CanvasLayer& dark_layer;
	Darkness& dark;
	CanvasLayer& glow_layer;  // over the darkness; moves with the world
	RadarLook& radar;
	Fx& air;                  // particles that show in the dark
	GasLook& gases;
	FindFlash& flashes;
	Guide& guide;             // the way home
	PlugLook& plug;

protected:
	void enter() override;
	void frame(double delta) override;

private:
	void hear();
	void update(double delta);
	void take_touched();
	void new_claim();
};
