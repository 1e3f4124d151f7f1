// Polished rods and posts. Wherever they stand, they mirror along their whole length a lamp on one side and the dark hall
// on the other: what makes an eye say chrome, or black steel.
#define UNLIT
uniform vec3 along = 0.0, 1.0, 0.0;  // the way they run
uniform vec3 color = seen(0.6, 0.62, 0.68);
uniform vec3 hall = seen(0.05, 0.05, 0.09);
uniform vec3 lamp = 1.0;
uniform float slim = 40.0;  // how slim the lamp's mirror image is

void surface(Point p, inout Surface s) {
	vec3 across = cross(along, p.eye);
	float at = dot(p.normal, across) * inversesqrt(max(dot(across, across), 1e-4));  // -1 to 1 across the rod
	float dark = smoothstep(-0.1, 0.2, at) * (1.0 - smoothstep(0.5, 0.75, at)), off = at + 0.4;
	s.albedo = mix(color, hall, dark) * (1.0 - 0.4 * at * at) + lamp * exp2(-slim * off * off);
}
