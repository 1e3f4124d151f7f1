/*
 * Puts the app into another form for a bench, by name, and back again. turn() finds the row of a
 * name and calls its function, which changes nodes of the tree or static values and notes on undo_
 * how to restore what it found. undo() works that list off from its end, so a value that two
 * switches changed comes back to the first one found. A new switch has to read the old value
 * before it changes it, or undo() would restore the new one. thin_coins() notes nothing: its coins
 * and its coin_cap stay changed.
 */
#include "src/bench/bench_switches.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/workers.h"
#include "engine/canvas/item.h"
#include "engine/geometry/screen.h"
#include "engine/physics/world.h"
#include "engine/sound/buses.h"
#include "src/bench/figures.h"
#include "src/common/display_rate.h"
#include "src/common/phone_bench.h"
#include "src/looks/coin_look.h"
#include "src/looks/light_show.h"
#include "src/pusher/looks/coin_field.h"
#include "src/pusher/looks/stage.h"
#include "src/pusher/rules/machines/machine_layout.h"
#include "src/pusher/sound/sfx.h"

using Self = BenchSwitches;

// The true at the end of a row is table_only. A row needs it when its function reaches table() or
// the stage without a check, since both go through pusher_, which is null in a game run; turn()
// looks at the flag before it calls the function.
const std::vector<BenchSwitches::Row> BenchSwitches::ROWS = {
	{"no2d", [](Self& s) { s.each<CanvasLayer>([&](CanvasLayer& layer) { s.hide(layer); }); }},
	{"noshadow", [](Self& s) { s.each<Light>([&](Light& light) {
		// Lights that cast no shadow are passed over, so that undo() does not give them one.
		if (!light.casts_shadow) return;
		light.casts_shadow = false;
		s.undo_on(light, [](Light& light) { light.casts_shadow = true; });
	}); }},
	{"noglow", [](Self& s) { s.no_glow(); }},
	{"nolightshow", [](Self& s) { s.each<LightShow>([&](LightShow& show) {
		// has_frames() is read here, ahead of the set_frames(false) below; the other way round
		// undo() would leave the show stopped.
		s.undo_on(show, [before = show.has_frames()](LightShow& show) { show.set_frames(before); });
		show.set_frames(false);
	}); }},
	{"nolights", [](Self& s) { s.each<Light>([&](Light& light) {
		if (light.kind != Light::SUN) s.hide(light);
	}); }},
	{"noroom", [](Self& s) { s.hide_room(); }, true},
	{"nosound", [](Self& s) { s.each<Sfx>([&](Sfx& sfx) {
		s.undo_on(sfx, [before = sfx.silent()](Sfx& sfx) { sfx.set_silent(before); });
		sfx.set_silent(true);
	}); }},
	{"noreverb", [](Self& s) { s.no_reverb(); }},
	{"msaaoff", [](Self& s) { s.change(World::samples, 0); }},
	{"msaa4", [](Self& s) { s.change(World::samples, 4); }},
	{"half3d", [](Self& s) { s.change(World::scale, World::scale / 2); }},
	{"full3d", [](Self& s) { s.change(World::scale, 1.0); }},
	{"no3d", [](Self& s) { s.change(World::shown, false); }},
	{"frozen", [](Self& s) { s.no_physics(); }},
	{"nodraw", [](Self& s) {
		// Where no cap is set, 120 holds while nothing is drawn, and target_ms() answers 1000 /
		// 120 = 8.33 ms instead of going by the display. A cap that is already there stays.
		if (Screen::most_frames == 0) s.change(Screen::most_frames, 120);
		s.change(Screen::drawing, false);
	}},
	{"fps60", [](Self& s) { s.change(Screen::most_frames, 60); }},
	{"coins=subtle", [](Self& s) { s.coin_look("subtle"); }},
	{"coins=plain", [](Self& s) { s.coin_look("plain"); }},
	{"coins=full", [](Self& s) { s.coin_look("full"); }},
	{"coins=mirror", [](Self& s) { s.coin_look("mirror"); }},
	{"workers2", [](Self& s) { s.leave_workers(2); }},
	{"workers1", [](Self& s) { s.leave_workers(1); }},
	{"nocontacts", [](Self& s) { s.no_contacts(); }, true},
	{"freezeall", [](Self& s) { s.freeze_coins(); }, true},
	{"ticks30", [](Self& s) {
		// The tree is held by reference, so undo() has to run while it still exists.
		s.undo_.push_back([&tree = s.tree(), before = s.tree().ticks_per_second()] { tree.set_ticks_per_second(before); });
		s.tree().set_ticks_per_second(30);
	}},
	{"coins180", [](Self& s) { s.thin_coins(180); }, true},
	{"coins120", [](Self& s) { s.thin_coins(120); }, true},
	{"nocoins", [](Self& s) { s.each<CoinField>([&](CoinField& field) { s.hide(field); }, &s.table()); }, true},
	{"unlitcoins", [](Self& s) { s.plain_coins(); }, true},
	{"noglass", [](Self& s) { s.hide_in_parts({"Glass"}); }, true},
	{"nobed", [](Self& s) { s.hide_in_parts(s.table().layout->bed_parts); }, true},
	{"nocabinet", [](Self& s) { s.hide_cabinet(); }, true},
	{"nosky", [](Self& s) { s.no_sky(); }},
	{"hz60", [](Self& s) { s.ask_for_rate(60); }},
	{"hz90", [](Self& s) { s.ask_for_rate(90); }},
	{"nohint", [](Self& s) { s.each<DisplayRate>([&](DisplayRate& rate) {
		rate.stop_hint();
		s.undo_on(rate, [](DisplayRate& rate) { rate.start_hint(); });
	}); }},
	{"governed", [](Self& s) { s.govern(); }},
};

std::vector<std::string> BenchSwitches::names() {
	std::vector<std::string> names;
	for (const auto* rows : {&ROWS, &LOOKS})
		for (const Row& row : *rows) names.push_back(row.name);
	return names;
}

bool BenchSwitches::known(const std::string& name) {
	// "base" needs no row, and whatever begins with "stop-" passes whether or not a node of that
	// name exists.
	return name == "base" || name.starts_with("stop-") || std::ranges::count(names(), name) > 0;
}

void BenchSwitches::turn(const std::string& name) {
	if (name.starts_with("stop-")) return stop(name.substr(5));
	for (const auto* rows : {&ROWS, &LOOKS})
		for (const Row& row : *rows) {
			if (row.name != name) continue;
			if (!row.table_only || pusher_) return row.turn(*this);
			return Log::line(Text::filled("QUORVALE_BENCH switch %s is about the coin pusher's table; it does nothing for game=%s", name, game_));
		}
	// Reached when no row has the name. A look beyond those listed is handed on as it stands, and
	// coin_look() logs the known ones if it is refused.
	if (name.starts_with("coins=")) coin_look(name.substr(6));
}

void BenchSwitches::undo() {
	// With nodraw and then fps60 turned on and no cap at first, most_frames goes 0, 120, 60 and
	// comes back by way of 120 to 0.
	while (!undo_.empty()) {
		undo_.back()();
		undo_.pop_back();
	}
}

// ---- What is seen

void BenchSwitches::hide_drawn(Node& parent) {
	// Direct children only, and of these only what is Drawn; other nodes among them are not
	// touched.
	for (const auto& child : parent.children())
		if (auto* drawn = dynamic_cast<Drawn*>(child.get())) hide(*drawn);
}

// Parts are direct children of the table, chosen by how their names begin. The part itself is not
// hidden, only what hide_drawn() finds in it.
void BenchSwitches::hide_in_parts(const std::vector<std::string>& beginnings) {
	for (const auto& part : table().children())
		if (std::ranges::any_of(beginnings, [&](const std::string& beginning) { return part->name().starts_with(beginning); })) hide_drawn(*part);
}

void BenchSwitches::hide_child(Node* parent, const char* name) {
	// No parent, no such child or a child that is not Spatial: nothing happens. So hide_cabinet()
	// may pass a pusher's body that is null.
	if (auto* child = parent ? dynamic_cast<Spatial*>(parent->child(name)) : nullptr) hide(*child);
}

void BenchSwitches::hide_room() {
	hide_drawn(*pusher_->stage);
	for (const char* neighbour : {"Crane", "Roller"}) hide_child(pusher_->stage, neighbour);
}

void BenchSwitches::hide_cabinet() {
	hide_child(&table(), "Decor");
	hide_child(&table(), "Tray");
	for (const Table::Drive& pusher : table().pushers) hide_child(pusher.body.get(), "Decor");
}

void BenchSwitches::no_glow() {
	each<World>([&](World& world) {
		if (world.air.glow <= 0) return;
		undo_on(world, [before = world.air.glow](World& world) { world.air.glow = before; });
		world.air.glow = 0;
	});
}

void BenchSwitches::no_sky() {
	each<World>([&](World& world) {
		Air& air = world.air;
		// The three values are copied into the capture now, because air refers to the world's own
		// Air, which the lines below overwrite.
		undo_on(world, [sky = air.sky, ambient = air.ambient, mirrored = air.reflection_energy](World& world) {
			world.air.sky = sky;
			world.air.ambient = ambient;
			world.air.reflection_energy = mirrored;
		});
		air.sky = nullptr;
		air.ambient = Color(0.3, 0.3, 0.38);
		air.reflection_energy = 0;
	});
}

// ---- Coins

void BenchSwitches::coin_look(const std::string& name) {
	// Noted before the name is tried, since set_look() can change what look() answers.
	undo_.push_back([before = CoinLook::look()] { CoinLook::set_look(before); });
	if (!CoinLook::set_look(name))
		Log::line(Text::filled("QUORVALE_BENCH unknown coin look coins=%s (known: %s)", name, joined(CoinLook::looks())));
}

void BenchSwitches::plain_coins() {
	// One material serves all coins, while each Instances notes its own former one.
	const MaterialRef plain = Material::unlit(Color(1, 0.8, 0.3), Material::OPAQUE);
	each<CoinField>([&](CoinField& field) {
		each<Instances>([&](Instances& coins) {
			undo_on(coins, [before = coins.material](Instances& coins) { coins.material = before; });
			coins.material = plain;
		}, &field);
	}, &table());
}

void BenchSwitches::no_contacts() {
	for (const Ref<Coin>& coin : table().coins) {
		// Places in the list can be null.
		if (!coin) continue;
		undo_on(*coin, [before = coin->reported_contacts()](Coin& coin) { coin.report_contacts(before); });
		coin->report_contacts(0);
	}
}

void BenchSwitches::freeze_coins() {
	for (const Ref<Coin>& coin : table().coins) {
		// A coin that is already frozen gets no entry, or undo() would set it loose.
		if (!coin || coin->frozen()) continue;
		coin->set_frozen(true);
		undo_on(*coin, [](Coin& coin) { coin.set_frozen(false); });
	}
}

// Every other one goes, from the newest on, without having fallen anywhere.
void BenchSwitches::thin_coins(int cap) {
	coin_cap = cap;
	std::vector<Ref<Coin>>& coins = table().coins;
	std::erase_if(coins, [](const Ref<Coin>& coin) { return !coin; });
	// Going down from the end keeps the lower indices valid after an erase. With 400 coins and a
	// cap of 180 the first pass takes all 200 odd places, the second takes 20 more and stops at
	// 180. Index 0 is never taken, so cap must be at least 1 for the loop to end.
	while (std::ssize(coins) > cap)
		for (size_t i = coins.size(); i-- > 0 && std::ssize(coins) > cap;)
			if (i % 2 == 1) {
				coins[i]->free();
				coins.erase(coins.begin() + i);
			}
}

// ---- The engine and the phone

void BenchSwitches::no_reverb() {
	for (int i = 0; i < MasterEffects::count(); ++i) {
		// Effects that are off already are left out, so that undo() turns on only those that were
		// on.
		if (!MasterEffects::on(i)) continue;
		MasterEffects::set_on(i, false);
		undo_.push_back([i] { MasterEffects::set_on(i, true); });
	}
}

void BenchSwitches::no_physics() {
	PhysicsWorld& physics = PhysicsWorld::of(tree());
	// First on the list and so undone last: the table has its old pushers back before physics gets
	// its old state.
	undo_.push_back([&physics, before = physics.running()] { physics.set_running(before); });
	physics.set_running(false);
	if (!pusher_) return;
	// The table sends its pushers on meanwhile; they would jump there, from under their coins.
	undo_on(table(), [before = table().pushers](Table& table) { table.pushers = before; });
}

void BenchSwitches::leave_workers(int count) {
	// Only ever lowers the number: with two threads running, workers2 changes nothing.
	if (Workers::threads() <= count) return;
	undo_.push_back([before = Workers::threads()] { Workers::set_threads(before); });
	Workers::set_threads(count);
}

void BenchSwitches::ask_for_rate(int hz) {
	const auto ask = [this] { each<DisplayRate>([](DisplayRate& rate) { rate.ask(); }); };
	undo_.push_back(ask);  // when the rest is undone
	// Both values are in place before ask() is called below.
	change(Screen::most_frames, hz);
	change(DisplayRate::bench_hz, double(hz));
	ask();
}

void BenchSwitches::govern() {
	// Sets the scale to what it is, only to have it on the undo list: whatever changes it while
	// the part runs, undo() brings this value back. It is noted first, so it is restored after
	// governed is reset and reset_warm() has run.
	change(World::scale, World::scale);
	undo_.push_back([this] { each<DisplayRate>([](DisplayRate& rate) { rate.reset_warm(); }); });
	change(PhoneBench::governed, true);
}

void BenchSwitches::stop(const std::string& name) {
	each<Node>([&](Node& node) {
		// The name may be that of one node or of a class, which stops all nodes of that class. The
		// bench itself is spared, as its own ticks and frames have to go on.
		if (&node == &bench_ || (node.name() != name && node.class_name() != name)) return;
		undo_on(node, [frames = node.has_frames(), ticks = node.has_ticks()](Node& node) {
			node.set_frames(frames);
			node.set_ticks(ticks);
		});
		node.set_frames(false);
		node.set_ticks(false);
	});
}
