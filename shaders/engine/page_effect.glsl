// Asks a 2D effect for its colour at one point of an item.
precision highp float;
precision highp int;
precision highp sampler2D;  // some hold numbers, not colours
in vec2 at_uv;
in vec2 at_own;
in vec2 at_page;
in vec4 at_color;
flat in vec4 at_tint;
flat in vec4 at_style;
out vec4 seen_color;

uniform sampler2D drawn_picture;
struct PageFrame {
	vec2 size;
	float time;
};
uniform PageFrame frame;

// What an effect is told: see shaders/README.md.
struct Spot {
	vec2 uv;
	vec2 own;
	vec2 page;
	vec4 color;
	float pixel;
};

EFFECT

void main() {
	Spot p = Spot(at_uv, at_own, at_page, at_color, length(fwidth(at_own)) * 0.7071);
	vec4 c = at_color;
	if (at_style.x == 1.0) c *= texture(drawn_picture, at_uv);
	paint(p, c);
#ifndef KEPT  // a picture that is kept is tinted when it is shown
	c *= at_tint;
#endif
	c = clamp(c, 0.0, 1.0);
	seen_color = vec4(c.rgb * c.a, at_style.w < 0.0 ? 0.0 : c.a);
}
