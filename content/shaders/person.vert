in vec4 colour;
in vec2 uv0;                   // light that reaches the corner, width of its outline
in vec2 uv3;                   // y: how far it gives way to the wind, in steps
uniform mat4 viewProjection;
uniform vec4 tint;
uniform vec4 blown;            // how far the wind moves hems; w: how strong it is
uniform vec4 outline;          // x: share of the usual width; w: the bone whose skin is lit softly, from 1 on
out vec3 place, facing;
out vec4 paint;
out vec4 reaching;             // of the sun; of the light from all around; how softly it ends; 1: onto cloth

// Cloth flies out on the far side of the wind and lies against the legs on the near one. It goes sideways, never up.
vec3 inWind() {
    vec3  own = vec3(vertex.x, 0., vertex.z);
    vec2  side = vec2(dot(bones[0].xyz, own), dot(bones[2].xyz, own));           // seen from the hips
    float lee = dot(side, blown.xz) / max(length(side) * length(blown.xz), .0001);
    float gust = .74 + .16 * sin(eye.w * (1.5 + 2. * blown.w) + own.x * 5.) + .10 * sin(eye.w * (4. + 7. * blown.w) + 3. * lee);
    return blown.xyz * (uv3.y / 128. * mix(.1, 1., smoothstep(-1., 1., lee)) * gust);
}

void main() {
    vec3 at, outwards;
    bend(at, outwards);
    if (blown.w > 0.) at += inWind();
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
