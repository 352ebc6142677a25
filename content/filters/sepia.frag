//: strength 1
in vec2 at;
out vec4 picture;
uniform sampler2D source;
uniform float strength;

void main() {
    vec3 colour = texture(source, at).rgb;
    picture = vec4(mix(colour, dot(colour, vec3(.3, .6, .1)) * vec3(1.08, .92, .68) + vec3(.05, .03, 0.), strength), 1.);
}
