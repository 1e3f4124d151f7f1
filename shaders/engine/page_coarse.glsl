// Enlarges what an effect made at half of the page's size.
precision highp float;
uniform sampler2D drawn_picture;
out vec4 seen_color;

void main() { seen_color = texture(drawn_picture, gl_FragCoord.xy * 0.5 / vec2(textureSize(drawn_picture, 0))); }
