// What stands in the town. As night falls everything takes its tint, and one building after the other puts its lights on:
// the picture by night lies where that by day does. The corners' alpha says more than 2 for those who have light, each
// a little more or less, so that they don't do it all at once.
uniform sampler2D days = image;
uniform sampler2D nights = image;
uniform float night = 0.0;
uniform vec3 light = vec3(1.0);  // on what has none of its own

const vec3 NIGHT = vec3(0.36, 0.42, 0.68);

void paint(Spot p, inout vec4 color) {
	if (p.uv == vec2(0.0)) {  // a shape without a picture
		color = vec4(p.color.rgb * light, p.color.a);
		return;
	}
	vec4 day = texture(days, p.uv);
	vec3 seen = day.rgb * light;
	if (night > 0.0) {
		float late = 0.7 * (p.color.a - 2.0);
		vec3 lit = texture(nights, p.uv).rgb;  // all of it as dark as at midnight, but for its lights
		vec3 at_dusk = seen + max(lit - day.rgb * NIGHT, 0.0);
		if (late >= 0.0) seen = mix(seen, mix(at_dusk, lit, smoothstep(0.6, 1.0, night)), smoothstep(late, late + 0.3, night));
	}
	color = vec4(seen * p.color.rgb / max(day.a, 0.004), day.a * min(p.color.a, 1.0));
}
