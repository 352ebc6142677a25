in vec3 spot;
out vec4 picture;
uniform sampler2DArray layers;

void main() {
#ifdef LEAVES
    if (texture(layers, spot).a < .45) discard;
#endif
    picture = vec4(1.);
}
