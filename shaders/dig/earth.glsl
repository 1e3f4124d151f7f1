// The claim's solid ground as it is seen in play: `ground` is kept as pictures, a piece each. Where it is hot its cracks
// glow; and rock gives way around the rig.
#include "tiles"
#include "quiver"
uniform float pixel = 0.0074;  // of a tile
uniform float share = 0.5;     // of a piece that one tile takes

// Rock gives way around the rig, and gets a dark edge there. What people made doesn't.
void give_way(vec2 at, inout vec4 color) {
	const float EDGE = 0.04;
	if (!at_rig(at) || straight(cell_at(at).r)) return;
	tiny = -log2(tile);
	vec3 grain = fill(GRAIN, at, 3.0), fine = fill(GRAIN, at + 0.37, 1.2);
	vec2 rough = at + (grain.rg - 0.5) * 0.2 + (fine.gr - 0.5) * 0.08;
	float far = 1.4 * rounded_box(rough - rig, vec2(0.86, 0.56), 0.4);
	color.rgb *= 1.0 - 0.5 * smoothstep(0.06, 0.0, far);
	color.a = min(color.a, 1.0) * smoothstep(-EDGE, EDGE, far);
}

void paint(Spot p, inout vec4 color) {
	vec2 at = p.own * pixel, uv = p.uv;
	float wave = quiver(at);
	uv.x += (uv.x - uv.x * uv.x) * (6.0 * share * wave);  // a piece never shows what lies beside it
	vec4 kept = textureLod(drawn_picture, uv, 0.0);
	color = kept / EMBERS;
	color.rgb += vec3(0.9, 0.25, 0.03) / (1.0 - EMBERS) * (max(kept.a - EMBERS, 0.0) * (0.12 * heat + 5.0 * wave));
	if (abs(at.y - rig.y) < 1.0) give_way(at, color);
}
