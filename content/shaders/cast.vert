// Into a shadow map: only the depth counts.
in vec4 vertex;
in vec2 uv0;
in vec2 uv3;                   // x: layer, in steps
uniform mat4 world;
uniform mat4 viewProjection;
out vec3 spot;

void main() {
    spot = vec3(uv0, uv3.x / 4.);
    gl_Position = viewProjection * (world * vertex);
    if (fract(spot.z) > .1 && uv3.y == 0.) gl_Position = vec4(2., 2., 2., 1.);      // lanterns and flags on ropes: spots far from what casts them
    if (spot.z == 12.) gl_Position = vec4(2., 2., 2., 1.);      // painted panes: the sun shines into rooms
}
