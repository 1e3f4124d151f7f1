/*
 * Gives tables their looks. A table being dressed gets its shade, coin field and tray as children
 * first, then whatever its machine's look adds. Coins that come later go to the coin field found
 * among the table's children.
 */
#include "src/pusher/looks/dresser.h"

#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "src/pusher/looks/bumper_look.h"
#include "src/pusher/looks/catcher_look.h"
#include "src/pusher/looks/coin_field.h"
#include "src/pusher/looks/pile_shade.h"
#include "src/pusher/looks/tray.h"
#include "src/pusher/rules/machines/machine_layout.h"

void Dresser::hang_in() {
	static Dresser dresser;
	current = &dresser;
}

MaterialRef Dresser::material(Id part) {
	if (part == "glass") return Parts::glass();
	// The first look that knows the part wins, in the order of the list.
	for (MachineLook* look : MachineLook::all())
		if (MaterialRef found = look->material(part)) return found;
	Log::warning("no machine's looks know the part " + part.text());
	return nullptr;
}

void Dresser::dress(Table& table) {
	if (!has_display()) return;
	table.make<PileShade>(table);
	table.make<CoinField>(*table.layout);
	table.make<Tray>(table);
	if (MachineLook* look = MachineLook::of(table.layout->id)) look->dress(table);
}

void Dresser::coin_added(Table& table, Coin& coin) {
	// Without a display dress() makes no field, so nothing is found and the coin goes undrawn.
	if (auto* field = table.child_of_kind<CoinField>()) field->add(coin);
}

void Dresser::picks_added(Picks& picks) {
	if (!has_display()) return;
	BumperLook::attach(picks);
	CatcherLook::attach(picks);
}
