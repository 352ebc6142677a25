in float high, up, falls;
out vec4 picture;              // what darkens the floor, what darkens all up to the ceiling, light of the sky

void main() {
    if (high < .04 || high > 2.7 || up < -.5) discard;         // the floor, what is above, and ceilings
    float dark = smoothstep(.04, .3, high);
#ifdef WALLS
    picture = falls < 0. ? vec4(dark, up > .5 ? 0. : smoothstep(1.2, 1.6, high), 0., 1.) : vec4(0., 0., falls, 1.);
#else
    picture = vec4(dark, 0., 0., 1.);
#endif
}
