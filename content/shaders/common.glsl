// What all programs of a frame know.
uniform vec4 eye;              // w: seconds
uniform vec4 sunDirection;     // towards it; w: share of its disc in the sky
uniform vec4 sunLight;
uniform vec4 skyLight;
uniform vec4 skyTint;          // w: share of the clouds
uniform vec4 fog;              // from, to, most; w: share of it in the sky
uniform vec4 fogColour;        // w: how much warmer towards the sun
uniform vec4 overcast;         // x: share of grey clouds over all
uniform vec4 lamps;            // x: how many of them are lit, y: how bright they light the ground

vec3 skyAt(vec3 towards) {
    float height = max(towards.y, 0.);
    vec3  sky = mix(vec3(.80, .91, .965), vec3(.43, .70, .93), smoothstep(0., .22, height));
    return mix(sky, vec3(.17, .43, .80), smoothstep(.15, .75, height)) * skyTint.rgb;
}

vec3 asSeen(vec3 light) {
    vec3  seen = sqrt(1. - exp(-1.32 * light));
    float grey = dot(seen, vec3(.3, .6, .1));
    return max(mix(vec3(grey), seen, 1.14), 0.);
}

// Near hills turn blue, far ones pale; what shines by itself is seen through more of it.
vec3 inFog(vec3 colour, vec3 from, float shining) {
    vec3  way = from - eye.xyz;
    float far = length(way), thick = clamp((far - fog.x) / (fog.y - fog.x), 0., 1.) * fog.z;
    thick = mix(thick, thick * thick * .55, shining);
    float sunwards = max(dot(way / far, sunDirection.xyz), 0.);
    vec3  air = mix(fogColour.rgb, fogColour.rgb * vec3(1.12, 1.02, .88), sunwards * sunwards * sunwards * sunwards * fogColour.w);
    return mix(colour, air * mix(vec3(.66, .82, 1.), vec3(1.), thick * thick), thick);
}
