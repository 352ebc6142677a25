in vec3 direction;
flat in vec3 moonAhead;
out vec4 picture;
uniform sampler2D clouds;

#ifdef NIGHT
// One in each cell of a flat map of the sky, at most; few are bright, some of them warm.
vec3 starsAt(vec3 towards) {
    vec2  at = towards.xz / (1. + abs(towards.y)) * 96., cell = floor(at);
    vec4  dice = fract(cell.xyxy * vec4(.1031, .1030, .0973, .1099));
    dice = fract((dice + dot(dice, dice.wzxy + 33.33)) * (dice.yzwx + dice.zwxy));
    float bright = dice.z * dice.z;
    bright *= bright;
    bright *= bright * bright;
    vec2  away = at - cell - .25 - .5 * dice.xy;
    return mix(vec3(.72, .86, 1.), vec3(1., .86, .66), dice.w * dice.w) * bright * clamp(1.15 - dot(away, away) / (.012 + .05 * bright), 0., 1.);
}
#endif

void main() {
    vec3  towards = normalize(direction);
    vec3  sky = skyAt(towards);
    float cover = 0., hidden = 0., up = 1. - asin(clamp(towards.y, -1., 1.)) / .9;
    if (up > 0. && up < 1. && overcast.x == 0.) {
        vec2  cloud = textureLod(clouds, vec2(atan(-towards.z, towards.x) / 6.28318 - .18 + eye.w * .00012, up), 0.).rg;
        cover = smoothstep(.3, .75, cloud.g) * smoothstep(0., .08, up) * mix(.92, 0., smoothstep(.77, .885, up)) * skyTint.w * (1. - .4 * moon.w);
        hidden = smoothstep(.10, .35, cloud.g) * (1. - smoothstep(.84, .90, up));
        sky = mix(sky, mix(vec3(.66, .77, .91) * cloudShade.rgb, vec3(1., 1., .985) * mix(cloudAway.rgb, cloudSunwards.rgb, sunwards(towards)), smoothstep(.28, .84, cloud.r)), cover);
    }
    if (overcast.x > 0.) {     // heavy clouds roll past in rows; their light edges lie over dark bellies
        vec2  at = towards.xz / (max(towards.y, 0.) + .16) * 1.3 + eye.w * vec2(.010, .004);
        at += vec2(sin(at.y * 1.7 + 1.3 * sin(at.x * .8)), sin(at.x * 1.4 + 1.1 * sin(at.y * 1.1))) * .55;
        float form = .5 + .27 * sin(at.x * 1.9 + sin(at.y * 2.3)) + .23 * sin(at.y * 3.1 + 1.4 * sin(at.x * 2.7));
        form += .18 * (textureLod(clouds, vec2(atan(-towards.z, towards.x) / 3.14159, .3 + .5 * up), 1.5).r - .5);
        sky = mix(sky, mix(cloudShade.rgb, cloudAway.rgb * 1.08, smoothstep(.15, .9, form)), .75 * smoothstep(.02, .2, towards.y));
    }
    float sun = max(dot(towards, sunDirection.xyz), 0.);
    sky += sunLight.rgb * (pow(sun, 700.) * 1.2 + pow(sun, 24.) * .16 + pow(sun, 5.) * .07) * sunDirection.w;
#ifdef NIGHT
    vec3  away = direction - moonAhead;
    float past = .5 * dot(away, away), clear = moon.w * (1. - cover);        // the moon's disc
    float band = dot(towards, vec3(.46, .52, -.72));          // the Milky Way
    sky += vec3(.17, .20, .34) * (moon.w * (1. - hidden) * exp(-band * band * 22.) * (.45 + .55 * sin(towards.x * 9. + 2. * sin(towards.z * 7. + towards.y * 5.))));
    sky += starsAt(towards) * (moon.w * (1. - hidden) * clamp(towards.y * 4., 0., 1.)) + vec3(.50, .62, .80) * (moon.w * .0022 / (past + .004));
    sky = mix(sky, vec3(1., .97, .86), clamp((.00054 - past) * 12000., 0., 1.) * clear);
#endif
    vec3 air = mix(fogColour.rgb, fogSunwards.rgb, sunwards(towards));
    if (fog.w > .86) {         // who stands in fog sees it drift past in swathes
        float round = atan(-towards.z, towards.x) * 3., rises = towards.y * 17.;
        float swathe = sin(rises + 1.3 * sin(round + eye.w * .05)) * (.6 + .4 * sin(round * 2. - rises * .4 - eye.w * .03));
        float veil = smoothstep(.86, 1., fog.w);
        air *= 1. + swathe * .07 * smoothstep(0., .1, towards.y) * veil;
        air *= mix(vec3(1.), mix(vec3(1.05, 1.01, .97), vec3(.80, .87, 1.), smoothstep(0., .8, towards.y)), veil);
        air += fogSunwards.rgb * ((pow(sun, 260.) * .5 + pow(sun, 12.) * .16) * sunDirection.w * veil);           // the sun is a pale disc
    }
    sky = mix(sky, air, smoothstep(fogColour.w, -.02, towards.y) * fog.w);
    picture = vec4(sky, 1.);
}
