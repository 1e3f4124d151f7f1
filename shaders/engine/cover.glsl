// One triangle over the whole target, for shaders that work out each pixel of it.
precision highp float;
out vec2 at;  // 0 to 1, from the bottom left
#ifdef GRAIN
uniform vec2 size;  // of the target
out float grain;    // its fraction is spread evenly over neighbouring pixels: the R2 sequence (Roberts 2018)
#endif

void main() {
	at = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
#ifdef GRAIN
	grain = dot(at * size, vec2(0.75487767, 0.56984029));
#endif
	gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
}
