#pragma once

#include "engine/geometry/world.h"
#include "engine/gpu/gl.h"

#include <array>
#include <list>

// What the screen is to show for every colour that comes off the film: brightness, saturation, contrast and the screen's own
// curve, looked up in one table by the square roots of red, green and blue. Made anew for an air with other values.
class ColorTable {
public:
	GLuint texture(const Air& air);
	// What the table holds for a colour of linear light, 0 to 1.
	static Color shown(const Color& light, const Air& air);

private:
	using Values = std::array<double, 3>;
	struct Made {
		Values of;
		GlTexture texture;
	};
	std::list<Made> made_;  // the one used last comes first
};
