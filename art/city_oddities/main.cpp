/*
 * Pairs the album names egg_01 to egg_10 with the functions that draw them, and paints the
 * resulting list as the command line asks.
 */
#include "oddities.h"

int main(int count, char** arguments) {
	return Easel::paint(count, arguments, paintings_of({
		{"egg_01", Oddities::visitors},
		{"egg_02", Oddities::big_duck},
		{"egg_03", Oddities::old_boot},
		{"egg_04", Oddities::gnome_rule},
		{"egg_05", Oddities::shed_project},
		{"egg_06", Oddities::large_cat},
		{"egg_07", Oddities::hedge_o_saurs},
		{"egg_08", Oddities::teapot},
		{"egg_09", Oddities::wrong_way_up},
		{"egg_10", Oddities::up_and_away},
	}));
}
