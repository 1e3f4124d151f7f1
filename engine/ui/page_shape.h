#pragma once

// A game lays itself out once, where its table, its camera and its controls fit each other. While it is on, a window
// that is turned or resized leaves the page as it is, which then stands in the window's middle.
namespace PageShape {
inline bool kept = false;
}
