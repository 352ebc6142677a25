// The whole screen, as far away as can be.
in vec4 vertex;
uniform mat4 towards;          // from the screen to directions
out vec3 direction;
flat out vec3 moonAhead;       // where it stands on the plane that directions lie in: a disc there is round wherever one sees it

void main() {
    direction = (towards * vec4(vertex.xy, 1., 1.)).xyz;
    float far = dot((towards * vec4(0., 0., 1., 1.)).xyz, moon.xyz);
    moonAhead = far > .05 ? moon.xyz / far : vec3(99.);
    gl_Position = vec4(vertex.xy, .999999, 1.);
}
