// Randomness in space that stays where it is, out of a picture: smooth, a hill or a dale in each unit. For 3D effects.
uniform sampler3D noise_map;

// How it rises there, and its height from 0 to 1.
vec4 hills(vec3 at) {
	vec4 there = texture(noise_map, at / 32.0);
	return vec4(there.xyz * 4.0 - 2.0, there.w);
}
float hill(vec3 at) { return texture(noise_map, at / 32.0).w; }

// Several sizes of it, each half as large and half as strong.
vec4 cloudy(vec3 at) { return (hills(at) + vec4(vec3(1.0), 0.5) * hills(at * 2.03 + 7.1) + vec4(vec3(1.0), 0.25) * hills(at * 4.07 + 3.7)) / 1.75; }

// A normal on ground that rises so, in scene units.
vec3 on_slope(vec3 normal, vec3 slope) { return normalize(normal * (1.0 + dot(slope, normal)) - slope); }
