#pragma once

#include "engine/sound/clip.h"
#include "engine/ui/button.h"

// How buttons feel: a tick and a light tap in the hand, the moment the finger goes down.
namespace UiFeel {

void press(const Node& where);  // tick and tap
void tick(const Node& where);   // the sound alone; `where` is anything in the tree
const ClipRef& tick_sound();

void connect(Button& button);
// Gives a button the feel, once however often it is asked. Answers the button.
template <std::derived_from<Button> B>
B& add(B& button) {
	connect(button);
	return button;
}

}  // namespace UiFeel
