// The whole screen, as far away as can be.
in vec4 vertex;
uniform mat4 towards;          // from the screen to directions
out vec3 direction;

void main() {
    direction = (towards * vec4(vertex.xy, 1., 1.)).xyz;
    gl_Position = vec4(vertex.xy, .999999, 1.);
}
