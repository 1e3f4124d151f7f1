/*
 * Passes the table's questions about looks on to the machines' own looks. hang_in() makes the one
 * Dresser current; material() takes the first look that knows a part, and dress() asks the look of
 * the table's machine.
 */
#include "src/look/dresser.h"

#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "src/machines/machine_layout.h"

void Dresser::hang_in() {
	// Being static, it outlives this call, so current keeps pointing at a living object.
	static Dresser dresser;
	current = &dresser;
}

MaterialRef Dresser::material(Id part) {
	if (part == "glass") return TableLook::glass();
	for (MachineLook* look : MachineLook::all())
		if (MaterialRef found = look->material(part)) return found;
	Log::warning("no machine's looks know the part " + part.text());
	return nullptr;
}

void Dresser::dress(Table& table) {
	if (!has_display()) return;
	if (MachineLook* look = MachineLook::of(table.layout->id)) look->dress(table);
}

void Dresser::coin_added(Table& table, Coin& coin) { (void)table, (void)coin; }
