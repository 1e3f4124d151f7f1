#pragma once

#include "src/pusher/looks/table_look.h"

// Dresses every table that is built while there is a display: its machine's cabinet, its tray and
// its coins. Each part lives on by itself, by the table's signals.
class Dresser : public TableDresser {
public:
	// From now on; nothing when it is there already.
	static void hang_in();

	MaterialRef material(Id part) override;
	void dress(Table& table) override;
	void coin_added(Table& table, Coin& coin) override;
	void house_rule_set(Table& table) override { TableLook::light_house_rule(table); }
	void picks_added(Picks& picks) override;
};
