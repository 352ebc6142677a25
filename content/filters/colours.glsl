// Filters that only change colours. A line "//= name" begins a filter; words and numbers after it are what may be set, and its usual value.

//= tint red 1 green 1 blue 1
vec3 seen(vec2 at) { return world(at) * vec3(red, green, blue); }

//= blur size 4
vec3 seen(vec2 at) { return soft(at, size); }

//= CameraFilter10 brightness 1.07 saturation 1.1 contrast 1.2
vec3 seen(vec2 at) {
    vec3 now = (world(at) * brightness - .5) * contrast + .5;
    return mix(vec3(grey(now)), now, saturation);
}

//= CameraFilter11 strength 1
vec3 seen(vec2 at) { return mix(world(at), vec3(grey(world(at))), strength); }

//= CameraFilter12 strength 1
vec3 seen(vec2 at) { return mix(world(at), grey(world(at)) * vec3(1.08, .92, .68) + vec3(.05, .03, 0.), strength); }

//= CameraFilter13
vec3 seen(vec2 at) { return 1. - world(at); }

//= CameraFilter15 brightness 1.3
vec3 seen(vec2 at) { return world(at) * brightness; }

//= CameraFilter16
vec3 seen(vec2 at) {
    vec3 now = world(at);
    return pow(max(mix(vec3(grey(now)), now, 1.5), 0.), vec3(1.5)) * .9;
}

//= CameraFilter44 threshold .8 intensity .9
vec3 seen(vec2 at) { return glowing(at, threshold, vec3(intensity)); }

//= CameraFilter45 threshold .78 intensity 1.6 red 1 green .365 blue 0
vec3 seen(vec2 at) { return glowing(at, threshold, vec3(red, green, blue) * intensity); }

//= CameraFilter46
vec3 seen(vec2 at) {
    float place = fract(grey(world(at)) + time * .05);
    vec3  blue = vec3(.1, .2, 1.), pink = vec3(1., .15, .7), yellow = vec3(1., .95, .3);
    return place < .5 ? mix(blue, pink, place * 2.) : place < .9 ? mix(pink, yellow, place * 2.5 - 1.25) : mix(yellow, blue, place * 10. - 9.);
}

//= CameraFilter49
vec3 seen(vec2 at) {
    float heat = grey(soft(at, 3.));
    return heat < .4 ? mix(vec3(.05, .05, .5), vec3(.1, .8, .3), heat * 2.5) : heat < .7 ? mix(vec3(.1, .8, .3), vec3(1., .9, .2), heat * 3.33 - 1.33)
                                                                                        : mix(vec3(1., .9, .2), vec3(1., .15, .1), heat * 3.33 - 2.33);
}

//= CameraFilter50
vec3 seen(vec2 at) { return mix(world(at), rainbow(at.x + at.y * .5 - time * .1), .25); }

//= CameraFilter52
vec3 seen(vec2 at) {
    float light = grey(world(at)) * 1.5 + .08 * noise(at + fract(time));
    light *= .92 + .08 * sin(at.y * pixels.y * 2.);
    return vec3(.15, 1., .3) * light * smoothstep(.85, .35, length(at - .5));
}

//= CameraFilter74
vec3 seen(vec2 at) {
    vec3  now = world(at);
    float angle = time * 6.2832 / 5.;
    vec3  axis = vec3(.57735);
    return now * cos(angle) + cross(axis, now) * sin(angle) + axis * dot(axis, now) * (1. - cos(angle));
}
