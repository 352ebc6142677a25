uniform mat4 viewProjection;
out vec3 spot;

void main() {
    vec3 at, outwards;
    bend(at, outwards);
    spot = vec3(0.);
    gl_Position = viewProjection * vec4(at, 1.);
}
