// Filters that bend, shift or cover the picture.

//= CameraFilter1 points 10
vec3 seen(vec2 at) {
    float apart = sin(time * 2.) * (.5 + .5 * noise(vec2(floor(time * 6.), 1.))) * points * pixels.z;
    return vec3(world(at + vec2(apart, 0.)).r, world(at).g, world(at - vec2(apart, 0.)).b);
}

//= CameraFilter2 distance 1
vec3 seen(vec2 at) {
    vec2  spot = centred(at);
    float far = length(spot), hole = .1 * distance;
    return far < hole ? vec3(0.) : world(back(spot * (1. + .09 * distance / far) + normalize(spot) * .008 * sin(far * 60. - time * 5.))) * smoothstep(hole, hole * 1.6, far);
}

//= CameraFilter5 far .35 fade .7 red .85 green .88 blue .92
vec3 seen(vec2 at) {           // the town's own fog does the rest, by distance; this is what of it hangs before the lens and the sky
    return mix(world(at), vec3(red, green, blue), fade * (.12 + .2 * smoothstep(.45, .75, at.y) * smoothstep(0., .35, .7 - far)));
}

//= CameraFilter7 sharp .3 size 9
vec3 seen(vec2 at) { return soft(at, smoothstep(sharp, .9, length(centred(at)) * 1.2) * size); }

//= CameraFilter8 x .55 y .6
vec3 seen(vec2 at) {
    vec2  spot = centred(at) - centred(vec2(x, y));
    float slice = floor(atan(spot.y, spot.x) * 2.2 + noise(vec2(floor(length(spot) * 5.), 3.))), crack = fract(atan(spot.y, spot.x) * 2.2 + noise(vec2(floor(length(spot) * 5.), 3.)));
    float line = smoothstep(.03, 0., min(crack, 1. - crack) * length(spot) * 2.) + smoothstep(.012, 0., abs(fract(length(spot) * 5.) - .02) / 5.) * .6;
    return mix(world(at + (vec2(noise(vec2(slice, 1.)), noise(vec2(slice, 2.))) - .5) * .012), vec3(1.), clamp(line, 0., .85));
}

//= CameraFilter9 x .5 y .5
vec3 seen(vec2 at) {
    vec2  spot = centred(at) - centred(vec2(x, y));
    float shard = floor(atan(spot.y, spot.x) * 1.6) + 10. * floor(length(spot) * 3.4 + .3 * noise(vec2(floor(atan(spot.y, spot.x) * 1.6), 5.)));
    return world(back(turned(spot, (noise(vec2(shard, 7.)) - .5) * .16) + centred(vec2(x, y)))) * (.88 + .24 * noise(vec2(shard, 9.)));
}

//= CameraFilter17 size 5 distortion 3.8
vec3 seen(vec2 at) {
    vec2 spot = centred(at);
    return world(back(spot * (1. - distortion * .13 * smoothstep(size * .07, 0., length(spot)))));
}

//= CameraFilter20
vec3 seen(vec2 at) { return glowing(at + .004 * vec2(sin(at.y * 14. + time), cos(at.x * 12. + time * .8)), .55, vec3(1.1)); }

//= CameraFilter22 x .5 y .5 speed 1
vec3 seen(vec2 at) {
    vec2  spot = centred(at) - centred(vec2(x, y));
    float ring = fract(time * speed * .6) * 1.3, near = length(spot) - ring;
    return world(back(spot + normalize(spot) * .05 * smoothstep(.12, 0., abs(near)) * (1.3 - ring) + centred(vec2(x, y))));
}

//= CameraFilter23 distortion .1
vec3 seen(vec2 at) {
    vec2 spot = centred(at);
    return world(back(turned(spot, distortion * 12. * smoothstep(.5, 0., length(spot)))));
}

//= CameraFilter24
vec3 seen(vec2 at) {
    for (int i = 0; i < 30; i++) {
        float one = float(i), runs = step(.8, noise(vec2(one, 3.)));
        vec2  drop = vec2(noise(vec2(one, 1.)), fract(noise(vec2(one, 2.)) - runs * time * .06));
        float size = .02 + .035 * noise(vec2(one, 4.));
        vec2  spot = centred(at) - centred(drop);
        if (length(spot) < size) return world(drop - spot * 4.) * (.85 + .5 * smoothstep(-size, size, spot.y - spot.x));
    }
    return world(at);
}

//= CameraFilter25 strength .012
vec3 seen(vec2 at) { return world(at + vec2(sin(at.y * 16. + time * 3.) * strength, 0.)); }

//= CameraFilter35 x .5 y .5 intensity 1
vec3 seen(vec2 at) {
    vec2  spot = (centred(at) - centred(vec2(x, y))) * 3.;
    float dark = smoothstep(.45, .75, drift(spot + time * .15) * .6 + drift(spot * 2.3 - time * .1) * .4) * intensity;
    return mix(world(at + dark * .03), vec3(.02, 0., .05), dark * .85) + vec3(.35, .1, .6) * dark * (1. - dark) * 1.6;
}

//= CameraFilter37
vec3 seen(vec2 at) {
    vec2 sway = vec2(sin(time * 1.3), cos(time)) * .014;
    return mix(world(at + sway), world(at - sway * 1.5), .4 + .1 * sin(time));
}

//= CameraFilter38 points 12
vec3 seen(vec2 at) {
    float beat = floor(time * 24.);
    return world(at + (vec2(noise(vec2(beat, 1.)), noise(vec2(beat, 2.))) - .5) * 2. * points * pixels.zw);
}

//= CameraFilter41 strength .3
vec3 seen(vec2 at) {
    vec2 spot = centred(at);
    return mix(world(at), vec3(step(0., sin(atan(spot.y, spot.x) * 3. + length(spot) * 30. - time * 4.))), strength);
}

//= CameraFilter42 radius .28
vec3 seen(vec2 at) { return world(at) * (.06 + .94 * smoothstep(radius * 1.15, radius * .85, length(centred(at)))); }

//= CameraFilter70 x 1 y 1
vec3 seen(vec2 at) {
    vec2 cell = floor(centred(at) * 9.);
    return world(at + (vec2(noise(cell), noise(cell + 7.)) - .5) * .06 * vec2(x, y)) * (.92 + .16 * noise(cell + 3.));
}

//= CameraFilter75
vec3 seen(vec2 at) {
    vec2  spot = centred(at);
    float line = min(abs(spot.x), abs(spot.y)) < pixels.w ? 1. : 0.;
    float mark = (abs(spot.y) < .014 && abs(fract(spot.x * 16. + .5) - .5) < .03) || (abs(spot.x) < .014 && abs(fract(spot.y * 16. + .5) - .5) < .03) ? 1. : 0.;
    return world(back(spot * .7)) * (1. - max(line, mark)) * smoothstep(.44, .43, length(spot));
}

//= CameraFilter76
vec3 seen(vec2 at) { return world(at) * smoothstep(.62 + .04 * sin(time * 1.5), .3, length(centred(at))); }

//= UnderwaterEffect
vec3 seen(vec2 at) {
    vec2  sway = vec2(sin(at.y * 9. + time * 1.4), cos(at.x * 8. + time)) * .005;
    float ray = pow(drift(vec2((at.x + at.y * .35) * 9., time * .3)), 3.) * smoothstep(.2, 1., at.y) * .35;
    vec3  now = mix(world(at + sway), vec3(.08, .42, .5), .38 + .25 * smoothstep(.4, 0., abs(at.y - .5))) + ray * vec3(.7, 1., .9);
    for (int i = 0; i < 10; i++) {
        vec2  bubble = vec2(noise(vec2(float(i), 1.)) + .01 * sin(time * 3. + float(i)), fract(noise(vec2(float(i), 2.)) + time * .12));
        float far = length(centred(at) - centred(bubble)) / (.006 + .006 * noise(vec2(float(i), 3.)));
        now += vec3(.5) * smoothstep(.35, 0., abs(far - .8));
    }
    return now;
}

//= FadeManager.TransitionCirclMaterial open 1
vec3 seen(vec2 at) { return world(at) * smoothstep(-.01, .01, open * 1.05 - length(centred(at))); }

//= HeavyRainFilter depth 1
vec3 seen(vec2 at) {
    vec3 now = vec3(0.);
    vec2 bent = vec2(0.);
    for (int i = 1; i <= 2; i++) {
        vec2  cell = vec2(at.x * 55. * float(i) + at.y * 9., at.y * 3.5 * float(i) + time * 1.75 * float(i));
        float streak = step(.82, noise(floor(cell))) * smoothstep(.5, 0., abs(fract(cell.x) - .5)) * smoothstep(0., .3, fract(cell.y)) * smoothstep(1., .5, fract(cell.y));
        bent.x += streak * .012 / float(i);
        now += streak * .13 * vec3(.8, .9, 1.);
    }
    return world(at + bent) + now / (1. + depth);
}

//= SnowFilter depth 1 size 1
vec3 seen(vec2 at) {
    vec3 now = world(at);
    for (int i = 1; i <= 3; i++) {
        float near = float(i) * depth;
        vec2  cell = centred(at) * (7. + 7. * near) + vec2(time * .35 + sin(time * .6 + near), time * (1.4 + .4 * near));
        vec2  flake = vec2(noise(floor(cell)), noise(floor(cell) + 5.)) * .6 + .2;
        now += smoothstep(.16 * size, 0., length(fract(cell) - flake)) * .8 * step(.45, noise(floor(cell) + 9.));
    }
    return now;
}

//= BlizzardFilter
vec3 seen(vec2 at) {
    float gust = .6 + .4 * sin(time * 3.14);
    vec3  now = mix(world(at), vec3(.95, .97, 1.), .25 * smoothstep(.1, .7, length(at - .5)) + .08 * gust);
    for (int i = 1; i <= 3; i++) {
        vec2 cell = turned(centred(at), .35) * vec2(12., 30.) * float(i) * .7 + vec2(-time * (9. + 4. * gust), time * .8);
        now += step(.72, noise(floor(cell))) * smoothstep(.5, .1, length((fract(cell) - .5) * vec2(1., 1.4))) * .45;
    }
    return now;
}
