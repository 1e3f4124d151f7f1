// From light to a picture: exposure, filmic curve, glow over it, colours, and a grain finer than one
// step of the screen, so that soft gradients show no bands (dithering).
precision highp float;
precision highp sampler2D;  // light goes far beyond 1
precision mediump sampler3D;
in vec2 at;
in float grain;
out mediump vec4 seen_color;
uniform sampler2D picture;
uniform sampler2D glow;    // how much of the dark it leaves, 1 where nothing glows
uniform sampler3D colors;  // see ColorTable
uniform vec4 film;         // the filmic curve, see film_of in engine/gpu/developer.cpp
uniform bool transparent;  // keeps see-through parts

const float COLORS = 32.0;  // the table's size
const float INNER = (COLORS - 1.0) / COLORS;  // from the middle of its first colour to that of its last

void main() {
#ifdef AS_TEXTURE
	vec2 from = vec2(at.x, 1.0 - at.y);
#else
	vec2 from = at;
#endif
	vec4 c = texture(picture, from);
#ifdef AS_TEXTURE
	if (transparent) c.rgb /= max(c.a, 1e-3);
#endif
	// The curve is 1 - dark / whole. The glow leaves a share of the dark. Colours are looked up by the root of what comes
	// out.
	vec3 whole = c.rgb * (film.x * c.rgb + film.y) + 0.06, dark = c.rgb * (film.z * c.rgb + film.w) + 0.06;
	vec3 lit = whole - dark * texture(glow, from).rgb;
	float grained = (fract(grain) - 0.5) / 255.0 * INNER + 0.5 / COLORS;
	mediump vec3 shown = texture(colors, lit * inversesqrt(lit * whole + 1e-9) * INNER + grained).rgb;
#ifdef AS_TEXTURE
	seen_color = transparent ? vec4(shown * c.a, c.a) : vec4(shown, 1.0);
#elif defined(WITH_GREY)
	seen_color = vec4(shown, dot(shown, vec3(0.3, 0.6, 0.1)));
#else
	seen_color = vec4(shown, 1.0);
#endif
}
