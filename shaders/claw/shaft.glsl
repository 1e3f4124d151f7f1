// The back of the chute: arrows run down it, brighter where one looks in.
#define UNLIT
uniform vec2 size = 1.5, 1.7;
uniform vec3 butter = seen(1.0, 0.72, 0.2);
uniform vec3 berry = seen(0.55, 0.06, 0.25);

void surface(Point p, inout Surface s) {
	vec2 at = (vec2(p.uv.x, 1.0 - p.uv.y) - vec2(0.5, 1.0)) * size;
	float way = (at.y - 0.55 * abs(at.x) + 0.35 * frame.time) / 0.4;
	float arrow = smoothstep(0.46, 0.4, abs(fract(way) - 0.5) * 2.0) * smoothstep(0.52, 0.48, abs(at.x));
	float deep = exp(at.y * 0.9);
	s.albedo = (berry * 0.55 + butter * 1.1 * arrow) * deep;
}
