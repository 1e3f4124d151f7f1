#pragma once

#include "engine/geometry/picture.h"

#include <functional>
#include <string>
#include <vector>

// What a painting gives: a picture, or an atlas with the list of what lies where in it.
struct Painted {
	Picture picture;
	std::string list;

	Painted(Picture picture, std::string list = "") : picture(std::move(picture)), list(std::move(list)) {}
};

struct Painting {
	std::string file;  // under assets/: "home/cup.png"; .webp is smaller and does for nearly all
	std::function<Painted()> paint;
	double quality = 0.92;  // of a .webp; 1: exact
};

// The main function of a painter.
namespace Easel {
// `PAINTER OUTPUT_FOLDER ART_FOLDER [NAME]...`: paints all, or those whose files hold one of the names, and
// says the name of each file that is done. An atlas' list lies beside it, as `Sprites` expects it.
int paint(int count, char** arguments, const std::vector<Painting>& paintings);
}  // namespace Easel
