#pragma once

#include "engine/tree/tree.h"

// Every way between the scenes begins here. All happen at the end of the frame, and the last one asked for counts.
namespace Lobby {
inline const Id SCENE = "lobby";  // the home screen, where every game leads back to

inline void open_lobby(Tree& tree) { tree.change_scene(SCENE); }
// "jar", "dig" ...: see Games. The scene has the back gesture to itself from here on.
void open_game(Tree& tree, std::string_view id);
}  // namespace Lobby
