#pragma once

#include "engine/base/value.h"

#include <map>
#include <set>

// The part of the boards' rules that nobody can read off the code. Changing a line here begins a new season.
namespace RulesByHand {

// Constants that don't shape play: names, texts, art, colours, layouts of saves, caches.
inline const std::map<std::string, std::set<std::string>> NOT_RULES = {
	{"run", {"State", "NO_DROP", "_SPOT_FIELDS"}},
	{"coin", {"Kind", "Fate"}},
	{"run/house_rules", {"INFO"}},
	{"run/album_sets", {"Finish", "HEADER_ART", "HEADER", "FINISH_NAMES"}},
	{"surprises/kit", {"PIECE_PRIORITY", "Smoother.HOP_SPEED", "Pose"}},
	{"surprises/long_push", {"Stage"}},
	{"surprises/fortune_ticket", {"FORTUNES"}},
	{"surprises/spilled_drink", {"DrinkView.CUP_WIDTH", "DrinkView.CUP_LIFT", "DrinkView.SETTLE"}},
	{"surprises/leaf_blower", {"BlowerView.LEAVES"}},
	{"surprises/popcorn_overflow", {"PopcornView.BURST"}},
	{"surprises/power_flicker", {"FlickerView.COLOURS"}},
	{"surprises/disco_ball", {"DiscoView.COLOURS"}},
	{"surprises/confetti_misfire", {"ConfettiView.TINTS"}},
	{"tall_order/tall_order_game", {"State", "End", "SPOT_VERSION", "SPOT_STATES"}},
	{"vuzaredadarod/butter_machine", {"State"}},
	{"dig/dig_data", {"Creature", "Mood", "Line", "LINE_NAMES", "TIER_NAMES"}},
	{"dig/dig_game", {"State", "TRIP_STATES", "TRIP_FIELDS", "TRIP_EXTRAS"}},
	{"dig/dig_world", {"CUT_CACHE"}},
	{"city/city_data", {"Kind", "NAME_LENGTH", "NAME_HEADS", "NAME_TAILS"}},
	{"picnic/picnic_game", {"State"}},
};

// Values that are variables, as they stand when nobody changed them.
inline const Map STATIC_DEFAULTS = {
	{"run", Map{{"pay_base", 55}, {"pay_step", 8}, {"quota_curve", List{14.0, 10.0, 3.0, 0.5}}}},
	{"dig/dig_world", Map{{"gem_pass", true}}},
};

// Physics that the code sets in place: what is set, and to what. Follows the code by hand. These texts go into
// the fingerprints as they stand: a value keeps its spelling for as long as it keeps its worth.
inline const Map INLINE = {
	{"table", Map{
		{"coin.angular_damp =", "8.0"}, {"held.angular_damp =", "0.4"}, {"grip.friction =", "HouseRules.STICKY_FRICTION"},
		{"grip.rough =", "true"}, {"grip.bounce =", "0.0"}, {"physics.friction =", "friction"}, {"physics.bounce =", "0.05"},
		{"coin.angular_damp =#2", "float(c.adamp)"}, {"coin.linear_damp =", "float(c.ldamp)"},
		{"coin.gravity_scale =", "float(c.grav)"},
	}},
	{"coin", Map{
		{"_magnet_physics.friction =", "1.0"}, {"_magnet_physics.rough =", "true"}, {"_magnet_physics.bounce =", "0.2"},
		{"_magnet_physics.absorbent =", "true"}, {"_physics.friction =", "0.24"}, {"_physics.bounce =", "0.12"},
		{"coin.angular_damp =", "0.4"}, {"coin.mass =", "Things.mass_of(p_thing)"},
		{"coin.mass =#2", "BIG_MASSifbigelse(SHARD_MASSifshardelse1.0)"},
	}},
	{"run/picks", Map{
		{"rubber.friction =", "0.2"}, {"rubber.bounce =", "0.85"},
	}},
	{"surprises/spilled_drink", Map{
		{"_material.friction =", "FRICTION"}, {"_material.bounce =", "0.1"},
	}},
	{"surprises/bowling_ball", Map{
		{"ball.mass =", "MASS"}, {"material.friction =", "0.4"}, {"material.bounce =", "0.05"},
	}},
	{"surprises/ice_cube", Map{
		{"_material.friction =", "FRICTION"}, {"_material.bounce =", "0.1"}, {"cube.mass =", "0.6"}, {"ice.friction =", "0.0"},
		{"ice.bounce =", "0.05"},
	}},
	{"surprises/tiny_ufo", Map{
		{"target.gravity_scale =", "0.0"}, {"target.linear_damp =", "2.0"}, {"target.gravity_scale =#2", "_gravity"},
		{"target.linear_damp =#2", "_damp"},
	}},
	{"jar/jar_table", Map{
		{"glass.friction =", "0.3"}, {"glass.bounce =", "0.05"},
	}},
	{"jar/jar_token", Map{
		{"_material.friction =", "0.35"}, {"_material.bounce =", "0.12"}, {"mass =", "pow(radius/40.0,2.0)"},
		{"gravity_scale =", "GRAVITY_SCALE"}, {"linear_damp =", "0.15"}, {"angular_damp =", "1.2"},
	}},
	{"tall_order/tall_order_game", Map{
		{"glass.friction =", "0.25"}, {"glass.bounce =", "0.15"}, {"paint.friction =", "0.6"}, {"paint.bounce =", "0.1"},
		{"body.mass =", "max(0.2,w)"}, {"body.gravity_scale =", "0.55"}, {"m.friction =", "0.55"}, {"m.bounce =", "0.2"},
	}},
	{"vuzaredadarod/butter_machine", Map{
		{"felt.friction =", "0.9"}, {"felt.bounce =", "0.0"},
	}},
	{"vuzaredadarod/butter_claw", Map{
		{"prong_material.friction =", "0.6"}, {"prong_material.bounce =", "0.0"}, {"prong.mass =", "PRONG_MASS"},
		{"prong.angular_damp =", "0.5"},
	}},
	{"vuzaredadarod/butter_plush", Map{
		{"mass =", "MASS*clamp(radii.x*radii.y*radii.z/0.08,0.6,1.9)"}, {"_material.friction =", "FRICTION"},
		{"_material.bounce =", "0.0"}, {"_material.rough =", "true"}, {"linear_damp =", "0.15"}, {"angular_damp =", "1.6"},
	}},
};

}  // namespace RulesByHand
