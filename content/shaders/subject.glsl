uniform vec4 subject;          // the middle of whom the camera shows; w: half their height, 0 nobody

uniform vec4 opened;           // the wall that the camera looks through

// A fine grid lets this share of the picture through.
bool fades(float share) {
    return fract(52.98 * fract(dot(floor(gl_FragCoord.xy), vec2(.0671, .00584)))) < share;
}

// Things have a hole before whom the camera shows; right before the lens it is as wide as the picture.
bool standsBefore(vec3 at) {
    vec3  way = subject.xyz - eye.xyz, to = at - eye.xyz;
    float far = length(way), share = dot(to, way) / (far * far);
    if (share < 1. && dot(opened.xyz, at) + opened.w < .12) return true;             // with the pictures that hang there
    if (subject.w == 0. || share > 1. - subject.w * .25 / far) return false;
    vec3 aside = (to - way * share) * vec3(1., .47, 1.);
    float wide = mix(max(share, .3), 1.2, smoothstep(.42, .28, share));
    return fades(1.04 * smoothstep(1.25, .7, length(aside) / (subject.w * .62 * wide)));
}
