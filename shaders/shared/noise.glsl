// Randomness that stays where it is.

// 0 to 1, another for each place: a "hash without sine".
float hash(vec2 p) {
	vec3 q = fract(vec3(p.xyx) * 0.1031);
	q += dot(q, q.yzx + 33.33);
	return fract((q.x + q.y) * q.z);
}

float hash(vec3 p) {
	p = fract(p * 0.1031);
	p += dot(p, p.zyx + 31.32);
	return fract((p.x + p.y) * p.z);
}

// Smooth, 0 to 1, a hill or a dale in each unit.
float noise(vec2 p) {
	vec2 cell = floor(p), at = fract(p);
	at = at * at * (3.0 - 2.0 * at);
	float below = mix(hash(cell), hash(cell + vec2(1.0, 0.0)), at.x);
	float above = mix(hash(cell + vec2(0.0, 1.0)), hash(cell + vec2(1.0)), at.x);
	return mix(below, above, at.y);
}

float noise(vec3 p) {
	vec3 cell = floor(p), at = fract(p);
	at = at * at * (3.0 - 2.0 * at);
	vec2 step = vec2(0.0, 1.0);
	vec4 low = vec4(hash(cell), hash(cell + step.yxx), hash(cell + step.xyx), hash(cell + step.yyx));
	vec4 high = vec4(hash(cell + step.xxy), hash(cell + step.yxy), hash(cell + step.xyy), hash(cell + step.yyy));
	vec4 between = mix(low, high, at.z);
	vec2 rows = mix(between.xz, between.yw, at.x);
	return mix(rows.x, rows.y, at.y);
}

// Several sizes of it, each half as large and half as strong.
float clouds(vec2 p) {
	float sum = noise(p) + 0.5 * noise(p * 2.03 + 7.1) + 0.25 * noise(p * 4.07 + 3.7) + 0.125 * noise(p * 8.15 + 1.3);
	return sum / 1.875;
}
float clouds(vec3 p) { return (noise(p) + 0.5 * noise(p * 2.03 + 7.1) + 0.25 * noise(p * 4.07 + 3.7)) / 1.75; }
