// The arena's ground: a meadow in painted patches, and other surfaces on it. Two masks contain the distance to the edge of each surface.
// EDGES draws the surfaces in the masks, WATER also draws water. Plain meadow needs neither.
#queue 2450
#property _Color 1 1 1 1
#property _Mask 0 0 0 0
#property _UpperMask 0 0 0 0
#property _Tints 0 0 0 0
#property _MaskArea -32 -32 64 64
#property _Meadow 0.50 0.79 0.34 1
#property _MeadowStyle 0
#property _LavaHeat 0.6
#keyword EDGES
#keyword WATER
#pass Forward light=ForwardBase

#vertex
out vec3 vWorld;
void main() {
    vWorld = ToWorld(inPosition, 1.0);
    gl_Position = _ViewProjection * vec4(vWorld, 1.0);
}

#fragment
in vec3 vWorld;
out vec4 outColor;
uniform sampler2D _Mask, _UpperMask, _Tints, _Noise;
uniform vec4 _MaskArea, _Meadow, _MeadowStyle, _LavaHeat;
uniform sampler2D _StaticShadowTexture;
uniform vec4 _StaticShadowArea;
uniform sampler2D _ReflectionLight;
uniform vec4 _ReflectionStrength;

// The reflection of the shore in the water.
vec3 Mirror(vec3 surface, vec2 tremble) {
    if (_ReflectionStrength.x <= 0.0)
        return surface;

    vec2 at = gl_FragCoord.xy / _PictureSize.xy + tremble;
    vec4 seen = texture(_ReflectionLight, vec2(at.x, 1.0 - at.y));
    return mix(surface, seen.rgb * vec3(0.80, 0.95, 1.06), seen.a * _ReflectionStrength.x);
}

float Edge(float value, float at) {
    float width = max(fwidth(value), 1e-4);
    return smoothstep(at - width, at + width, value);
}

// The distance to a row of moving arrows along one section of a path.
// The arrows grow at its start and shrink at its end. They continue the arrows of the previous section.
float Arrows(vec2 p, vec2 from, vec2 to, float begin, float gone) {
    float reach = distance(from, to);
    if (reach <= begin)
        return 1e3;

    vec2 way = (to - from) / reach;
    vec2 off = (p - from) * mat2(way, vec2(-way.y, way.x));
    float aside = abs(off.y), ahead = off.x + 0.8 * aside;
    float stripe = (fract((ahead + gone - 2.0 * _Time.x) / 1.5) - 0.5) * 1.5;
    float size = smoothstep(begin - 0.3, begin + 0.5, ahead - stripe) * (1.0 - smoothstep(reach - 0.6, reach + 0.2, ahead - stripe));
    return max(abs(stripe) - 0.27 * size, aside - 0.62 * size) + 0.2 * (1.0 - size);
}

// The distance inside the edges of four layers, in world units. Interpolated here, as devices may round interpolated bytes, which would be visible at the edges.
vec4 Depths(sampler2D mask, vec2 p) {
    ivec2 last = textureSize(mask, 0) - 2;
    vec2 at = clamp((p - _MaskArea.xy) / _MaskArea.zw * vec2(last + 2) - 0.5, vec2(0.0), vec2(last) + 0.999);
    ivec2 cell = ivec2(at);
    vec4 low = mix(texelFetch(mask, cell, 0), texelFetch(mask, cell + ivec2(1, 0), 0), fract(at.x));
    vec4 high = mix(texelFetch(mask, cell + ivec2(0, 1), 0), texelFetch(mask, cell + ivec2(1, 1), 0), fract(at.x));
    return (mix(low, high, fract(at.y)) * 255.0 - 128.0) / 31.75;
}

// The colour of a layer at this place, and the number of its pattern.
vec3 Tint(int layer, vec2 uv) {
    vec2 rim = vec2(2.0, 1.0) / vec2(textureSize(_Tints, 0));
    return texture(_Tints, (clamp(uv, rim, 1.0 - rim) + vec2(layer & 3, layer >> 2)) * vec2(0.25, 0.5)).rgb;
}
int Style(int layer, vec2 uv) {
    ivec2 size = textureSize(_Tints, 0) / ivec2(4, 2);
    return int(texelFetch(_Tints, ivec2(clamp(uv, 0.0, 0.999) * vec2(size)) + ivec2(layer & 3, layer >> 2) * size, 0).a * 15.94 + 0.5);
}

// The colour and style of a layer where different kinds of it meet, with a wavy border between them.
vec4 Paint(int layer, vec2 uv, vec2 bend) {
    ivec2 size = textureSize(_Tints, 0) / ivec2(4, 2);
    ivec2 corner = ivec2(layer & 3, layer >> 2) * size;
    vec2 at = clamp(uv * vec2(size) - 0.5 + bend, vec2(0.0), vec2(size) - 1.001);
    ivec2 cell = corner + ivec2(at);
    vec2 part = fract(at);
    vec4 first = texelFetch(_Tints, cell, 0), right = texelFetch(_Tints, cell + ivec2(1, 0), 0);
    vec4 above = texelFetch(_Tints, cell + ivec2(0, 1), 0), last = texelFetch(_Tints, cell + ivec2(1, 1), 0);
    float share = (1.0 - part.x) * (1.0 - part.y) + (right == first ? part.x * (1.0 - part.y) : 0.0)
        + (above == first ? (1.0 - part.x) * part.y : 0.0) + (last == first ? part.x * part.y : 0.0);
    vec4 other = right != first ? right : above != first ? above : last;
    float pixel = 0.5 * length(fwidth(uv * vec2(size)));
    vec3 color = mix(other.rgb, first.rgb, smoothstep(0.5 - pixel, 0.5 + pixel, share));
    return vec4(color, (share >= 0.5 ? first.a : other.a) * 15.94 + 0.5);
}

void main() {
    vec2 p = vWorld.xz;
    vec4 wide = texture(_Noise, p * 0.043 + vec2(0.13, 0.71));
    vec4 fine = texture(_Noise, vec2(p.x * 0.8 + p.y * 0.6, p.y * 0.8 - p.x * 0.6) * 0.067);
    float shade = Edge(wide.r + 0.35 * fine.g, 0.74);
    float gleam = Edge(fine.r + 0.2 * wide.g, 0.70);

    // Short parallel strokes, as of a brush.
    vec2 cell = floor(p * vec2(2.6, 1.7));
    vec4 dice = texelFetch(_Noise, ivec2(cell) & 255, 0);
    vec2 inside = fract(p * vec2(2.6, 1.7)) - 0.5 - (dice.ab - 0.5) * 0.4;
    float stroke = step(0.62, dice.a) * smoothstep(0.034, 0.018, abs(inside.y + inside.x * inside.x * 4.0)) * smoothstep(0.16, 0.12, abs(inside.x));
    float dot = step(0.80, dice.a) * smoothstep(0.10, 0.08, length(inside));

    // Style 0: grass; 1: snow.
    vec3 snowy = vec3(0.90, 0.95, 1.0);
    vec3 color = _Meadow.rgb * mix(vec3(1.0), _MeadowStyle.x > 0.5 ? snowy : vec3(0.84, 0.90, 0.88), shade);
    color *= mix(vec3(1.0), _MeadowStyle.x > 0.5 ? vec3(1.02) : vec3(1.07, 1.04, 0.98), gleam);
    color *= _MeadowStyle.x > 0.5 ? 1.0 - 0.05 * dot : 1.0 - 0.11 * stroke;

#ifdef EDGES
    vec2 uv = (p - _MaskArea.xy) / _MaskArea.zw;
    vec4 mask = Depths(_Mask, p);
    vec4 upper = Depths(_UpperMask, p);
    float wobble = (fine.b - 0.5) * 0.28;
    float ragged = (fine.g - 0.5) * 1.6;
    vec2 bend = (wide.rb - 0.5) * 2.6 + (fine.rb - 0.5) * 0.7;
    vec3 glow = vec3(0.0);

    float turf = mask.r + ragged;
    vec4 paint = Paint(0, uv, bend);
    vec3 own = paint.rgb;
    bool isSnow = int(paint.a) == 1;
    own *= mix(vec3(1.0), isSnow ? snowy : vec3(0.86, 0.91, 0.86), shade) * mix(vec3(1.0), isSnow ? vec3(1.02) : vec3(1.07, 1.04, 0.98), gleam);
    own *= isSnow ? 1.0 - 0.05 * dot : 1.0 - 0.11 * stroke;
    color = mix(color, color * (isSnow ? vec3(0.86, 0.92, 0.98) : vec3(0.93, 0.95, 0.90)), Edge(turf, -0.5));
    color = mix(color, own, Edge(turf, 0.0));

    // Style 0: sand with dots; 1: with ripples from the wind; 2: ploughed.
    float soil = mask.g + ragged * 0.5;
    paint = Paint(1, uv, bend);
    own = paint.rgb;
    int style = int(paint.a);
    own *= 1.0 - 0.05 * Edge(fine.g, 0.60) - 0.07 * dot;
    float dune = p.y * 0.9 + 1.5 * sin(p.x * 0.35 + wide.r * 5.0) + fine.r * 1.2;
    own *= style == 1 ? 1.0 - 0.08 * Edge(abs(fract(dune) - 0.5), 0.40) * step(0.35, wide.b) : 1.0;
    float furrow = abs(fract(p.x * 0.72 + wobble * 0.3) - 0.5);
    own *= style == 2 ? mix(0.80, 1.06, Edge(furrow, 0.22)) : 1.0;
    color = mix(color, color * vec3(0.86, 0.88, 0.80), Edge(soil, -0.28));
    color = mix(color, own, Edge(soil, 0.0));

    // Style 0: rock with cracks; 1: with glowing cracks.
    float rock = mask.b + ragged * 0.7;
    own = Tint(2, uv);
    own *= mix(1.0, 0.87, shade) * mix(1.0, 1.08, gleam);
    float crack = abs(wide.b + 0.22 * fine.b - 0.6);
    float line = 1.0 - Edge(crack, 0.011);
    bool isHot = Style(2, uv) == 1;
    float isRock = Edge(rock, 0.0);
    own = isHot ? own : own * (1.0 - 0.16 * line);
    glow = isHot ? vec3(1.0, 0.50, 0.16) * line * isRock * (0.75 + 0.25 * sin(_Time.x * 1.3 + wide.r * 9.0)) : glow;
    color = mix(color, color * vec3(0.82, 0.83, 0.84), Edge(rock, -0.34));
    color = mix(color, own, isRock);

    color = mix(color, color * vec3(0.88, 0.93, 0.90), Edge(mask.a + ragged, -0.9));
    color = mix(color, Tint(3, uv) * (1.0 - 0.09 * stroke), Edge(mask.a + ragged, 0.0));
    color = mix(color, color * vec3(0.80, 0.88, 0.82), Edge(upper.r + wobble, -0.35));
    color = mix(color, Tint(4, uv), Edge(upper.r + wobble, 0.0));

    float path = upper.g + wobble;
    vec3 trodden = Tint(5, uv) * (1.0 - 0.05 * Edge(fine.g, 0.60) - 0.07 * dot);
    color = mix(color, color * vec3(0.86, 0.88, 0.80), Edge(path, -0.24));
    color = mix(color, trodden, Edge(path, 0.0));

    // Rows of stones in different shades. No stone is cut at the edge: it is drawn whole or not at all.
    vec2 row = vec2(p.x * 0.86, p.y * 1.15);
    row.x += 0.5 * mod(floor(row.y), 2.0);
    vec2 middle = (floor(row) + 0.5 - vec2(0.5 * mod(floor(row.y), 2.0), 0.0)) / vec2(0.86, 1.15);
    vec4 stone = texelFetch(_Noise, ivec2(floor(row)) & 255, 0);
    vec2 joint = abs(fract(row) - 0.5) / vec2(0.86, 1.15);
    vec2 corner = max(joint - vec2(0.581, 0.435) + 0.16, 0.0);
    float paved = Edge(upper.b + wobble * 0.5, 0.0);
    own = Tint(6, uv);
    color = mix(color, own * 0.74, max(paved, Edge(upper.b, -0.10)));
    float isWhole = step(0.0, Depths(_UpperMask, middle).b + 0.25 - 0.5 * stone.a);
    color = mix(color, own * mix(0.90, 1.08, stone.a), isWhole * (1.0 - Edge(length(corner), 0.115)) * Edge(upper.b, -0.6));
#else
    vec3 glow = vec3(0.0);
#endif

    float light = LightAt(vWorld, vec3(0.0, 1.0, 0.0));
    if (_Quality.w < 0.5 && _StaticShadowArea.w > 0.0)
        light = 1.0 - texture(_StaticShadowTexture, (p - _StaticShadowArea.xy) * _StaticShadowArea.z).a;
    color = mix(color * _ShadowColor.rgb, color * _LightColor.rgb, smoothstep(0.1, 0.9, light));
    color = mix(color, glow, clamp(max(glow.r, glow.g), 0.0, 1.0));

#ifdef WATER
    float pond = upper.a + wobble * 0.5;
    if (pond > -0.9) {
        // Style 0: water; 1: sea; 2: ice; 3: lava; 4: hot spring.
        paint = Paint(7, uv, bend);
        int kind = int(paint.a);
        vec3 tint = paint.rgb;
        vec3 view = normalize(_ViewPosition.xyz - vWorld);
        if (kind == 2) {
            // Ice is as high as its shore, and has a rim of snow.
            vec3 ice = mix(tint, tint * vec3(0.86, 0.94, 1.0), Edge(wide.r + 0.3 * fine.g, 0.66));
            // Reflections of the sky: slanted pairs of streaks, a broad and a narrow one.
            vec2 slant = vec2(p.x + p.y, p.x - p.y) * 0.7071;
            vec4 luck = texelFetch(_Noise, ivec2(floor(slant * vec2(0.28, 0.16))) & 255, 0);
            vec2 spot = fract(slant * vec2(0.28, 0.16)) - 0.5;
            float across = (spot.x - (luck.a - 0.5) * 0.4) / 0.28;
            float ends = smoothstep(0.34, 0.30, abs(spot.y + 0.04 * across) / (0.55 + luck.b * 0.6));
            float streak = step(abs(across), 0.17) + step(abs(across - 0.36), 0.06);
            ice = mix(ice, vec3(0.90, 0.98, 1.0), 0.55 * ends * streak * step(0.25, luck.a));
            // A few fine cracks.
            float crevice = abs(wide.b + 0.22 * fine.b - 0.58);
            ice = mix(ice, vec3(0.95, 1.0, 1.0), 0.6 * (1.0 - Edge(crevice, 0.004)) * Edge(wide.g, 0.55));
            ice = mix(ice, tint * vec3(0.72, 0.86, 0.97), 1.0 - Edge(pond, 0.30));
            ice = mix(ice * _ShadowColor.rgb, ice, light);
            color = mix(color, vec3(0.96, 0.98, 1.0) * mix(0.82, 1.0, light), Edge(pond + ragged * 0.3, -0.55));
            color = mix(color, ice, Edge(pond, 0.0));
        } else if (kind == 1) {
            // Waves run up the beach and back.
            float swell = pond + 0.35 * sin(_Time.x * 0.9 + wide.g * 9.0) - 0.2;
            float ripple = texture(_Noise, p * 0.08 + _Time.x * vec2(0.012, 0.016)).g + 0.5 * texture(_Noise, p * 0.07 - _Time.x * vec2(0.018, 0.004)).b;
            vec3 surface = mix(tint * vec3(1.18, 1.10, 1.0), tint, smoothstep(0.3, 2.2, pond));
            surface = mix(surface, tint * vec3(0.70, 0.84, 0.95), smoothstep(2.2, 4.0, pond));
            surface = Mirror(surface, vec2(ripple - 0.75, 0.0) * 0.012);
            surface = mix(surface, surface * 1.14 + 0.03, Edge(ripple, 0.98));
            surface = mix(surface, vec3(0.95, 0.99, 1.0), 1.0 - Edge(swell, 0.24));
            surface = mix(surface, vec3(0.90, 0.98, 1.0), 0.8 * (1.0 - Edge(abs(swell - 1.3 - 0.5 * fine.g), 0.07)));
            surface = mix(surface * mix(vec3(1.0), _ShadowColor.rgb, 0.7), surface, light);
            color = mix(color, color * vec3(0.82, 0.80, 0.78), Edge(pond, -0.55));
            color = mix(color, surface, Edge(swell, 0.0));
        } else {
            // As the camera looks down at an angle, the wall of the far bank is visible above the water.
            vec2 deeper = p - view.xz / max(view.y, 0.2) * 0.28;
            float water = Depths(_UpperMask, deeper).a + wobble * 0.5;
            vec3 bank = mix(vec3(0.60, 0.44, 0.30), vec3(0.46, 0.33, 0.25), Edge(water, -0.12));
            vec3 surface;
            if (kind == 3) {
                // Crusts drift on the glowing lava.
                float crust = texture(_Noise, deeper * 0.07 + _Time.x * vec2(0.006, 0.004)).g + 0.35 * texture(_Noise, deeper * 0.16 - _Time.x * vec2(0.004, 0.009)).b;
                float beat = 0.5 + 0.5 * sin(_Time.x * 1.1 + wide.g * 7.0);
                // Cold lava glows in a few places only; burning lava has no closed crust.
                float heat = mix(-0.42, 0.16, _LavaHeat.x) + 0.03 * beat;
                surface = mix(vec3(1.0, 0.83, 0.30), tint, Edge(crust, 0.46 + heat));
                surface = mix(surface, tint * vec3(0.78, 0.45, 0.40), Edge(crust, 0.78 + heat));
                surface = mix(surface, vec3(0.34, 0.22, 0.28), Edge(crust, 0.84 + heat));
                surface = mix(surface, mix(vec3(0.55, 0.24, 0.22), vec3(1.0, 0.90, 0.45), smoothstep(0.2, 0.7, _LavaHeat.x)), 1.0 - Edge(water, 0.16));
                bank = vec3(0.36, 0.30, 0.38) * mix(1.0, 0.8, Edge(water, -0.12));
            } else {
                float ripple = texture(_Noise, deeper * 0.11 + _Time.x * vec2(0.017, 0.009)).g + 0.5 * texture(_Noise, deeper * 0.09 - _Time.x * vec2(0.021, 0.0)).b;
                surface = mix(tint, tint * vec3(0.72, 0.86, 0.94), smoothstep(0.2, 1.6, water));
                surface = Mirror(surface, vec2(ripple - 0.75, 0.0) * 0.012);
                surface = mix(surface, surface * 1.16 + 0.03, Edge(ripple, 0.98));
                if (kind == 4) {
                    // Bubbles: rings that grow and fade.
                    vec2 spot = floor(deeper * 0.9);
                    vec4 chance = texelFetch(_Noise, ivec2(spot) & 255, 0);
                    float age = fract(_Time.x * 0.45 + chance.a);
                    float ring = abs(length(fract(deeper * 0.9) - 0.5 - (chance.ba - 0.5) * 0.3) - 0.32 * age);
                    surface = mix(surface, vec3(0.95, 1.0, 1.0), (1.0 - age) * (1.0 - Edge(ring, 0.03)) * step(0.35, chance.a));
                    bank = vec3(0.80, 0.74, 0.68);
                }
                float foam = water + 0.08 * sin(_Time.x * 1.4 + wide.b * 12.0);
                surface = mix(surface, vec3(0.93, 0.99, 1.0), 1.0 - Edge(foam, 0.17));
                surface = mix(surface * mix(vec3(1.0), _ShadowColor.rgb, 0.7), surface, light);
            }
            vec3 sunk = mix(bank * mix(0.75, 1.0, light), surface, Edge(water, 0.0));
            vec3 shore = kind == 3 ? vec3(0.42, 0.36, 0.42) : kind == 4 ? vec3(0.92, 0.88, 0.82) : vec3(0.90, 0.78, 0.54);
            color = mix(mix(color, shore * mix(0.7, 1.0, light), Edge(pond, -0.24)), sunk, Edge(pond, 0.0));
        }
    }
#endif
    float burnt = RedZoneDepth(vWorld);
    if (_RedZoneTransparency.x > 0.0 && burnt > -5.0) {
        color = Scorch(color, vWorld, 1.0);

        // The cracks glow in patches, brightest in the middle.
        float heat = texture(_Noise, p * 0.021 + vec2(0.31, 0.0)).g + 0.07 * sin(_Time.x * 1.7 + p.x * 0.3);
        float rift = abs(texture(_Noise, p * 0.045).b + 0.3 * texture(_Noise, p.yx * 0.12).g - 0.64);
        float width = 0.045 * smoothstep(0.46, 0.75, heat) * step(0.0, burnt);
        color = mix(color, vec3(1.0, 0.50, 0.16), (1.0 - smoothstep(width * 0.8, width + 0.004, rift)) * step(0.002, width));
        color = mix(color, vec3(1.0, 0.86, 0.42), (1.0 - smoothstep(width * 0.25, width * 0.4 + 0.002, rift)) * step(0.012, width));

        // The edge is a white line between flames that point outwards.
        float tongue = 0.8 * (texture(_Noise, p * 0.08 + _Time.x * vec2(0.013, -0.019)).r - 0.5);
        color = mix(color, vec3(0.93, 0.20, 0.16), 1.0 - Edge(abs(burnt + tongue * 1.7 - 0.3), 0.6));
        color = mix(color, vec3(1.0, 0.56, 0.12), 1.0 - Edge(abs(burnt + tongue * 1.3 - 0.14), 0.37));
        color = mix(color, vec3(1.0, 0.95, 0.66), 1.0 - Edge(abs(burnt + tongue), 0.15));
    }

    // Arrows show players in the fire the way out.
    if (_RedZoneTransparency.x > 0.0 && _RedZoneWay.xy != _RedZoneWay.zw) {
        float arrow = min(Arrows(p, _RedZoneWay.xy, _RedZoneWay.zw, 1.1, 0.0),
            Arrows(p, _RedZoneWay.zw, _RedZoneTurn.xy, 0.9, distance(_RedZoneWay.xy, _RedZoneWay.zw)));
        color = mix(color, vec3(0.24, 0.06, 0.20), 1.0 - Edge(arrow, 0.11));
        color = mix(color, vec3(1.0, 0.95, 0.62), 1.0 - Edge(arrow, 0.0));
    }

    outColor = vec4(Warm(color), 1.0);
}
