in vec4 colour;
in vec2 uv0;                   // light that reaches the corner, width of its outline
uniform mat4 viewProjection;
uniform vec4 tint;
uniform vec4 outline;          // x: share of the usual width; w: the bone whose skin is lit softly, from 1 on
out vec3 place, facing;
out vec4 paint;
out vec4 reaching;             // of the sun; of the light from all around; how softly it ends; 1: onto cloth

void main() {
    vec3 at, outwards;
    bend(at, outwards);
    outwards = normalize(outwards);
#ifdef OUTLINE
    at += outwards * (.00068 * uv0.y * outline.x * clamp(distance(at, eye.xyz), 1.5, 14.));
#endif
    place = at;
    facing = outwards;
    paint = vec4(colour.rgb * tint.rgb, uv0.x);
    float soft = dot(blendWeights, vec4(lessThan(abs(blendIndices + 1. - outline.w), vec4(.5))));
    reaching = vec4(roughlyPastStill(at + sunDirection.xyz * .25), mix(.55, 1., shadeAt(at)), soft, colour.a);
    gl_Position = viewProjection * vec4(at, 1.);
}
