// What every filter in content/filters may use. It gives the colour seen at a place of the screen.
in vec2 at;                    // 0 to 1 from the lower left
out vec4 picture;
uniform sampler2D source;
uniform vec4 pixels;           // width, height, 1 / width, 1 / height
uniform vec4 subject;          // whom the camera shows; w: half their height
uniform mat4 viewProjection;
#define time eye.w

vec3  world(vec2 at) { return texture(source, clamp(at, 0., 1.)).rgb; }
float grey(vec3 colour) { return dot(colour, vec3(.3, .6, .1)); }
float noise(vec2 at) { return fract(sin(dot(at, vec2(12.9898, 78.233))) * 43758.5453); }
vec2  middle() {               // where they stand, who may share the screen with a page
    vec4 seen = viewProjection * vec4(subject.xyz, 1.);
    return vec2(subject.w > 0. && seen.w > 0. ? clamp(seen.x / seen.w * .5 + .5, .15, .85) : .5, .5);
}
vec2  centred(vec2 at) { return (at - middle()) * vec2(pixels.x * pixels.w, 1.); } // 0 in the middle, as wide as high
vec2  back(vec2 spot) { return spot / vec2(pixels.x * pixels.w, 1.) + middle(); }
vec2  turned(vec2 spot, float angle) { return mat2(cos(angle), sin(angle), -sin(angle), cos(angle)) * spot; }

float drift(vec2 at) {         // smooth noise
    vec2 cell = floor(at), share = smoothstep(0., 1., fract(at));
    return mix(mix(noise(cell), noise(cell + vec2(1., 0.)), share.x), mix(noise(cell + vec2(0., 1.)), noise(cell + 1.), share.x), share.y);
}

vec3 soft(vec2 at, float points) {
    vec3 sum = vec3(0.);
    for (int i = 0; i < 24; i++) {             // spots on a sunflower, so that no lines show
        float angle = float(i) * 2.39996;
        sum += world(at + vec2(cos(angle), sin(angle)) * sqrt((float(i) + .5) / 24.) * points * pixels.zw);
    }
    return sum / 24.;
}

vec3 glowing(vec2 at, float above, vec3 colour) {
    vec3 wide = max(soft(at, 14.) - above, 0.) + max(soft(at, 5.) - above, 0.);
    return world(at) + wide * colour;
}

float edges(vec2 at, float width) {
    vec2  step = pixels.zw * width;
    float x = grey(world(at + vec2(step.x, 0.))) - grey(world(at - vec2(step.x, 0.)));
    float y = grey(world(at + vec2(0., step.y))) - grey(world(at - vec2(0., step.y)));
    return clamp(length(vec2(x, y)) * 3., 0., 1.);
}

vec3 rainbow(float place) { return clamp(abs(fract(place + vec3(0., .667, .333)) * 6. - 3.) - 1., 0., 1.); }

vec3 rounded(vec2 at, vec3 colour, float corner) {     // dark round corners of old glass
    vec2 out_ = max(abs(at - .5) * 2. - 1. + corner, 0.);
    return colour * smoothstep(corner * 1.02, corner * .9, length(out_));
}

vec2 bulged(vec2 at, float strength) {
    vec2 spot = at - .5;
    return at + spot * dot(spot, spot) * strength;
}
