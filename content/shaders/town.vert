in vec4 vertex;
in vec3 normal;
in vec4 colour;
in vec2 uv0;
in vec2 uv3;                   // layer and height over the own ground, in steps
uniform mat4 world;
uniform mat4 viewProjection;
uniform vec4 tint;
uniform vec4 bloomPaint, leafPaint, grassPaint;
uniform vec4 wind;             // its way, and how strong it is
uniform vec4 point;            // x: half as high as a point of the picture, a metre away
uniform vec4 outline;          // y: 1 for what has come into a room
#ifdef BORDER
uniform vec4 screen;           // 2 / width, 2 / height
uniform vec4 aside;            // points to the right and up; metres behind
#endif
out vec3 place, facing;
out vec4 paint, spot;
#ifdef MIRROR
out vec4 seenAt;
#endif

void main() {
    vec4 own = vec4(uv0, uv3.x / 4., uv3.y / 128.);
    vec4 at = world * vertex;
    mat3 turn = mat3(world);
    bool loose = fract(own.z) > .1;                      // flags, lanterns and the hearts of trees
#ifdef LEAVES
    loose = own.z < 11. || own.z > 24.5;                 // a clock is cut out, too, and hangs still
#endif
    if (loose && own.w < 50.) {                          // the wind stirs high ones more; what hangs has no height of its own
        float high = own.w > 0. ? min(own.w * .5, 2.) : fract(own.z) > .1 ? 1.7 : 0.;
        float gust = sin(eye.w * 2.1 - dot(at.xz, wind.xz) * .4) * .5 + sin(eye.w * 6.3 + at.x * 2. + at.z) * .25 + .75;
        at.xyz += vec3(.032, .012, .024) * high * (1. + wind.w) * (sin(eye.w * 1.3 + at.x * .45 + at.z * .33) + .45 * sin(eye.w * 3. + at.x * 1.5 + at.z));
        at.xyz += wind.xyz * high * .16 * gust;
    }
    vec3 shown = own.xyz;
    if (own.z > 34.5) {                                  // a pole is seen as far as what it holds up
        float away = (viewProjection * at).w;
        at.xyz += normalize(turn * normal) * max(0., away * point.x * 1.35 - own.x);
        shown = vec3(0.);
    } else if (own.z > 32.5) {                           // a clock's hand turns round its middle
        float hours = overcast.z * (own.z > 33.5 ? 6.2832 : .5236);
        vec3  right = normalize(cross(turn * normal, vec3(0., 1., 0.)));
        at.xyz += right * (own.x * cos(hours) + own.y * sin(hours)) + vec3(0., own.y * cos(hours) - own.x * sin(hours), 0.);
        shown = vec3(0.);
    }
    place = at.xyz;
    facing = mat3(cross(turn[1], turn[2]), cross(turn[2], turn[0]), cross(turn[0], turn[1])) * normal;
    paint = vec4(colour.rgb * tint.rgb, colour.a);
    float layer = floor(own.z + .5);                     // another season lies over blossoms, leaves and grass
    vec4  season = layer == 9. ? bloomPaint : layer == 8. || layer == 10. ? leafPaint : layer == 6. ? grassPaint : vec4(0.);
    paint.rgb = mix(paint.rgb, season.rgb * dot(paint.rgb, vec3(.5)), season.a);
    if (layer == 6. || layer == 8. || layer == 10.) paint.rgb *= mix(vec3(1.), vec3(.97, .95, 1.28), moon.w);       // the moon makes green things blue
    spot = vec4(shown, outline.y > .5 ? 100. : own.w);
#ifdef BORDER                                            // the line round a tree: itself behind it, a little to one side
    at.xyz += normalize(at.xyz - eye.xyz) * aside.z;
#endif
    gl_Position = viewProjection * at;
#ifdef BORDER
    gl_Position.xy += aside.xy * screen.xy * gl_Position.w;
#endif
#ifdef MIRROR
    seenAt = gl_Position;
#endif
}
