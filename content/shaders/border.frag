// A line round what one has picked.
out vec4 picture;
uniform vec4 tint;
#ifdef LEAVES
in vec3 place;
in vec4 spot;
uniform sampler2DArray layers;
#endif

void main() {
#ifdef LEAVES
    vec3 across = cross(dFdx(place), dFdy(place));       // as with the leaves themselves, no card is seen from its edge
    if (texture(layers, spot.xyz).a < mix(1.01, .45, smoothstep(.12, .34, abs(dot(normalize(across), normalize(place - eye.xyz)))))) discard;
#endif
    picture = vec4(tint.rgb, 1.);
}
