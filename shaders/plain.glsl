// A lit surface with one colour, or a picture of its own.
uniform vec4 albedo = seen(0.8, 0.8, 0.8, 1.0);
uniform sampler2D picture = image;
uniform vec4 picture_part = 0.0, 0.0, 1.0, 1.0;
uniform float roughness = 0.6;
uniform float metallic = 0.0;
uniform float specular = 0.5;
uniform vec3 emission = 0.0;
uniform float energy = 1.0;
uniform bool vertex_color = false;  // tints with the mesh's own colours
uniform float coat = 0.0;
uniform float coat_roughness = 0.1;
uniform float glass = 0.0;  // 1: keeps its glints where it is see-through, and closes toward its edges
uniform float rim = 0.0;
uniform float rim_tint = 0.5;

void surface(Point p, inout Surface s) {
	vec4 drawn = image(picture, picture_part.xy + p.uv * picture_part.zw);
	vec4 color = albedo * p.tint * drawn;
	if (vertex_color) color *= p.color;
	s.albedo = color.rgb;
	s.alpha = color.a;
	s.roughness = roughness;
	s.metallic = metallic;
	s.specular = specular;
	s.emission = emission * energy;
	s.coat = coat;
	s.coat_roughness = coat_roughness;
	s.glassy = glass;
	if (glass > 0.0) {
		// Toward its edges it hides more, but what is seen there is mirrored, not its own.
		s.alpha = mix(color.a, 1.0, glass * 0.7 * grazing(dot(p.normal, p.eye)));
		s.albedo *= color.a / max(s.alpha, 1e-3);
	}
	s.rim = rim;
	s.rim_tint = rim_tint;
}
