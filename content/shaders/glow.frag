in vec4 paint;
in vec2 spot;
in float far;
out vec4 picture;

void main() {
    float near = max(0., 1. - length(spot)), thick = clamp((far - fog.x) / (fog.y - fog.x), 0., 1.) * fog.z;
    picture = vec4(paint.rgb * near * near * (.35 + near * near) * lamps.x * (1. - .6 * thick), 1.);
}
