// What every 3D shader knows about the picture being drawn.
precision highp float;
precision highp int;
precision highp sampler2DShadow;
precision highp sampler3D;
precision highp samplerCube;

struct LightSource {
	vec4 place;  // lamps: where, and 1 / range; w 0: a sun
	vec4 aim;    // unit vector toward a sun, or along a lamp's cone; w: cosine at the cone's edge, -2 without one
	vec4 color;  // linear, times energy; w: how much it glints
	vec4 fall;   // lamps: how fast it falls with the distance, and toward the cone's edge; z: layers it lights
};

// Filled in by WorldPass::Frame (engine/gpu/world_pass.cpp), in the same order.
layout(std140) uniform Frame {
	mat4 to_screen;
	mat4 to_shadow;      // to 0..1 on the shadow map and in depth
	vec4 eye;            // the place it is seen from: very far away when all rays are parallel
	vec4 ahead;          // the direction in which it is seen; w: size of a pixel, one unit away
	vec4 size;           // of the picture in pixels, and 1 / it
	vec4 ambient;        // light from everywhere where there is no sky; w: energy
	vec4 mirrors;        // how bright the sky is in mirrors
	vec4 sky;            // y: its last blurred level, z: level of its even light
	vec4 room;           // w: 1 / how far away is what the sky shows (0: endlessly), xyz: its middle times that
	vec4 near_low;       // the places for which near light is known begin here
	vec4 near_scale;     // and 1 / how far they reach
	vec4 shadow;         // xy: 1 / size of its map (0: no shadows), z: a texel's size in the scene, w: Light::shadow_bias
	float time;          // seconds, begins anew after an hour
	int lights;          // the first one is the shadowed sun, if there is one
	float gap_a, gap_b;  // padding: in std140 an array begins at a multiple of 16 bytes
	LightSource light[9];
} frame;

uniform sampler2DShadow shadow_map;
uniform samplerCube sky_map;
// What RoomLight knows of places in a room: how far the next box is; what light lamps and bars send (alpha: how much of it
// glints); the way to that light, the longer the more of it comes from there (w: how long).
uniform sampler3D free_map;
uniform sampler3D light_map;
uniform sampler3D way_map;
