// Where the sun and the lamps reach: what stands still and what moves have a shadow map each, shade and lamps are seen from above.
uniform sampler2DShadow stillShadow;
uniform sampler2DShadow movingShadow;
uniform sampler2D shadeFromAbove;
uniform sampler2D roomsFromAbove;    // shade near the floor, shade up to the ceiling, light of the sky
uniform sampler2D lampsFromAbove;
uniform mat4 stillShadowView;
uniform mat4 movingShadowView;
uniform vec4 shadeArea;        // x, z of its corner, 1 / its width
uniform vec4 roomArea;         // w: height of the floor
uniform vec4 lampArea;

float edge(vec3 spot) {                        // 1 inside the map, 0 on its rim
    vec2 rim = abs(spot.xy - .5) * 2.;
    return 1. - smoothstep(.88, 1., max(rim.x, rim.y));
}

float pastStill(vec3 at) {
    vec3  spot = (stillShadowView * vec4(at, 1.)).xyz;
    float inside = edge(spot), texel = 1. / 2048.;
    if (inside <= 0.) return 1.;
#ifdef ROUGH
    float light = 4. * texture(stillShadow, spot);
#else
    float light = texture(stillShadow, spot + vec3(-texel, -.4 * texel, 0.)) + texture(stillShadow, spot + vec3(.4 * texel, -texel, 0.)) +
                  texture(stillShadow, spot + vec3(texel, .4 * texel, 0.)) + texture(stillShadow, spot + vec3(-.4 * texel, texel, 0.));
#endif
    return mix(1., light * .25, inside);
}

float roughlyPastStill(vec3 at) {                // for corners, that lie closer than a soft edge is wide
    vec3  spot = (stillShadowView * vec4(at, 1.)).xyz;
    float inside = edge(spot);
    return inside <= 0. ? 1. : mix(1., texture(stillShadow, spot), inside);
}

float pastMoving(vec3 at) {
    vec3  spot = (movingShadowView * vec4(at, 1.)).xyz;
    float inside = edge(spot);
    return inside <= 0. ? 1. : mix(1., texture(movingShadow, spot), inside);
}

#ifdef LAND                        // nobody sees there whose shadow is missing
float sunReaches(vec3 at, vec3 normal) { return pastStill(at + normal * .09); }
#else
float sunReaches(vec3 at, vec3 normal) { return pastStill(at + normal * .09) * pastMoving(at + normal * .04); }
#endif

float shadeAt(vec3 at) {
    vec2 spot = (at.xz - shadeArea.xy) * shadeArea.z;
    return mix(1., texture(shadeFromAbove, spot).r, edge(vec3(spot, 0.)));
}

// Shade from above and light from windows, on the viewer's storey.
vec2 inRoom(vec3 at) {
    vec2  spot = (at.xz - roomArea.xy) * roomArea.z;
    vec3  found = texture(roomsFromAbove, spot).rgb;
    float high = at.y - roomArea.w, here = edge(vec3(spot, 0.)) * smoothstep(-.5, -.2, high) * (1. - smoothstep(3.8, 4.4, high));
    return mix(vec2(.88, .25), vec2(mix(found.r * found.r, found.g * found.g, smoothstep(.05, .4, high)), 1. - found.b), here);
}

// Kept as roots, so that dim light has its steps too.
vec3 lampsAt(vec3 at) {
    vec2 spot = (at.xz - lampArea.xy) * lampArea.z;
    vec3 light = texture(lampsFromAbove, spot).rgb * edge(vec3(spot, 0.));
    return light * light;
}

float roomLampsAt(vec3 at) {
    float light = texture(lampsFromAbove, (at.xz - lampArea.xy) * lampArea.z).a;
    return min(light * light * 1.9, .9);
}
