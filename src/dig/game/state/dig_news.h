#pragma once

#include "engine/tree/signal.h"
#include "src/dig/game/state/dig_state.h"

// What a game tells of, at once and in the middle of a step: who hears it may call back. Tiles are column, row; `changed`
// comes last, for readouts.
struct DigNews {
	Signal<int, int, int, int> dug;                         // its kind and stratum before
	Signal<int, int, int> picked, relic_found, cargo_full;  // find, tile; picked comes after the more particular ones
	Signal<double, DigTrip::Hurt> hurt;                     // wear is gathered for half a second
	Signal<int, int, int> too_hard;                         // the drill's tier it needs
	Signal<int, int> blasted, gas_burst, rock_loose;
	Signal<int, int, bool> rock_landed;  // on the rig
	Signal<double> landed;
	Signal<int> deeper;
	Signal<DigTrip::Wreck> wrecked;
	Signal<> topside, lifted, changed;
	Signal<int, int, int> flawless_picked;
	Signal<int, int> geode_picked;
	Signal<int, int64_t, std::string_view> geode_opened;
	Signal<int, Vec2> gas_released;
	Signal<int, Vec2, double> gas_moved, gas_lit;
	Signal<int> gas_faded;
	Signal<int, int> water_reached, lava_reached;
	Signal<bool> submerged;
	Signal<double> quake_warned;           // seconds
	Signal<double> quake_struck;           // 0 to 1
	Signal<DigTrip::Hurt, double> strain;  // heat or pressure: points a second from now on
	Signal<int> layer_changed;
	Signal<int, int, double, int64_t> cache_opened;  // fuel, cash
	Signal<int, int64_t> job_done;
	Signal<> jobs_changed;
	Signal<int, int64_t> set_whole;
	Signal<DigRecord::Item> item_used;
	Signal<int, int> beacon_set, beacon_used;
	Signal<int64_t> towed;
	Signal<> plug_pulled;
	Signal<int> claim_changed;
	Signal<int, int, Vec2> creature_spawned;
	Signal<int, Vec2, int, int> creature_moved;          // facing, mood
	Signal<int, double, std::string_view> creature_hit;  // kind, amount, "hull" or "lamp"
	Signal<int, int> creature_fled, creature_gone;       // place, kind
	Signal<int, int> burrow_dug;
	Signal<double> lamp_eaten;  // the dimming, 0 to 0.9
	Signal<int, int> trap_armed, trap_sprung;
	Signal<std::string_view, int> cache_gave;
	Signal<int, int> lingered;  // something worth a stop is there
	Signal<int64_t> traded;
	Signal<int> mark_bought;
	Signal<> look_changed;
	Signal<int> honked;
	Signal<int, int, int, double> hollow_breached;  // seconds
	Signal<int, double> hollow_creaked;
	Signal<int, bool> hollow_fell;  // on the rig
	Signal<DigTrip::Shave, double, int64_t> close_shave;
	Signal<std::string_view, int64_t, int> rushed;  // the rush's kind, money, loads left
};
