in vec2 at;
out vec4 picture;
uniform sampler2D source;

void main() { picture = vec4(texture(source, at).rgb, 1.); }
