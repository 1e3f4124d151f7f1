#pragma once

#include "engine/tree/tree.h"
#include "engine/tree/tween.h"
#include "engine/ui/button.h"

// A key that comes up under a thumb which may still mean what was there before is dull for a moment. Whoever presses it
// so early hears that it is refused.
namespace NewKeys {

inline constexpr double DULL = Tree::NEW_SECONDS;

// From now on.
inline std::shared_ptr<Tween> dull(Button& key) {
	key.set_enabled(false);
	std::shared_ptr<Tween> way = key.tween();
	way->wait(DULL).call([&key] { key.set_enabled(true); });
	return way;
}

// For whoever the key stands in; it must pass touches on.
inline bool refuses(const Button& key, const Finger& finger) {
	return finger.phase == Touch::PRESS && !key.enabled() && key.visible_in_tree() && key.hit(key.from_page(finger.on_page));
}

}  // namespace NewKeys
