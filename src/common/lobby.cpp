/*
 * Switches to a game's scene after taking quitting from back.
 */
#include "src/common/lobby.h"

#include "src/common/games.h"

void Lobby::open_game(Tree& tree, std::string_view id) {
	tree.back_quits = false;
	tree.change_scene(Games::get(id).scene);
}
