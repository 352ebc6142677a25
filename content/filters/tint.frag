//: red 1
//: green 1
//: blue 1
in vec2 at;
out vec4 picture;
uniform sampler2D source;
uniform float red, green, blue;

void main() { picture = vec4(texture(source, at).rgb * vec3(red, green, blue), 1.); }
