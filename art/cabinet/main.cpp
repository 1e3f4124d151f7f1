/*
 * Hands the seven cabinet pictures to the easel, each with its path, its painting function and,
 * except for the PNG, a quality.
 */
#include "art/paint/easel.h"
#include "cabinet.h"

int main(int count, char** arguments) {
	return Easel::paint(count, arguments,
		{{"cabinet/felt.webp", Cabinet::felt, 0.9},
		 {"cabinet/wood.webp", Cabinet::wood, 0.9},
		 {"cabinet/grime.png", Cabinet::grime},
		 {"cabinet/carpet.webp", Cabinet::carpet, 0.9},
		 {"cabinet/hall.webp", Cabinet::hall, 1},
		 {"cabinet/print_backwall.webp", Cabinet::back_wall, 1},
		 {"cabinet/print_apron.webp", Cabinet::apron, 1}});
}
