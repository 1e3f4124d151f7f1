// From light to a picture: exposure, filmic curve, glow over it, colours, and a grain finer than one
// step of the screen, so that soft gradients show no bands.
precision highp float;
precision highp sampler2D;  // light goes far beyond 1
in vec2 at;
out vec4 seen_color;
uniform sampler2D picture;
uniform sampler2D glow;
uniform vec4 light;   // exposure, white, glow, 1 to keep see-through parts
uniform vec4 colors;  // brightness, contrast, saturation, 1 to turn it upside down

vec3 film(vec3 x) {
	x *= 2.0;
	return (x * (0.22 * x + 0.03) + 0.002) / (x * (0.22 * x + 0.3) + 0.06) - 1.0 / 30.0;
}

float grain(vec2 pixel) { return fract(52.9829189 * fract(dot(pixel, vec2(0.06711056, 0.00583715)))); }

void main() {
	vec2 from = colors.w > 0.5 ? vec2(at.x, 1.0 - at.y) : at;
	vec4 c = texture(picture, from);
	if (light.w > 0.5) c.rgb /= max(c.a, 1e-3);
	vec3 seen = clamp(film(c.rgb * light.x) / film(vec3(light.y)), 0.0, 1.0);
	if (light.z > 0.0) {
		vec3 around = 1.0 - exp(-texture(glow, from).rgb * light.z);
		seen = seen + around - seen * around;
	}
	seen *= colors.x;
	seen = mix(vec3(dot(seen, vec3(0.2126, 0.7152, 0.0722))), seen, colors.z);
	seen = clamp(seen, 0.0, 1.0);
	seen = mix(seen * 12.92, 1.055 * pow(seen, vec3(1.0 / 2.4)) - 0.055, step(0.0031308, seen));
	// Steeper in the middle, while black and white stay what they are.
	seen += (colors.y - 1.0) * 2.0 * seen * (1.0 - seen) * (2.0 * seen - 1.0);
	seen += (grain(gl_FragCoord.xy) + grain(gl_FragCoord.yx + 71.0) - 1.0) / 255.0;
	seen_color = light.w > 0.5 ? vec4(seen * c.a, c.a) : vec4(seen, 1.0);
}
