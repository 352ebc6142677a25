in vec4 vertex;
in vec3 normal;
in vec4 colour;
in vec4 uv0;                   // u, v, layer, height over the own ground
uniform mat4 world;
uniform mat4 viewProjection;
uniform vec4 tint;
out vec3 place, facing;
out vec4 paint, spot;
#ifdef MIRROR
out vec4 seenAt;
#endif

void main() {
    vec4 at = world * vertex;
    mat3 turn = mat3(world);
    place = at.xyz;
    facing = mat3(cross(turn[1], turn[2]), cross(turn[2], turn[0]), cross(turn[0], turn[1])) * normal;
    paint = vec4(colour.rgb * tint.rgb, colour.a);
    spot = uv0;
    gl_Position = viewProjection * at;
#ifdef MIRROR
    seenAt = gl_Position;
#endif
}
