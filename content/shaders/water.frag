in vec3 place, facing;
in vec4 paint, spot;
out vec4 picture;
uniform sampler2DArray layers;

float waves(vec2 at, float coarse) {
    return textureLod(layers, vec3(at / 46. + eye.w * .01, 21.), coarse - 2.5).r + textureLod(layers, vec3(at.yx / 8. - eye.w * .013, 21.), coarse).r;
}

void main() {
#ifdef THROUGH                 // from above one sees who dives
    if (standsBefore(place) && mod(dot(floor(gl_FragCoord.xy), vec2(1., 2.)), 4.) > .5) discard;
#endif
    vec3  look = normalize(place - eye.xyz);
    float far = distance(place, eye.xyz), coarse = log2(max(1., far * .12 / max(-look.y, .06))), steep = .42 / (1. + far * .004);
    float here = waves(place.xz, coarse);
    vec3  normal = normalize(vec3((here - waves(place.xz + vec2(.3, 0.), coarse)) * steep, 1., (here - waves(place.xz + vec2(0., .3), coarse)) * steep));
    vec3  mirrored = reflect(look, normal), depth = paint.rgb * paint.rgb * (skyLight.rgb * 1.1 + sunLight.rgb * .75) * (.45 + .35 * here);
    mirrored.y = abs(mirrored.y);
    vec3  sky = skyAt(vec3(mirrored.x, mirrored.y * .85 + .15, mirrored.z));       // waves lean to the eye: far water shows more than the horizon
    vec3  seen = mix(depth, sky * sky, .03 + .75 * pow(1. - max(dot(-look, normal), 0.), 4.)) * mix(vec3(1.), vec3(.75, .55, .45), moon.w);
    seen += sunLight.rgb * pow(max(dot(mirrored, sunDirection.xyz), 0.), 180.) * 3.;
    seen += horizonSunwards.rgb * (horizonAway.w * smoothstep(.90, 1., sunwards(mirrored)) * smoothstep(.8, 1.2, here) * .8);     // a path of glints to the low sun
    seen += vec3(.62, .74, .92) * (pow(max(dot(mirrored, moon.xyz), 0.), 60.) * 1.1 * moon.w);
    vec3  calm = reflect(look, normalize(vec3(normal.x * .45, 1., normal.z * .45)));
    vec2  lamp = place.xz + calm.xz / max(abs(calm.y), .12) * 4.;       // 4 m up, where lamps hang
    vec3  lit = lampsAt(place), image = lampsAt(vec3(lamp.x, 0., lamp.y));
    seen += (lit * paint.rgb * .4 + image * (image.g * image.g) * 1.6) * lamps.y;
    float away = paint.a * 8., ragged = here - 1., swash = (.32 + .16 * sin(eye.w * .9 + place.x * .11 + place.z * .07) + .5 * ragged) * mix(.4, 1., spot.x);
    float wave = 3.4 * (1. - fract(eye.w * .11 + .04 * sin(place.x * .13))), line = smoothstep(.22, .05, abs(away - wave - ragged)) * smoothstep(3.4, 1.8, wave);
    swash += far * .006 * spot.x;               // from afar a line is left of it
    float foam = max(1. - smoothstep(swash, swash + .16, away), line * .7 * spot.x) * step(paint.a, .99);
    float near = distance(place.xz, subject.xz), deep = (place.y - subject.y) / max(subject.w, .01);
    if (subject.w > 0. && near < 1.6 && abs(deep) < 1.) {          // round who wades or swims
        float ring = smoothstep(.36, .5, abs(fract(near * 1.5 - eye.w * .45) - .5)) * smoothstep(1.6, .4, near) * .45;
        float collar = smoothstep(.08, .03, abs(near - .30 + .10 * ragged)) * .5;
        foam = max(foam, max(ring * .7, collar));
    }
    seen = mix(seen, vec3(.92, .96, 1.) * (skyLight.rgb * 1.1 + sunLight.rgb * .8 + lit * lamps.y), foam * .85);
    picture = vec4(inFog(asSeen(seen), place, .5 - .5 * max(overcast.x, smoothstep(.1, .5, fogColour.w))), 1.);       // thick air hides the sea as it does the land before it
}
