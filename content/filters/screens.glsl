// Filters that look like tapes, films and old screens.

//= CameraFilter39
vec3 seen(vec2 at) {
    float beat = floor(time * 2.), strip = floor(at.y * 18.), jump = step(.8, noise(vec2(strip, beat))) * step(fract(time * 2.), .4) * (noise(vec2(strip, beat + 5.)) - .5) * .12;
    return vec3(world(at + vec2(jump, 0.)).r, world(at + vec2(jump * .7, 0.)).g, world(at + vec2(jump * .4, 0.)).b);
}

//= CameraFilter40
vec3 seen(vec2 at) {
    vec2  block = floor(at * pixels.xy / 16.);
    float beat = floor(time * 4.), hit = step(.93, noise(block + beat));
    vec3  now = world(at + hit * (vec2(noise(block), noise(block + 3.)) - .5) * .1);
    return mix(now, now.gbr, hit);
}

//= CameraFilter53 brightness -.5
vec3 seen(vec2 at) {
    float band = smoothstep(.05, 0., abs(at.y - fract(time * .15)));
    vec3  now = soft(at + vec2(band * (noise(vec2(at.y * 90., time)) - .5) * .05, 0.), 2.);
    return mix(vec3(grey(now)), now, .65) * (1. + brightness * .24) + .03 + band * noise(at * 300. + time) * .3;
}

//= CameraFilter54
vec3 seen(vec2 at) {
    vec2 glass = bulged(at, .25);
    return rounded(glass, vec3(grey(world(glass))) * (.8 + .2 * step(.5, fract(glass.y * pixels.y / 6.))) * (.92 + .08 * noise(vec2(floor(time * 18.), 1.))) * 1.1, .3);
}

//= CameraFilter55
vec3 seen(vec2 at) {
    vec2 glass = bulged(at, .2), cell = (floor(glass * pixels.xy / 4.) + .5) * 4. * pixels.zw;
    vec3 now = world(cell);
    return rounded(glass, mix(vec3(grey(now)), now, 1.35) * (.65 + .45 * step(.3, fract(glass.y * pixels.y / 4.))), .12);
}

//= CameraFilter58
vec3 seen(vec2 at) {
    vec2 apart = (at - .5) * length(at - .5) * .03;
    return vec3(world(at + apart).r, world(at).g, world(at - apart).b) * (.9 + .1 * sin(at.y * pixels.y * 2.));
}

//= CameraFilter59
vec3 seen(vec2 at) {
    vec2 block = (floor(at * pixels.xy / 8.) + .5) * 8. * pixels.zw;
    vec3 now = world(at), coarse = world(block);
    return floor((coarse + (grey(now) - grey(coarse)) * .5) * 10. + .5) / 10.;
}

//= CameraFilter61 fade 1
vec3 seen(vec2 at) { return world(at) + (noise(at * 7. + fract(time * 7.)) - .5) * .16 * fade; }

//= CameraFilter63
vec3 seen(vec2 at) {
    float beat = floor(time * 14.);
    at += vec2(0., (noise(vec2(beat, 1.)) - .5) * .006);
    vec3  now = grey(world(at)) * vec3(1.08, .92, .68) * (.88 + .14 * noise(vec2(beat, 2.)));
    float scratch = smoothstep(.0015, 0., abs(at.x - noise(vec2(floor(time * 3.), 3.)))) * step(.4, noise(vec2(beat, 4.)));
    float dust = step(.9994, noise(floor(at * pixels.xy / 3.) + beat));
    return (now + scratch * .3 - dust * .6) * smoothstep(.95, .4, length(at - .5));
}

//= CameraFilter65
vec3 seen(vec2 at) {
    float low = smoothstep(.06, 0., at.y);
    vec3  now = soft(at + vec2(low * (noise(vec2(floor(at.y * 200.), floor(time * 20.))) - .5) * .08, 0.), 1.6);
    float record = smoothstep(.016, .014, length(centred(at) - centred(vec2(.93, .92)))) * step(.5, fract(time));
    return mix(mix(vec3(grey(now)), now, .8), vec3(1.), record);
}

//= CameraFilter66
vec3 seen(vec2 at) {
    vec3  sharp = world(at), late = soft(at - vec2(.008, 0.), 5.);
    float line = step(.992, noise(vec2(floor(at.y * pixels.y / 2.), floor(time * 12.)))) * .25;
    return late + grey(sharp) - grey(late) + line;
}

//= CameraFilter67
vec3 seen(vec2 at) {
    float band = fract(at.y * 5. + at.x * .4 - time * 1.5), torn = smoothstep(.15, 0., band) + smoothstep(.85, 1., band);
    vec3  now = world(at + vec2(torn * .06 * (noise(vec2(floor(at.y * 150.), floor(time * 20.))) - .2), 0.));
    return mix(vec3(grey(now)), now, .6) + step(.6, noise(vec2(at.x * 40., floor(at.y * 260.) + time))) * torn * .5;
}

//= CameraFilter68
vec3 seen(vec2 at) {
    vec2 glass = bulged(at, .12);
    return rounded(glass, world(glass) * vec3(1.1, 1., .82) + .08 * smoothstep(.18, 0., abs(fract(glass.y - time * .12) - .5)), .2);
}
