#pragma once

#include <cstdlib>

// What must hold for every input; breaking it ends the program, and the input is kept.
inline void require(bool held) {
	if (!held) std::abort();
}
