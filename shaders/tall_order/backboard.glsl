// The wall of small lamps behind the well. It shows the tower's light, row by row, and beams from the sliding row; when
// nobody plays, waves of colour run up it. Each lamp is a face of its own: the mesh tells its middle in uv2.
#define UNLIT
#define STILL
PASS vec3 light;  // the lamp's

#ifdef VERTEX
#include "tall_order/show"
uniform float row_h = 0.45;
uniform float minor_y = 5.4;
uniform float top_y = 9.0;
uniform vec3 minor_color = seen(1.0, 0.3, 0.68);
uniform vec3 top_color = seen(1.0, 0.78, 0.28);
uniform vec4 tower[22];        // middle, half width, 1 where one stands
uniform vec3 row_colors[22];
uniform vec4 slider = 0.0;    // middle, half width, row, 1 while it slides
uniform vec3 slider_color = 0.0;
uniform float minor_pulse = 0.0;
uniform float top_pulse = 0.0;

const vec3 night = vec3(0.16, 0.05, 0.6);  // its colour at rest

float beside(float x, vec4 row) { return max(abs(x - row.x) - row.y, 0.0); }

void vertex(inout Vertex v) {
	vec2 lamp_at = v.uv2;
	float height = clamp(lamp_at.y / row_h + 1.0, 0.0, 21.0);
	vec3 ramp = mix(row_colors[int(height)], row_colors[min(int(height) + 1, 21)], fract(height));

	// The rows nearest to it light a lamp.
	light = vec3(0.0);
	float sum = 0.001, most = 0.0;
	int here = int(floor(lamp_at.y / row_h)) + 1;
	for (int i = max(here - 2, 0); i <= min(here + 2, 21); ++i) {
		vec2 off = vec2(beside(lamp_at.x, tower[i]), max(abs(lamp_at.y - (float(i) - 0.5) * row_h) - 0.2, 0.0));
		float near = tower[i].z * exp(-dot(off, off) * 4.5);
		light += row_colors[i] * near * near;
		sum += near * near;
		most = max(most, near);
	}
	light *= 1.1 * most / sum;
	vec2 from_slider = vec2(beside(lamp_at.x, slider), lamp_at.y - (slider.z - 0.5) * row_h);
	light += slider_color * slider.w * exp(-from_slider.x * from_slider.x * 14.0) * (0.9 * exp(-from_slider.y * from_slider.y * 3.0) + 0.1);

	light += minor_color * (0.25 + 2.2 * minor_pulse) * exp(-abs(lamp_at.y - minor_y) * (5.0 - 3.0 * minor_pulse));
	light += top_color * (0.3 + 3.0 * top_pulse) * exp(-abs(lamp_at.y - top_y) * (5.0 - 3.8 * top_pulse));
	light += ramp * (0.9 * calling(lamp_at.y + 0.7 * abs(lamp_at.x)) + 2.6 * climbing(lamp_at.y));
	float twinkle = hash(floor(lamp_at * 8.0) + floor(frame.time * 7.0) * vec2(3.1, 7.7));
	light += party * mix(ramp, spectrum(lamp_at.y * 0.09 - frame.time * 0.5 + lamp_at.x * 0.06), rainbow) * 1.2 * smoothstep(0.55, 1.0, twinkle);
	light = mix(night, ramp, 0.25) * 0.07 + light * 0.5;
}
#else
uniform vec2 lamp_size = vec2(0.3, 0.225);

const vec3 SHEEN = vec3(0.013, 0.01, 0.006);  // what the sheet mirrors of the hall

// A small lens in a dark sheet.
void surface(Point p, inout Surface s) {
	vec2 in_cell = (p.world.xy - p.uv2) / lamp_size, q = abs(in_cell) * lamp_size * 2.0;
	float lens = smoothstep(0.0, -0.05, length(max(q - lamp_size + 0.07, 0.0)) - 0.05);
	float bead = exp(-dot(in_cell, in_cell) * 5.0);
	s.albedo = SHEEN + light * mix(0.1, 0.35 + 0.9 * bead, lens);
}
#endif
