// Solid brass between pegs and glass: finely brushed the way that coins slide, and polished at its edges, where
// the mesh is red.
#define SUN_BEHIND 1.2
#include "hills"
uniform vec3 brass = seen(0.86, 0.66, 0.32);
uniform vec3 polished = seen(1.0, 0.84, 0.46);
uniform float board = -4.6;  // z of the board behind it, toward which it is darker

void surface(Point p, inout Surface s) {
	float line = hill(vec3(p.world.xy * 0.3, p.world.z * 26.0)) - 0.5;
	float free = clamp(0.1 + 0.75 * (p.world.z - board), 0.0, 1.0);
	s.albedo = mix(brass * (0.9 + 0.22 * line), polished, p.color.r) * (0.3 + 0.7 * free);
	s.emission = polished * (0.3 * p.color.r * free);
	s.metallic = 1.0;
	s.roughness = mix(0.36, 0.16, p.color.r);
	s.occlusion = free;
}
