#include "engine/frame"

// Asks the effect for its surface at one point and lights it.
centroid in vec3 at_local;
centroid in vec3 at_world;
centroid in vec3 at_normal;
centroid in vec4 at_tangent;
centroid in vec4 at_color;
centroid in vec4 at_uv;
centroid in vec4 at_tint;
centroid in vec4 at_data;
centroid in vec3 at_even;    // the sky's light from everywhere
centroid in vec3 at_shadow;  // where on the shadow map
centroid in vec3 at_near;    // among the places of the room
layout(location = 0) out vec4 seen_color;

uniform vec4 draw;       // opacity, 1 when it only adds light, 1 when nothing shines through, -
uniform int draw_layers;  // lights of these shine on it

// What an effect is told, and what it may set: see shaders/README.md.
struct Point {
	vec3 local;
	vec3 world;
	vec3 eye;
	vec3 normal;
	vec4 tangent;
	vec4 color;
	vec2 uv;
	vec2 uv2;
	vec4 tint;
	vec4 data;
	float pixel;
};

struct Surface {
	vec3 albedo;
	float alpha;
	vec3 emission;
	float roughness;
	float metallic;
	float specular;
	float occlusion;
	vec3 normal;
	float coat;
	float coat_roughness;
	float rim;
	float rim_tint;
	float wrap;
	float glassy;
};
#define PASS in

// Out of the sRGB curve, for colours read from pictures.
vec3 linear(vec3 seen) { return seen * (seen * (seen * 0.305306011 + 0.682171111) + 0.012522878); }

// A picture as it is seen: linear colours, and clean edges where it ends in nothing. For inputs
// declared `= image`.
vec4 image(sampler2D picture, vec2 uv) {
	vec4 c = texture(picture, uv);
	return vec4(linear(c.rgb / max(c.a, 0.004)), c.a);
}

#include "engine/mirrors"

EFFECT

#include "engine/lit"

void main() {
	Point p;
	p.local = at_local;
	p.world = at_world;
	vec3 way = frame.eye.xyz - at_world;
	float far = dot(way, way), near = inversesqrt(far);
	p.eye = way * near;
	p.pixel = frame.ahead.w * far * near;
	p.normal = at_normal * ((gl_FrontFacing ? 1.0 : -1.0) * inversesqrt(dot(at_normal, at_normal)));
	p.tangent = at_tangent;
	p.color = at_color;
	p.uv = at_uv.xy;
	p.uv2 = at_uv.zw;
	p.tint = at_tint;
	p.data = at_data;

	Surface s = Surface(vec3(1.0), 1.0, vec3(0.0), 0.6, 0.0, 0.5, 1.0, p.normal, 0.0, 0.1, 0.0, 0.5, 0.0, 0.0);
	surface(p, s);
#ifdef DEPTH_ONLY
	if (s.alpha < 0.5) discard;
#else
	float alpha = draw.z > 0.5 ? 1.0 : s.alpha;
#ifdef UNLIT
	vec3 light = s.albedo * alpha + s.emission * mix(alpha, 1.0, s.glassy);
#else
	vec3 shine;
	vec3 light = lit(p, s, shine) * alpha + shine * mix(alpha, 1.0, s.glassy);
#endif
	// Brighter light would only leave steps at the edges, where samples are mixed before the picture is developed. And a NaN
	// would glow over half the screen.
	seen_color = vec4(clamp(light * (draw.x / BRIGHTEST), 0.0, 1.0) * BRIGHTEST, alpha * (draw.x - draw.x * draw.y));
#endif
}
