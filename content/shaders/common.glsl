// What all programs of a frame know.
uniform vec4 eye;              // w: seconds
uniform vec4 sunDirection;     // towards it; w: share of its disc in the sky
uniform vec4 sunLight;
uniform vec4 skyLight;
uniform vec4 skyTint;          // w: share of the clouds
uniform vec4 fog;              // from, to, most; w: share of it in the sky
uniform vec4 fogColour, fogSunwards;              // away from the sun and under it; w: how high it stands in the sky, a sine, and how much mist lies over the ground
uniform vec4 horizonAway, horizonSunwards;        // of the evening; w: share of it in the sky
uniform vec4 cloudAway, cloudSunwards, cloudShade;
uniform vec4 moon;             // towards it; w: share of the night
uniform vec4 overcast;         // x: share of grey clouds over all; y: lamps in rooms; z: hours on the clocks; w: more light in rooms
uniform vec4 roomSky, roomWindows, roomSun;       // daylight in rooms, before their windows, and where the sun comes in
uniform vec4 panes;            // what the evening puts into windows, seen from rooms; w: how much of it
uniform vec4 lamps;            // x: how many of them are lit, y: how bright they light the ground; zw: where the sun is, on a map

// 1 towards the sun, 0 away from it, however high it stands.
float sunwards(vec3 way) {
    float near = dot(way.xz, lamps.zw) * .5 + .5;
    return near * near;
}

vec3 skyAt(vec3 towards) {
    float height = max(towards.y, 0.);
    vec3  level = mix(horizonAway.rgb, horizonSunwards.rgb, sunwards(towards));
    if (overcast.x > 0.) return mix(mix(level, cloudAway.rgb, clamp(height * 6., 0., 1.)), cloudShade.rgb, clamp(height * 1.5 - .12, 0., 1.));
    vec3  sky = mix(vec3(.80, .91, .965), vec3(.43, .70, .93), smoothstep(0., .22, height));
    sky = mix(sky, vec3(.17, .43, .80), smoothstep(.15, .75, height)) * skyTint.rgb;
    return mix(sky, level, horizonAway.w * exp(-4.5 * height));
}

vec3 asSeen(vec3 light) {
    vec3  seen = sqrt(1. - exp(-1.32 * light));
    float grey = dot(seen, vec3(.3, .6, .1));
    return max(mix(vec3(grey), seen, 1.14), 0.);
}

// By day near hills turn blue, far ones pale; what shines by itself is seen through more of it.
vec3 inFog(vec3 colour, vec3 from, float shining) {
    vec3  way = from - eye.xyz;
    float far = length(way), thick = clamp((far - fog.x) / (fog.y - fog.x), 0., 1.);
    thick *= (.3 + .7 * thick) * fog.z;
    float high = max(eye.y - 25., 0.) * .012 * (1. - smoothstep(600., 1500., far));        // it lies low: less of it is under who looks down
    high += max(eye.y - 16., 0.) * .11 * clamp((fog.w - .85) / .15, 0., 1.) * (1. - .8 * smoothstep(120., 700., far));      // of a thick one, too
    thick /= 1. + high;
    thick = mix(thick, thick * thick * .55, shining);
    float mist = fogSunwards.w * fog.z * clamp(far * .0125 - .1, 0., 1.) * clamp(min(1.1 - way.y * .4, way.y * .25 + 2.2), 0., 1.) * max(1. - 2. * shining, 0.);         // none on water
    thick += (1. - thick) * mist;
    vec3  air = mix(fogColour.rgb, fogSunwards.rgb, sunwards(way / far));
    return mix(colour, air * mix(vec3(.56, .77, 1.), vec3(1.), max(thick, max(horizonAway.w, fog.w * 6.67 - 5.67))), thick);
}
