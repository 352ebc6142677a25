in vec2 at;
out vec4 picture;
uniform vec4 cover;

void main() { picture = cover; }
