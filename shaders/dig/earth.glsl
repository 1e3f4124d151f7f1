// The claim's solid ground as it is seen in play: `ground` is kept as pictures, a piece each. Where it is hot its cracks
// glow; and rock gives way around the rig.
#include "tiles"
#include "quiver"
uniform float piece = 413.0;  // pixels across
uniform float rim = 4.0;      // so many of them on each side are the next piece's

// The rig's place in what is no people's work, and its dark edge.
void give_way(vec2 at, float pixel, inout vec4 color) {
	if (straight(cell_at(at).r)) return;
	vec3 grain = fill(GRAIN, at, 3.0), fine = fill(GRAIN, at + 0.37, 1.2);
	vec2 rough = at + (grain.rg - 0.5) * 0.2 + (fine.gr - 0.5) * 0.08;
	float far = 1.4 * rounded_box(from_rig(rough), vec2(0.86, 0.56), 0.4), edge = 0.03 + 0.01 * pixel;
	color.rgb *= 1.0 - 0.5 * smoothstep(0.06, 0.0, far);
	color.a *= smoothstep(-edge, edge, far);
}

void paint(Spot p, inout vec4 color) {
	color = vec4(0.0);
	if (any(greaterThan(abs(p.uv - 0.5), vec2(0.5 - rim / piece)))) return;
	vec2 at = p.own / tile, aside = quiver(at);
	vec4 kept = textureLod(drawn_picture, p.uv + aside * tile / piece, 0.0);
	if (kept.a <= 0.0) return;
	color = vec4(kept.rgb / kept.a, kept.a);
	if (heat <= 0.0 && !at_rig(at)) return;
	tiny = log2(p.pixel / tile);
	at += aside;
	if (heat > 0.0) color.rgb += vec3(0.9, 0.25, 0.03) * heat * smoothstep(0.66, 0.95, fill(GRAIN, at, 3.0).g) * (0.12 + 0.1 * sin(frame.time * 1.7 + at.x + at.y * 1.3));
	if (at_rig(at)) give_way(at, p.pixel, color);
}
