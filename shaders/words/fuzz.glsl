// Hair that stands out of felt, drawn over its mesh once more: short and sparse, seen best at the outline.
#define MATT
#include "hills"
uniform float queasy = 0.0;

const float FELT = 0.7;  // as APPLIQUE in plush.glsl: from this alpha on it is cloth

#ifdef VERTEX
void vertex(inout Vertex v) {
	if (v.color.a > FELT) v.position += v.normal * 0.009;
}
#else
void surface(Point p, inout Surface s) {
	float hair = hill(p.local * 130.0 + 7.0 * hill(p.local * 20.0));
	float outline = 1.0 - abs(dot(p.normal, p.eye));
	float thin = mix(0.62, 0.35, outline);
	s.alpha = step(FELT, p.color.a) * smoothstep(thin, thin + 0.35, hair) * mix(0.3, 0.75, outline);
	s.albedo = mix(p.color.rgb, vec3(0.22, 0.42, 0.1) * (0.03 + dot(p.color.rgb, vec3(0.8))), queasy) * mix(0.55, 1.15, p.uv2.x) + 0.02;
	s.occlusion = mix(0.4, 1.0, p.uv2.x);
	s.emission = s.albedo * 0.3 * outline;  // light shines through it
	s.roughness = 1.0;
	s.specular = 0.0;
	s.wrap = 0.8;
	s.rim = 1.2;
	s.rim_tint = 0.6;
}
#endif
