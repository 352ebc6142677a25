in vec4 vertex;
in vec4 colour;                // light to add; alpha: how much it covers
in vec2 uv0;
uniform mat4 viewProjection;
out vec4 paint;
out vec2 spot;
out vec3 place;

void main() {
    paint = colour;
    spot = uv0;
    place = vertex.xyz;
    gl_Position = viewProjection * vertex;
}
