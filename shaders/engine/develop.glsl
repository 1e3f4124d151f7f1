// From light to a picture: exposure, filmic curve, glow over it, colours, and a grain finer than one
// step of the screen, so that soft gradients show no bands.
precision highp float;
precision highp sampler2D;  // light goes far beyond 1
precision mediump sampler3D;
in vec2 at;
out vec4 seen_color;
uniform sampler2D picture;
uniform sampler2D glow;    // how much of the dark it leaves, 1 where nothing glows
uniform sampler3D colors;  // see ColorTable
uniform vec4 film;         // exposure, how steep the curve is in the light and in the dark, 1 to keep see-through parts

const float COLORS = 32.0;  // the table's size

void main() {
#ifdef AS_TEXTURE
	vec2 from = vec2(at.x, 1.0 - at.y);
#else
	vec2 from = at;
#endif
	vec4 c = texture(picture, from);
#ifdef AS_TEXTURE
	if (film.w > 0.5) c.rgb /= max(c.a, 1e-3);
#endif
	vec3 x = c.rgb * film.x;
	// The curve is a fraction whose root is looked up. What it lacks to 1 is the dark, of which the glow leaves a share.
	vec3 whole = x * (0.22 * x + 0.3) + 0.06;
	vec3 lit = whole - max(whole - x * (film.y * x + film.z), 0.0) * texture(glow, from).rgb;
	vec3 root = lit * inversesqrt(lit * whole + 1e-9);
	vec3 shown = texture(colors, root * ((COLORS - 1.0) / COLORS) + 0.5 / COLORS).rgb;
	shown += (fract(dot(gl_FragCoord.xy, vec2(0.75487767, 0.56984029))) - 0.5) / 255.0;
#ifdef AS_TEXTURE
	seen_color = film.w > 0.5 ? vec4(shown * c.a, c.a) : vec4(shown, 1.0);
#else
	seen_color = vec4(shown, 1.0);
#endif
}
