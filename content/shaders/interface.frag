in vec2 spot;
in vec4 paint;
out vec4 picture;
uniform sampler2D sheet;

void main() { picture = vec4(paint.rgb, paint.a * texture(sheet, spot).r); }
