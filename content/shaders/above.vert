// The town seen from above: the higher something stands over its ground, the more it darkens what is round it.
in vec4 vertex;
in vec2 uv3;                   // y: height over the own ground, in steps
uniform mat4 world;
uniform vec4 shadeArea;
out float dark;

void main() {
    vec3 at = (world * vertex).xyz;
    dark = clamp((uv3.y / 128. - .12) / .98, 0., 1.);
#ifdef LEAVES
    dark *= .5;
#endif
    gl_Position = vec4((at.xz - shadeArea.xy) * shadeArea.z * 2. - 1., 0., 1.);
}
