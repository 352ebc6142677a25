// Soft light in two steps.
in vec3 place, facing;
in vec4 paint;
in vec4 reaching;
out vec4 picture;
uniform vec4 personSun, personShade, personSky, personRoom;
uniform vec4 lampTowards;      // the nearest one; w: how strongly it shines here
uniform vec4 lampColour;
uniform vec4 right;
uniform vec4 outline;          // y: 1 in a room, whose light comes from above and from the viewer; z: the share that has faded

// White cloth under a warm lamp would have the colour of skin: it takes a sixth of any light's warmth.
vec3 onCloth(vec3 light) {
    const vec3 seen = vec3(.3, .6, .1);
    vec3 pale = max(light, mix(light.rrr, light, 1. / 6.));
    return mix(light, pale * (dot(light, seen) / max(dot(pale, seen), .001)), reaching.w);
}

void main() {
    if (outline.z > 0. && fades(outline.z)) discard;
    vec3 colour = paint.rgb, look = normalize(eye.xyz - place), normal = normalize(facing);
#ifdef OUTLINE
    vec3 light = mix(personShade.rgb, vec3(1.), max(max(reaching.x * personSun.w, lampTowards.w), outline.y));
    vec3 seen = (colour * vec3(.50, .38, .44) + vec3(.03, .02, .04)) * light;
#else
    if (gl_FrontFacing == (right.w > 0.)) normal = -normal;      // our front faces are the clockwise ones, but not in a mirror
    float open = paint.a;
    vec3 towards = normalize(mix(sunDirection.xyz, look * .7 + vec3(0., .7, 0.), outline.y));
    float sun = (dot(normal, towards) * .5 + .5) * mix(.62, 1., open);
    float soft = reaching.z * .13;
    float bright = (.7 * smoothstep(.44 - soft, .50 + soft, sun) + .3 * smoothstep(.58, .72, sun)) * mix(reaching.x * personSun.w, 1., outline.y);
    float lamp = (dot(normal, lampTowards.xyz) * .5 + .5) * mix(.62, 1., open) + .1;
    float warm = (.7 * smoothstep(.44, .50, lamp) + .3 * smoothstep(.58, .72, lamp)) * lampTowards.w;

    vec3 shade = mix(personShade.rgb, max(personShade.rgb, lampColour.rgb * .62), lampTowards.w * .55) * mix(.8, 1., open) * mix(reaching.y, 1., personShade.w);
    shade = onCloth(mix(shade, personRoom.rgb * vec3(.93, .87, .90), outline.y));
    vec3 seen = mix(pow(colour, vec3(1.4)) * shade, colour * onCloth(mix(personSun.rgb, personRoom.rgb, outline.y)), bright);
    seen *= 1. + outline.y * reaching.x * personRoom.w * .3 * smoothstep(.5, .8, dot(normal, sunDirection.xyz) * .5 + .5);       // through a window
    seen = mix(seen, max(seen, colour * onCloth(lampColour.rgb)), warm);
    vec3 sky = onCloth(personSky.rgb);
    seen += colour * sky * .1 * (normal.y * .5 + .5) * (1. - bright * .5);
    float rim = smoothstep(.62, .80, 1. - max(dot(normal, look), 0.)) * smoothstep(-.45, .25, normal.y);
    seen += rim * .3 * sky * (.35 + .65 * colour) * open;
#endif
    picture = vec4(inFog(seen, place, 0.), 1.);
}
