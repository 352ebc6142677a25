// A narrow and a wide blur together are the shade round things.
in vec2 at;
out vec4 picture;
uniform sampler2D narrow;
uniform sampler2D wide;

void main() { picture = (1. - texture(narrow, at) * .5) * (1. - texture(wide, at) * .5); }
