uniform vec4 subject;          // the middle of whom the camera shows; w: half their height, 0 nobody

// A fine grid lets this share of the picture through.
bool fades(float share) {
    return fract(52.98 * fract(dot(floor(gl_FragCoord.xy), vec2(.0671, .00584)))) < share;
}

// Things have a hole before whom the camera shows.
bool standsBefore(vec3 at) {
    vec3  way = subject.xyz - eye.xyz, to = at - eye.xyz;
    float far = length(way), share = dot(to, way) / (far * far);
    if (subject.w == 0. || share > 1. - subject.w * .25 / far) return false;
    vec3 aside = (to - way * share) * vec3(1., .55, 1.);
    return fades(1.04 * smoothstep(1.25, .7, length(aside) / (subject.w * .62 * max(share, .3))));
}
