// Seen in place of a 2D effect that is broken or missing.
void paint(Spot p, inout vec4 color) { color.a = 0.0; }
