in float dark;
out vec4 picture;

void main() { picture = vec4(dark); }
