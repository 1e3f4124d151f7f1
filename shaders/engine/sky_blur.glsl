// One side of a blurred level: what a surface of this roughness mirrors (by GGX), or in the last one the even light
// that a surface receives from everywhere.
precision highp float;
precision highp int;
precision highp samplerCube;
in vec2 at;
out vec4 seen_color;
uniform samplerCube sharp;
uniform float sharp_size;
uniform float roughness;  // above 1: even light

#include "engine/cube"

const int TAPS = 96;

void main() {
	vec3 n = toward(at);
	vec3 right = normalize(cross(abs(n.y) < 0.99 ? vec3(0.0, 1.0, 0.0) : vec3(1.0, 0.0, 0.0), n));
	vec3 up = cross(n, right);
	float tight = roughness * roughness;
	tight *= tight;  // GGX's alpha squared
	float texel = 4.0 * 3.14159265 / (6.0 * sharp_size * sharp_size);  // its solid angle
	vec3 sum = vec3(0.0);
	float weights = 0.0;
	for (int i = 0; i < TAPS; ++i) {
		// Turned by the golden angle each time, points lie evenly whatever their number.
		float turn = float(i) * 2.39996323;
		float share = (float(i) + 0.5) / float(TAPS);
		vec3 to;
		float weight = 1.0, density;  // density: of taps in a unit of solid angle
		if (roughness > 1.0) {
			float high = sqrt(1.0 - share);
			to = vec3(sqrt(share) * vec2(cos(turn), sin(turn)), high);
			density = high / 3.14159265;
		} else {
			float high = sqrt((1.0 - share) / (1.0 + (tight - 1.0) * share));
			vec3 middle = vec3(sqrt(1.0 - high * high) * vec2(cos(turn), sin(turn)), high);
			to = 2.0 * high * middle - vec3(0.0, 0.0, 1.0);
			weight = to.z;
			float spread = high * high * (tight - 1.0) + 1.0;
			density = tight / (3.14159265 * spread * spread) * 0.25;
		}
		if (weight <= 0.0) continue;
		// Few taps reach far apart; each reads a level whose texels fill the gap.
		float level = 0.5 * log2(1.0 / (float(TAPS) * density * texel)) + 1.0;
		sum += textureLod(sharp, mat3(right, up, n) * to, max(level, 0.0)).rgb * weight;
		weights += weight;
	}
	seen_color = vec4(sum / weights, 1.0);
}
