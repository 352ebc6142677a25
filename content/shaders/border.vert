// A thing's back faces, three points larger on every side: what is left to see is a line round its edge.
in vec4 vertex;
uniform mat4 world;
uniform mat4 viewProjection;
uniform vec4 screen;           // 2 / width, 2 / height
uniform vec4 middle;

void main() {
    vec4 at = viewProjection * (world * vertex), from = viewProjection * middle;
    vec2 out_ = (at.xy / at.w - from.xy / from.w) / screen.xy;
    at.xy += out_ / max(length(out_), .001) * screen.xy * 3. * at.w;
    at.z += .01 / at.w;                                  // cloth has two faces in one place, and shows its own
    gl_Position = at;
}
