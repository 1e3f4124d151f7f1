// Copies a picture of the frame's own size.
precision mediump float;
uniform sampler2D drawn;
out vec4 seen_color;

void main() { seen_color = texelFetch(drawn, ivec2(gl_FragCoord.xy), 0); }
