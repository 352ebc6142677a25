// A card that faces the eye: all its corners lie in one place, the normal says how far each is out.
in vec4 vertex;
in vec3 normal;
in vec4 colour;
in vec4 uv0;
uniform mat4 world;
uniform mat4 viewProjection;
uniform vec4 right;
uniform vec4 up;               // w: how much bigger in the mist
out vec4 paint;
out vec2 spot;
out float far;

void main() {
    vec3 at = (world * vertex).xyz, way = eye.xyz - at;
    far = length(way);
    at += way / max(far, 1.) * .35 + (right.xyz * normal.x + up.xyz * normal.y) * up.w;
    paint = colour;
    spot = uv0.xy;
    gl_Position = viewProjection * vec4(at, 1.);
}
