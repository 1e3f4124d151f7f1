// Takes the corners that items recorded to their places on the page.
precision highp float;
precision highp int;
precision highp sampler2D;  // `rows` holds places
layout(location = 0) in vec2 in_position;
layout(location = 1) in vec2 in_uv;
layout(location = 2) in vec4 in_color;
layout(location = 3) in vec4 in_style;
layout(location = 4) in uint in_row;

uniform sampler2D rows;  // three texels an item: its axes; its origin; its tint
uniform vec4 page;       // the part of it that the frame shows: its corner and size

out vec2 at_uv;
out vec4 at_color;
flat out vec4 at_style;
#ifndef TINTED
out vec2 at_own;
out vec2 at_page;
flat out vec4 at_tint;
#endif

void main() {
	ivec2 row = ivec2(int(in_row & 63u) * 3, int(in_row >> 6u));  // 64 lie side by side: ROWS_ACROSS in page_items.cpp
	vec4 axes = texelFetch(rows, row, 0);
	vec2 origin = texelFetch(rows, row + ivec2(1, 0), 0).xy, place = axes.xy * in_position.x + axes.zw * in_position.y + origin;
	vec4 tint = texelFetch(rows, row + ivec2(2, 0), 0);
	at_style = in_style;
	at_uv = in_uv;
#ifdef TINTED
	at_color = in_color * tint;
#else
	at_color = in_color;
	at_tint = tint;
	at_own = in_position;
	at_page = place;
#endif
	vec2 share = (place - page.xy) / page.zw;
	gl_Position = vec4(share.x * 2.0 - 1.0, 1.0 - share.y * 2.0, 0.0, 1.0);
}
