/*
 * Turns the four lists of sites into paintings, in order, and hands them to Easel.
 */
#include "places.h"

int main(int count, char** arguments) {
	std::vector<Painting> all;
	for (const auto& sites : {Places::parks(), Places::services(), Places::civics(), Places::landmarks()})
		for (Painting& painting : paintings_of(sites)) all.push_back(std::move(painting));
	return Easel::paint(count, arguments, all);
}
