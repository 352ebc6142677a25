// A storey seen from above. WALLS are as thick as they are, and painted panes let the light of the sky fall in.
in vec4 vertex;
in vec3 normal;
in vec2 uv0;
in vec2 uv3;                   // x: layer, in steps
uniform mat4 world;
uniform vec4 roomArea;
out float high;                // over the floor
out float up;                  // 1 on top of things
out float falls;               // light of the sky: 1 at its pane to 0 where it ends

void main() {
    vec3 at = (world * vertex).xyz;
    high = at.y - roomArea.w;
    up = normal.y;
    falls = -1.;
#ifdef WALLS
    vec3 inwards = -normalize(mat3(world) * normal);
    if (uv3.x == 48.) {
        falls = 1. - step(.5, fract(uv0.y * 2.));
        at += inwards * mix(3.4, 0., falls);
    } else
        at += inwards * .24 * smoothstep(1.2, 2., high);
#endif
    gl_Position = vec4((at.xz - roomArea.xy) * roomArea.z * 2. - 1., 0., 1.);
    if (floor(uv3.x / 4.) == 24.) gl_Position = vec4(2., 2., 2., 1.);      // lamps cast no shade
}
