// Randomness in space that stays where it is: smooth, a hill or a dale in each unit. For 3D effects. It is read from
// NoisePicture (engine/gpu/noise_picture.cpp), which begins anew after 32 units and holds slopes from -2 to 2.
uniform sampler3D noise_map;

// Its slope at a place, and its height from 0 to 1.
vec4 hills(vec3 at) {
	vec4 there = texture(noise_map, at / 32.0);
	return vec4(there.xyz * 4.0 - 2.0, there.w);
}
float hill(vec3 at) { return texture(noise_map, at / 32.0).w; }

// Several sizes of it, each half as large and half as strong.
vec4 cloudy(vec3 at) {
	vec4 large = texture(noise_map, at / 32.0), half_ = texture(noise_map, at * (2.03 / 32.0) + 7.1 / 32.0), small = texture(noise_map, at * (4.07 / 32.0) + 3.7 / 32.0);
	return vec4((large.xyz + half_.xyz + small.xyz) * (4.0 / 1.75) - 6.0 / 1.75, (large.w + 0.5 * half_.w + 0.25 * small.w) / 1.75);
}

// The normal where a surface has such a slope, in scene units.
vec3 on_slope(vec3 normal, vec3 slope) { return normalize(normal * (1.0 + dot(slope, normal)) - slope); }
