// What every 3D shader knows about the picture being drawn.
precision highp float;
precision highp int;
precision highp sampler2DShadow;
precision highp samplerCube;

struct LightSource {
	vec4 place;  // lamps: where, and 1 / range; w 0: a sun
	vec4 aim;    // unit vector toward a sun, or along a lamp's cone; w: cosine at the cone's edge, -2 without one
	vec4 color;  // linear, times energy; w: how much it glints
	vec4 fall;   // lamps: how fast it falls with the distance, and toward the cone's edge; z: layers it lights
};

layout(std140) uniform Frame {
	mat4 to_screen;
	mat4 to_shadow;      // to 0..1 on the shadow map and in depth
	vec4 eye;            // where from; w: 1 when all rays are parallel
	vec4 ahead;          // where to; w: size of a pixel, one unit away (or anywhere, with parallel rays)
	vec4 size;           // of the picture in pixels, and 1 / it
	vec4 ambient;        // light from everywhere where there is no sky; w: energy
	vec4 sky;            // x: energy of reflections, y: its last blurred level, z: level of the even light
	vec4 room;           // what the sky stands for is this far from this point (w 0: endlessly far)
	vec4 shadow;         // how many texels of the map are in use (0: no shadows), their size in the scene, least lift
	float time;          // seconds, begins anew after an hour
	int lights;          // the first one is the shadowed sun, if there is one
	float gap_a, gap_b;
	LightSource light[9];
} frame;
