#pragma once

#include "src/game/on_the_floor.h"
#include "src/words/rules/words_board.h"

OnTheFloor words_on_the_floor();
// Today's tin, beside the first of the others. `begun`: it waits half eaten.
std::string words_line(const WordsBoard::Home& home, bool begun);
