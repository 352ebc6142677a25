// Into a shadow map: only the depth counts.
in vec4 vertex;
in vec4 uv0;
uniform mat4 world;
uniform mat4 viewProjection;
out vec3 spot;

void main() {
    spot = uv0.xyz;
    gl_Position = viewProjection * (world * vertex);
    if (uv0.z == 12.) gl_Position = vec4(2., 2., 2., 1.);      // painted panes: the sun shines into rooms
}
