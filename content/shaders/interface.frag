in vec2 spot;
in vec4 paint;
out vec4 picture;
#ifdef PICTURE
uniform sampler2D ownPicture;
uniform vec4 tiling;

void main() {
    vec4 texel = texture(ownPicture, spot * tiling.xy + tiling.zw);
    picture = vec4(paint.rgb * texel.rgb, paint.a * texel.a);
}
#else
uniform sampler2D sheet;

void main() { picture = vec4(paint.rgb, paint.a * texture(sheet, spot).r); }
#endif
