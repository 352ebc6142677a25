in vec2 at;
out vec4 picture;
uniform sampler2D source;
uniform vec4 blur;             // x, y: one step; z: 1 turns dark spots into shade at the end

void main() {
    vec4  sum = vec4(0.);
    float all = 0.;
    for (int i = -6; i <= 6; i++) {
        float share = exp(-float(i * i) / 14.);
        sum += texture(source, at + blur.xy * float(i)) * share;
        all += share;
    }
    picture = sum / all;
}
