// Takes what items recorded to its place on the page.
precision highp float;
precision highp int;
precision highp sampler2D;  // the rows hold places
layout(location = 0) in vec2 in_position;
layout(location = 1) in vec2 in_uv;
layout(location = 2) in vec4 in_color;
layout(location = 3) in vec4 in_style;
layout(location = 4) in uint in_row;

uniform sampler2D rows;  // four texels an item: its axes; its origin; its tint; its clip
uniform vec2 page;       // size

out vec2 at_uv;
out vec2 at_own;
out vec2 at_page;
out vec4 at_color;
flat out vec4 at_tint;
flat out vec4 at_style;
flat out vec4 at_clip;

void main() {
	ivec2 row = ivec2(int(in_row & 63u) * 4, int(in_row >> 6u));
	vec4 axes = texelFetch(rows, row, 0);
	vec2 origin = texelFetch(rows, row + ivec2(1, 0), 0).xy;
	at_tint = texelFetch(rows, row + ivec2(2, 0), 0);
	at_clip = texelFetch(rows, row + ivec2(3, 0), 0);
	at_style = in_style;
	at_uv = in_uv;
	at_own = in_position;
	at_color = in_color;
	at_page = axes.xy * in_position.x + axes.zw * in_position.y + origin;
	gl_Position = vec4(at_page.x / page.x * 2.0 - 1.0, 1.0 - at_page.y / page.y * 2.0, 0.0, 1.0);
}
