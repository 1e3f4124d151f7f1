// A polished ball whose skin is a picture, laid around it.
uniform sampler2D picture = image;

void surface(Point p, inout Surface s) {
	s.albedo = image(picture, p.uv).rgb;
	s.roughness = 0.16;
	s.coat = 1.0;
	s.coat_roughness = 0.05;
}
