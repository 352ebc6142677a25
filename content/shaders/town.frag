// Everything that is no person: walls, streets, things. LEAVES and CLEAR are the ones cut out and the ones seen through;
// LAMPS are on from the evening on: a processor that draws pays for a branch whether it is taken or not.
in vec3 place, facing;
in vec4 paint, spot;
out vec4 picture;
uniform sampler2DArray layers;
uniform sampler2D texts;
uniform vec4 tint;
uniform vec4 outline;          // z: how far it has made way
#ifdef PICTURE
uniform sampler2D ownPicture;
uniform vec4 tiling;
#endif

#if defined(WET) && !defined(LEAVES)
    #define SHINES
#endif

#if defined(SNOW) || defined(SHINES)
float grain(vec2 at) {
    vec2 cell = floor(at), way = at - cell;
    way *= way * (3. - 2. * way);
    vec4 x = fract((cell.x + vec4(0., 1., 0., 1.)) * .1379), y = fract((cell.y + vec4(0., 0., 1., 1.)) * .1733), both = x * 61.7 + y * 43.3 + x * y * 97.1;
    vec4 dice = fract(both * (both + 7.3));
    return mix(mix(dice.x, dice.y, way.x), mix(dice.z, dice.w, way.x), way.y);
}

#endif

#ifdef SNOW
uniform vec4 snowGround;       // how thick it lies on roads, sand, concrete and tiles
uniform vec4 snowElse;         // on grass, lines and floors in rooms; w: on hedges and whatever else looks up

// It begins in patches and closes; walls stay free.
float snowAt(vec3 place, float up, float layer, vec3 paint, bool inside) {
    bool  sand = layer == 5. && paint.r > paint.b * 1.2;
    float thick = inside ? snowElse.z : layer == 6. ? snowElse.x : sand ? snowGround.y : layer == 5. ? snowGround.x : layer == 1. || layer == 2. || layer == 7. ? snowGround.w
                : layer == 0. || layer == 4. ? snowGround.z : layer == 27. ? snowElse.y : snowElse.w;
    float patches = .6 * grain(place.xz * .7) + .4 * grain(place.xz * 3.1);
    return smoothstep(1. - thick * 1.25, 1.2 - thick * 1.05, patches) * smoothstep(.35, .75, up) * step(.001, thick);
}
#endif

#if defined(LAND) && !defined(PICTURE)
    #define GROUND

// What one sees of ground from afar, where its picture is one flat colour: worn and lush patches, mown lawns, furrows and slabs;
// `ripe`: 0 on
// fields, 1 on meadows, less where a wood stands. w: the sun that clouds let through.
vec4 groundAt(vec3 place, float up, float layer, float ripe) {
    float far = distance(place, eye.xyz), away = smoothstep(150., 290., far + clamp(eye.y * 1.3 - 100., 0., 80.)), fine = 1. - smoothstep(350., 1100., far);
    float wide = textureLod(layers, vec3(place.xz / 310. + .37, 21.), 2.).r - .5, near = textureLod(layers, vec3(place.zx / 53., 21.), 1.5).r - .5;
    vec2  sky = place.xz * .0052 + eye.w * vec2(.012, .005);
    float cloud = sin(sky.x + 2. * sin(sky.y)) * sin(sky.y * 1.3 + sky.x * .4) + .6 * wide;
    vec3  seen = vec3(1.);
    if (layer == 6.) {
        float crop = step(ripe, .2), wood = (1. - crop) * (1. - ripe) / .6;
        float rows = sin((crop > .5 ? place.x + place.z * .12 : place.x) * 1.1), lawn = smoothstep(.9995, 1., up) * step(place.y, 7.);
        seen = mix(vec3(1.), vec3(.70, .80, .72), away) + vec3(.50, .34, .30) * (wide * away) + (vec3(.30, .26, .22) + wood * 1.1) * (near * away);        // where a wood stands, these are crowns
        seen += smoothstep(-.4, .4, rows) * fine * mix(.09 * lawn, -.26, crop) * away;
    } else {
        float joint = smoothstep(.96, 1., max(cos(place.x * .785), cos(place.z * .785))) * fine * step(.5, abs(layer - 5.));       // none in roads and sand
        seen += (.30 * wide + .34 * near - .12 - .2 * joint) * away;
    }
    return vec4(max(seen, .3), 1. - .55 * smoothstep(.25, .60, cloud) * away);
}
#endif

#ifdef MIRROR
in vec4 seenAt;
uniform sampler2D mirrored;    // what a camera sees of the world behind the mirror, point for point
#endif

#ifdef LAND
const vec3 lampLight = vec3(1.4, .86, .40);              // from afar, windows are warm points
#else
const vec3 lampLight = vec3(1., .86, .62);
#endif

void main() {
#ifdef THROUGH
    if (outline.z > 0. && fades(outline.z)) discard;     // it makes way as a whole
#endif
#if (defined(LEAVES) && !defined(PICTURE)) || defined(CLEAR) || defined(THROUGH)      // letters stay readable
#if defined(LEAVES) || defined(CLEAR)
    float above = -.4;                                   // one stands in flowers
#else
    float above = facing.y < .7 ? -1e9 : -.8;            // the ground stays
#endif
    if (place.y > subject.y + subject.w * above && standsBefore(place)) discard;
#endif
#ifdef CLEAR
    if (paint.a == 0.) {       // a pane: from a lit room one sees the evening in it more than what stands behind
        if (dot(facing, place - eye.xyz) > 0.) discard;              // from the street it is the painted window that counts
        picture = vec4(panes.rgb * (1.15 - .5 * clamp(normalize(place - eye.xyz).y * 2., -.3, 1.)), panes.a);
        return;
    }
#endif
    float layer = floor(spot.z + .5);
    bool  shines = layer == 30., written = layer == 31.;
#ifdef PICTURE
    vec4 texel = texture(ownPicture, spot.xy * tiling.xy + tiling.zw);
    texel.rgb *= .5;
#else
    vec4 texel = shines || written ? vec4(.5) : texture(layers, vec3(spot.xy, layer));
#endif
#ifdef CLEAR
    if (written) texel.a = texture(texts, spot.xy).r;
#endif
#ifdef LEAVES
    float cut = layer > 24. ? .16 : .45;
#ifndef PICTURE                                              // letters stay whole from the side and from close by
    if (layer < 10.5) {                                  // seen from its edge, a card of leaves would be a blade of grass
        vec3 across = cross(dFdx(place), dFdy(place));
        cut = mix(1.01, cut, smoothstep(.12, .34, abs(dot(normalize(across), normalize(place - eye.xyz)))));
    }
    if (layer < 10.5 && place.y > eye.y - .4 && fades(smoothstep(2.4, 1.4, distance(place, eye.xyz)))) discard;           // nobody looks out of a crown
#endif
    if (texel.a < cut) discard;
#endif
    bool grey = layer < 9. || layer == 10. || layer == 11. || layer == 21. || shines || written;
    vec3 colour = min(paint.rgb * texel.rgb * (grey ? 2. : 1.), vec3(1.));
    colour *= colour;

    vec3  normal = normalize(facing), look = normalize(place - eye.xyz);
#ifdef CLEAR
    if (dot(normal, look) > 0.) normal = -normal;
#endif
    float towardsSun = dot(normal, sunDirection.xyz), clouded = 1.;
    bool  inside = spot.w > 50.;
#ifdef GROUND
    if (layer > 3. && layer < 8. && normal.y > .3 && !inside) {
        vec4 ground = groundAt(place, normal.y, layer, paint.a);
        colour *= ground.rgb;
        clouded = ground.w;
    }
#endif
#if !defined(LEAVES) && !defined(CLEAR) && !defined(PICTURE)
    if (layer == 6. && !inside) colour *= 1. + vec3(.80, .52, .40) * (textureLod(layers, vec3(place.zx / 31., 21.), 1.).r - .5);       // dry and lush patches
#endif
#ifdef SNOW
    float lies = snowAt(place, normal.y, layer, paint.rgb, inside);
#ifdef CLEAR
    if (written) lies = 0.;                              // letters and small flowers
#elif defined(LEAVES) && !defined(PICTURE)
    if (layer < 26.5) lies *= layer > 24.5 ? .2 : normal.y > .98 ? .9 : .5;       // plants keep their colour under it, or they fall apart into what is left
#endif
    float drift = grain(place.xz * .3);                  // its hollows are blue
    vec3  white = mix(vec3(.84, .90, 1.), vec3(1., .98, .94), smoothstep(.2, .7, drift));
    colour = mix(colour, white * mix(vec3(1.), cloudAway.rgb / dot(cloudAway.rgb, vec3(.3, .6, .1)), .6 * overcast.x), lies);      // it takes the clouds' colour
#endif
#ifdef SHINES
    float wet = inside ? 0. : smoothstep(.6, .95, normal.y) * (layer == 6. ? .3 : 1.);
    vec2  bent = place.xz + sin(place.zx * .8) * 1.1;
    float deep = .7 * grain(bent * .30) + .3 * grain(bent * 1.1), puddle = layer == 6. ? smoothstep(.62, .66, deep) : smoothstep(.50, .58, deep);
    puddle *= 1. - smoothstep(40., 90., distance(place, eye.xyz));
    if (layer == 6. && !inside) wet = max(wet, puddle * smoothstep(.98, 1., normal.y));              // also between blades, where it is flat
    colour *= 1. - wet * mix(.25, .45, puddle);
#endif
    vec2  room = inside ? inRoom(place + vec3(normal.x, 0., normal.z) * .3) : vec2(0.);
    float shade = inside ? room.x : mix(shadeAt(place + normal * .45), 1., smoothstep(0., 3.6, spot.w));
#ifdef LEAVES
    float sun = clamp(towardsSun * .6 + .4, 0., 1.) * mix(.45, 1., sunReaches(place, sunDirection.xyz * 4.));
    shade = mix(shade, 1., .5);
#else
    float reaches = towardsSun > 0. ? sunReaches(place, normal) * smoothstep(.05, .4, towardsSun) : 0.;       // along a wall, shadows would be streaks
    float sun = fract(spot.z + .1) > .2 ? clamp(towardsSun * .6 + .4, 0., 1.) * mix(.45, 1., reaches) : max(towardsSun, 0.) * reaches;    // thin cloth, the hearts of trees
#endif
    vec3 around = mix(skyLight.rgb * vec3(.80, .76, .70) + sunLight.rgb * vec3(.36, .30, .22), skyLight.rgb * 1.12, normal.y * .5 + .5);
    if (inside) {
        around = roomSky.rgb * (.93 + .07 * normal.y + .05 * abs(normal.x)) + roomWindows.rgb * room.y;
#ifdef LAMPS                       // they hang from the ceiling and light it least
        around += (vec3(.56, .44, .27) * (1. + .2 * overcast.w) + vec3(.78, .58, .34) * (.76 + .30 * normal.y + .06 * abs(normal.x)) * roomLampsAt(place)) * overcast.y;
#endif
    }
    vec3 light = around * shade + (inside ? roomSun.rgb : sunLight.rgb * clouded) * sun;
#ifdef LAMPS
#ifdef SNOW
    vec3  lit = vec3(1. - .4 * lies);                    // white ground needs less of it
#else
    const vec3 lit = vec3(1.);
#endif
    light += lit * lampsAt(place + normal * .45) * lamps.y * (1. - smoothstep(2.2, 6.5, spot.w)) * (.55 + .45 * abs(normal.y));
#endif
    vec3  seen = colour * light;
    float shining = 0., alpha = 1.;
#if defined(SNOW) || defined(SHINES)
    #ifdef SNOW
    bool  glitters = lies > .5 && !inside;
    const float rare = .992;
    #else
    bool  glitters = layer == 6. && !inside && puddle < .5;          // drops hang in the grass
    const float rare = .9975;
    #endif
    float far = distance(place, eye.xyz);
    if (glitters && far < 9.) {
        vec2  cell = floor(place.xz * 55.);
        float dice = fract(sin(dot(cell, vec2(12.9898, 78.233)) + floor(dot(look, vec3(31., 17., 23.)))) * 437.585);
        seen += light * (step(rare, dice) * min(1.6, 2.9 - far * .32));
    }
#endif
#ifdef SHINES
    if (wet > 0.) {
        vec3  back = reflect(look, normal), above = skyAt(vec3(back.x, abs(back.y) * .3 + .03, back.z));
        float low = 1. - abs(dot(look, normal));
        above *= above * mix(.68, 1., smoothstep(.02, .16, abs(back.y)));        // trees and houses stand in the lowest part of the sky
        seen = mix(seen, above, wet * mix(.35, .9, puddle) * (.10 + .90 * low * low));
    #ifdef LAMPS
        vec3 image = lampsAt(vec3(place.xz + back.xz / max(abs(back.y), .12) * 3.5, 0.).xzy);         // that high they hang
        seen += image * (image.g * image.g * wet * mix(.3, 1.2, puddle) * lamps.y);
    #endif
    }
#endif

#ifdef CLEAR
    alpha = (written ? texel.a : 1.) * paint.a * tint.a;
#endif
#ifndef LEAVES
    if (layer > 11. && !written) {
        vec3 mirrored = reflect(look, normal);
        vec3 sky = skyAt(vec3(mirrored.x, abs(mirrored.y) + .06, mirrored.z));
        sky *= sky;
        float slant = 1. - abs(dot(look, normal));
        slant *= slant * slant;
        if (shines) {
            float mirror = .05 + .42 * slant, glint = pow(max(dot(mirrored, sunDirection.xyz), 0.), 60.) * .7 * reaches;
            seen = mix(seen, mix(sky, vec3(.8, .86, .9) * skyTint.rgb, .55), mirror) + sunLight.rgb * glint;
    #ifdef CLEAR
            alpha = clamp(alpha + mirror * .9 + glint, 0., 1.);
    #endif
        } else {
            // The picture's alpha says how much a spot is glass or a lamp; the vertex says at which hour it is switched on.
            float glass = 1. - texel.a, pane = layer < 14. ? smoothstep(.4, 1., glass) : 0.;
            seen = mix(seen, sky, (.1 + .75 * slant) * pane * .8);
            float on = step(paint.a, lamps.x - .01) * step(.1, glass), byDay = layer == 13. ? .34 : layer == 24. ? (inside || paint.a > .9 ? .55 : .15) : 0.;
            vec3  warm = mix(colour, vec3(.95, .80, .50), smoothstep(.8, 1., glass));
            shining = on * glass;
            if (layer == 24.) seen *= 1. - .9 * max(on, .7 * lamps.x * step(.9, paint.a));       // no brighter than it shines; what shows the day is dark at night
            seen += warm * lampLight * (shining * (inside ? 2.1 : 1.25) * lamps.x + byDay * (1. - lamps.x));
        }
    }
#endif
    picture = vec4(inFog(asSeen(seen), place, shining * min(lamps.y, 1.)), alpha);       // by day nothing shines through fog
#ifdef MIRROR
    picture.rgb = mix(picture.rgb, texture(mirrored, seenAt.xy / seenAt.w * .5 + .5).rgb, .85);
#endif
}
