// Draws depth alone, for shadows and for what is drawn before the light.
precision mediump float;

void main() {}
