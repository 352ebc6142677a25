in vec4 paint;
in vec2 spot;
in vec3 place;
out vec4 picture;
uniform sampler2D page;

void main() {
    vec2  texel = texture(page, spot).rg;     // how light, and how solid
    vec4  seen = vec4(paint.rgb * texel.r, paint.a) * texel.g;
    float thick = clamp((distance(place, eye.xyz) - fog.x) / (fog.y - fog.x), 0., 1.) * fog.z;
    thick = mix(thick * thick * mix(.3, .7, clamp((fog.w - .85) / .15, 0., 1.)), thick, paint.a);
    vec3  dusk = max(sqrt(skyTint.rgb), vec3(.84, .86, .94));        // at night, there is a lamp wherever something happens
    vec3  light = mix(vec3(1.), dusk, paint.a);                      // what covers is lit by the sky, what glows is not
    picture = vec4(mix(seen.rgb * light, fogColour.rgb * seen.a, thick * .8), seen.a);
}
