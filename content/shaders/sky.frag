in vec3 direction;
out vec4 picture;
uniform sampler2D clouds;
uniform vec4 cloudAway, cloudSunwards, cloudShade;

void main() {
    vec3  towards = normalize(direction);
    vec3  sky = skyAt(towards);
    float up = 1. - asin(clamp(towards.y, -1., 1.)) / .9;
    if (up > 0. && up < 1.) {
        vec2  cloud = textureLod(clouds, vec2(atan(-towards.z, towards.x) / 6.28318 - .18 + eye.w * .00012, up), 0.).rg;
        float cover = smoothstep(.3, .75, cloud.g) * smoothstep(0., .08, up) * mix(.92, .55, smoothstep(.88, 1., up)) * skyTint.w;
        sky = mix(sky, mix(vec3(.66, .77, .91) * cloudShade.rgb, vec3(1., 1., .985) * mix(cloudAway.rgb, cloudSunwards.rgb, sunwards(towards)), smoothstep(.28, .84, cloud.r)), cover);
    }
    if (overcast.x > 0.) {     // grey layers over all of it
        float grey = textureLod(clouds, vec2(atan(-towards.z, towards.x) / 6.28318 + eye.w * .0002, .3 + .5 * up), 3.).r;
        vec3  cover = mix(vec3(.80, .82, .84), vec3(.58, .61, .66), smoothstep(0., .6, towards.y)) * (.9 + .16 * grey) * skyTint.rgb;
        sky = mix(sky, cover, overcast.x);
    }
    float sun = max(dot(towards, sunDirection.xyz), 0.);
    sky += sunLight.rgb * (pow(sun, 700.) * 1.2 + pow(sun, 24.) * .16 + pow(sun, 5.) * .07) * sunDirection.w;
    if (lamps.x > .6) {        // stars
        vec3  cell = floor(towards * 430.);
        float chance = fract(sin(dot(cell, vec3(12.9, 78.2, 37.7))) * 43758.5);
        sky += step(.9992, chance) * smoothstep(.1, .5, towards.y) * .55 * smoothstep(.6, 1., lamps.x) * (1. - skyTint.r);
    }
    sky = mix(sky, mix(fogColour.rgb, fogSunwards.rgb, sunwards(towards)), smoothstep(.10, -.02, towards.y) * fog.w);
    picture = vec4(sky, 1.);
}
