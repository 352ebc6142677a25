in vec4 vertex;                // pixels from the upper left
in vec2 uv0;
in vec4 colour;
uniform vec4 screen;           // 2 / width, 2 / height
out vec2 spot;
out vec4 paint;

void main() {
    spot = uv0;
    paint = colour;
    gl_Position = vec4(vertex.x * screen.x - 1., 1. - vertex.y * screen.y, 0., 1.);
}
