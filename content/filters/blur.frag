//: size 4
in vec2 at;
out vec4 picture;
uniform sampler2D source;
uniform vec4 screen;
uniform float size;

void main() {
    vec3 sum = vec3(0.);
    for (int i = 0; i < 24; i++) {             // spots on a sunflower, so that no lines show
        float turn = float(i) * 2.39996;
        sum += texture(source, at + vec2(cos(turn), sin(turn)) * sqrt((float(i) + .5) / 24.) * size * screen.zw).rgb;
    }
    picture = vec4(sum / 24., 1.);
}
