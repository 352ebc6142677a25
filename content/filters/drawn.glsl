// Filters that make the picture look drawn or printed.

//= CameraFilter26
vec3 seen(vec2 at) {
    vec3 now = soft(at, 1.5);
    return (floor(now * 5. + .5) / 5.) * (1. - smoothstep(.25, .5, edges(at, 1.2)));
}

//= CameraFilter27
vec3 seen(vec2 at) {
    float light = grey(world(at)), ink = 0.;
    vec2  point = at * pixels.xy;
    for (int i = 0; i < 4; i++) {
        float stroke = abs(fract((i % 2 == 0 ? point.x + point.y : point.x - point.y) / (i < 2 ? 9. : 6.)) - .5);
        if (light < .75 - .18 * float(i)) ink = max(ink, smoothstep(.36, .46, stroke));
    }
    return mix(vec3(.98, .97, .94), vec3(.12, .12, .16), max(ink, smoothstep(.3, .6, edges(at, 1.))));
}

//= CameraFilter28 dots 4.17
vec3 seen(vec2 at) {
    float light = grey(world(at));
    vec2  dot_ = fract(turned(at * pixels.xy, .785) / (dots * 1.44)) - .5;
    float ink = light > .7 ? 0. : light < .18 ? 1. : smoothstep(.06, 0., length(dot_) - .62 * sqrt(.75 - light));
    return vec3(1. - max(ink, smoothstep(.35, .6, edges(at, 1.2))));
}

//= CameraFilter30 dots 1
vec3 seen(vec2 at) {
    float light = grey(world(at)), line = abs(fract((at.x * pixels.x + at.y * pixels.y) / (dots * 5.)) - .5) * 2.;
    float ink = light > .72 ? 0. : light < .15 ? 1. : smoothstep(.1, 0., line - (.8 - light));
    return vec3(1. - max(ink, smoothstep(.35, .6, edges(at, 1.2))));
}

//= CameraFilter31 dots 1
vec3 seen(vec2 at) {
    vec3  flat_ = floor(soft(at, 2.) * 4. + .5) / 4. * .5 + .5;
    vec2  dot_ = fract(turned(at * pixels.xy, .785) / (dots * 6.)) - .5;
    float ink = smoothstep(.06, 0., length(dot_) - .6 * sqrt(max(0., .6 - grey(world(at))))) * .35;
    return flat_ * (1. - ink) * (1. - smoothstep(.35, .6, edges(at, 1.2)) * .85);
}

//= CameraFilter32 white 0
//= CameraFilter33 white 1
vec3 seen(vec2 at) {
    vec2  spot = centred(at);
    float ray = floor(atan(spot.y, spot.x) * 40.), beat = floor(time * 8.), reach = .3 + .35 * noise(vec2(ray, beat));
    return mix(world(at), vec3(white), step(.55, noise(vec2(ray, beat + 3.))) * smoothstep(reach, reach + .12, length(spot)));
}

//= CameraFilter34 pencil .001 red .1 green .05 blue .05
vec3 seen(vec2 at) {
    float grain = noise(floor(at * pixels.xy / 2.)) * .08, line = smoothstep(.12, .5, edges(at, pencil * 1000.) * (.75 + .5 * noise(at * 90.)));
    return mix(vec3(.97, .95, .9) - grain, vec3(red, green, blue), line);
}

//= CameraFilter43
vec3 seen(vec2 at) {
    vec2 cell = (floor(at * pixels.xy / 8.) + .5) * 8., spot = at * pixels.xy - cell;
    return world(cell * pixels.zw) * smoothstep(4., 3., length(spot)) * 1.15;
}

//= CameraFilter69
vec3 seen(vec2 at) { return world(at) * .75 + rainbow(time * .2 + at.x + at.y) * smoothstep(.1, .6, edges(at, 2.5)) * 1.2; }

//= CameraFilter72
vec3 seen(vec2 at) {
    float wave = sin(at.x * 7. + time) + sin(at.y * 9. - time * .7) + sin((at.x + at.y) * 6. + time * .5);
    vec3  plasma = mix(mix(vec3(.5, .2, .9), vec3(.2, .4, 1.), .5 + .5 * sin(wave)), vec3(1., .4, .8), .5 + .5 * cos(wave * 1.7));
    return mix(world(at), plasma, .4);
}
