// The same light from everywhere.
uniform vec3 color = 1.0;

vec3 sky(vec3 to) { return color; }
