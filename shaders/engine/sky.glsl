// Draws one side of the cube that a sky shader fills.
precision highp float;
precision highp int;
in vec2 at;
out vec4 seen_color;

#include "engine/cube"

EFFECT

void main() { seen_color = vec4(min(sky(toward(at)), vec3(60.0)), 1.0); }
