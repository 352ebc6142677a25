// One triangle over the whole target.
in vec4 vertex;
out vec2 at;                   // 0 to 1 from the lower left

void main() {
    at = vertex.xy * .5 + .5;
    gl_Position = vec4(vertex.xy, 0., 1.);
}
