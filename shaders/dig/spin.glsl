// Turns what is painted still: a tread's links run around their wheels, a drill's thread and head go round. Both
// repeat along their way, so a small shift does for any; two copies, a link apart, are blended, so that the light on
// them stays where it is.
uniform float shift = 0.0;        // 0 to `pitch`
uniform float pitch = 0.05;       // shares of the picture's width, as all of these but the bands
uniform float x0 = 0.0;           // between these the way is straight
uniform float x1 = 1.0;
uniform float band_top = 0.0;     // a tread's: the links lie above and below, in shares of the height
uniform float band_bottom = 1.0;
uniform float way = 0.1329;       // how far the links' own length runs from the wheels' middle
uniform float head_x = 0.0;       // a drill's: here its head begins, a cone up to `tip`
uniform float tip = 0.985;
uniform float step_in = 0.6;      // each turn of the head is so much smaller than the last
uniform float blur = 0.0;
uniform float heat = 0.0;

vec4 seen_at(vec2 uv, vec2 right, vec2 down) { return textureGrad(drawn_picture, uv, right, down); }

vec4 two(vec2 a, vec2 b, float share, vec2 right, vec2 down) {
	vec4 from = seen_at(a, right, down), to = seen_at(b, right, down);
	float alpha = mix(from.a, to.a, share);
	return vec4(mix(from.rgb * from.a, to.rgb * to.a, share) / max(alpha, 0.001), alpha);
}

// A place seen from the links: how far along their way, from the upper left on, and how far out. `off_way` goes back.
vec2 on_way(vec2 at) {
	float straight = x1 - x0, around = 3.14159265 * way;
	if (at.x > x1) return vec2(straight + way * atan(at.x - x1, -at.y), length(at - vec2(x1, 0.0)));
	if (at.x < x0) return vec2(2.0 * straight + around + way * atan(x0 - at.x, at.y), length(at - vec2(x0, 0.0)));
	return at.y < 0.0 ? vec2(at.x - x0, -at.y) : vec2(straight + around + x1 - at.x, at.y);
}
vec2 off_way(vec2 on) {
	float straight = x1 - x0, around = 3.14159265 * way, s = mod(on.x, 2.0 * (straight + around));
	if (s < straight) return vec2(x0 + s, -on.y);
	s -= straight;
	if (s < around) return vec2(x1 + on.y * sin(s / way), -on.y * cos(s / way));
	s -= around;
	if (s < straight) return vec2(x1 - s, on.y);
	s -= straight;
	return vec2(x0 - on.y * sin(s / way), on.y * cos(s / way));
}

vec4 tread(vec2 uv, vec2 right, vec2 down) {
	vec2 size = vec2(textureSize(drawn_picture, 0));
	float tall = size.y / size.x;
	vec2 on = on_way(vec2(uv.x, (uv.y - 0.5) * tall));
	vec4 still = seen_at(uv, right, down);
	float wheels = (0.5 - band_top) * tall;
	if (on.y < wheels) return still;
	vec2 a = off_way(on - vec2(shift, 0.0)), b = off_way(on - vec2(shift - pitch, 0.0));
	vec4 links = two(vec2(a.x, a.y / tall + 0.5), vec2(b.x, b.y / tall + 0.5), shift / pitch, right, down);
	return mix(still, links, smoothstep(wheels, wheels + 0.004, on.y));
}

vec4 drill(vec2 uv, float by, vec2 right, vec2 down) {
	float share = by / pitch;
	if (uv.x > head_x) {
		vec2 apex = vec2(tip, 0.5), away = uv - apex;
		vec2 a = apex + away * pow(step_in, -share), b = apex + away * pow(step_in, 1.0 - share);
		return two(a.x < head_x ? b : a, b, share, right, down);
	}
	if (uv.x < x0 || uv.x > x1) return seen_at(uv, right, down);
	vec2 a = uv - vec2(by, 0.0), b = a + vec2(pitch, 0.0);
	return two(a.x < x0 ? b : a, b.x > x1 ? a : b, share, right, down);
}

void paint(Spot p, inout vec4 color) {
	vec2 right = dFdx(p.uv), down = dFdy(p.uv);
	if (head_x <= 0.0) {
		color = p.color * tread(p.uv, right, down);
		return;
	}
	vec4 seen = drill(p.uv, shift, right, down);
	if (blur > 0.0) {
		vec4 late = drill(p.uv, mod(shift + blur * 0.02 * pitch, pitch), right, down);
		seen = vec4(mix(seen.rgb, late.rgb, 0.5), mix(seen.a, late.a, 0.5));
	}
	float hot = heat * smoothstep(x0, tip, p.uv.x);
	seen.rgb = seen.rgb * mix(vec3(1.0), vec3(1.5, 0.5, 0.12), hot) + vec3(0.45, 0.12, 0.0) * hot * hot;
	color = p.color * seen;
}
