// Weather that reaches the lens. Sheltered: 1 under a roof, which keeps it off.

//= RainOnTheLens distance 0 sheltered 0
vec3 seen(vec2 at) {
    vec2  wide = vec2(pixels.x * pixels.w, 1.), bend = vec2(0.);
    float size = 1. + distance;
    for (int i = 0; i < 3; i++) {                      // small drops sit, large ones run
        float layer = float(i);
        vec2  spot = at * wide * (7. + 5. * layer) * size * vec2(1., .6);
        spot.y += time * (.5 - .22 * layer) + layer * 3.7;
        vec2  cell = floor(spot), drop = fract(spot) - .5 - (vec2(noise(cell), noise(cell + 7.)) - .5) * .6;
        float wet = smoothstep(.2, .08, length(drop * vec2(1., .8 + .5 * step(drop.y, 0.)))) * step(.62, noise(cell + 3.));
        bend += drop * wet;
    }
    bend *= 1. - sheltered;
    return world(at - bend * vec2(.22, .3)) + dot(bend, vec2(-.3, .9)) * .25;
}

//= SnowOnTheLens distance .32 size 1 sheltered 0
vec3 seen(vec2 at) {
    vec2  wide = vec2(pixels.x * pixels.w, 1.);
    float white = 0.;
    for (int i = 0; i < 5; i++) {                      // the near ones are large, soft and quick
        float layer = float(i) + 1. + distance * 4.;
        vec2  spot = at * wide * (2.5 + 2.2 * layer) / size;
        spot += vec2(sin(time * .6 + layer) * .4, time * (1.5 + .2 * layer));
        vec2  cell = floor(spot), flake = fract(spot) - .5 - (vec2(noise(cell), noise(cell + 7.)) - .5) * .7;
        white += smoothstep(.13, .02, length(flake)) * step(.5, noise(cell + 3.)) * .75;
    }
    return mix(world(at), vec3(.97, .98, 1.), clamp(white, 0., .9) * (1. - sheltered));
}

//= Blizzard sheltered 0
vec3 seen(vec2 at) {
    vec2  wide = vec2(pixels.x * pixels.w, 1.);
    float white = .3 + .18 * drift(at * wide * vec2(1.6, 4.) + vec2(time * 3.5, time * .8));
    for (int i = 0; i < 4; i++) {
        float layer = float(i);
        vec2  spot = at * wide * vec2(3. + 2. * layer, 12. + 9. * layer) + vec2(time * (9. - layer), time * (6. + layer));
        vec2  cell = floor(spot), flake = fract(spot) - .5;
        white += smoothstep(.3, .05, length(flake * vec2(.7, 1.))) * step(.7, noise(cell)) * .45;
    }
    return mix(world(at), vec3(.93, .95, .98), clamp(white, 0., .92) * (1. - sheltered));
}
