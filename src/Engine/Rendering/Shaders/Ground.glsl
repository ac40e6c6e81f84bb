// The arena's floor: grass in painted patches, with paths, ponds, thickets and forests from a mask that holds how deep inside of them a place lies.
// EDGES draws what the mask holds, WATER its ponds too; plain grass needs neither.
#queue 2450
#property _Color 1 1 1 1
#property _Mask 0 0 0 0
#property _MaskArea -32 -32 64 64
#property _GrassLight 0.50 0.79 0.34 1
#property _GrassDark 0.42 0.71 0.30 1
#property _PathColor 0.90 0.78 0.54 1
#property _WaterColor 0.30 0.70 0.86 1
#property _ThicketColor 0.27 0.50 0.26 1
#property _ForestColor 0.36 0.62 0.33 1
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
uniform sampler2D _Mask, _Noise;
uniform vec4 _MaskArea, _GrassLight, _GrassDark, _PathColor, _WaterColor, _ThicketColor, _ForestColor;

// How far inside of a path, a pond, a thicket and a forest a place lies, in world units.
vec4 MaskAt(vec2 p) { return texture(_Mask, (p - _MaskArea.xy) / _MaskArea.zw); }

float Edge(float value, float at) {
    float width = max(fwidth(value), 1e-4);
    return smoothstep(at - width, at + width, value);
}

void main() {
    vec2 p = vWorld.xz;
    vec4 wide = texture(_Noise, p * 0.043 + vec2(0.13, 0.71));
    vec4 fine = texture(_Noise, vec2(p.x * 0.8 + p.y * 0.6, p.y * 0.8 - p.x * 0.6) * 0.067);
    vec3 grass = mix(_GrassLight.rgb, _GrassDark.rgb, Edge(wide.r + 0.35 * fine.g, 0.74));
    grass = mix(grass, grass * vec3(1.07, 1.04, 0.98), Edge(fine.r + 0.2 * wide.g, 0.70));

    // Short strokes, all leaning the same way, as a brush would leave them.
    vec2 cell = floor(p * vec2(2.6, 1.7));
    vec4 dice = texelFetch(_Noise, ivec2(cell) & 255, 0);
    vec2 inside = fract(p * vec2(2.6, 1.7)) - 0.5 - (dice.ab - 0.5) * 0.4;
    float stroke = step(0.62, dice.a) * smoothstep(0.034, 0.018, abs(inside.y + inside.x * inside.x * 4.0)) * smoothstep(0.16, 0.12, abs(inside.x));
    grass *= 1.0 - 0.11 * stroke;

#ifdef EDGES
    vec4 mask = MaskAt(p);
    float wobble = (fine.b - 0.5) * 0.28;
    float ragged = (fine.g - 0.5) * 1.6;
    grass = mix(grass, grass * vec3(0.88, 0.93, 0.90), Edge(mask.a + ragged, -0.9));
    grass = mix(grass, _ForestColor.rgb * (1.0 - 0.09 * stroke), Edge(mask.a + ragged, 0.0));
    grass = mix(grass, grass * vec3(0.80, 0.88, 0.82), Edge(mask.b + wobble, -0.35));
    grass = mix(grass, _ThicketColor.rgb, Edge(mask.b + wobble, 0.0));
    float path = mask.r + wobble;
    vec3 sand = _PathColor.rgb * (1.0 - 0.05 * Edge(fine.g, 0.60) - 0.07 * step(0.80, dice.a) * smoothstep(0.10, 0.08, length(inside)));
    vec3 color = mix(grass, grass * vec3(0.86, 0.88, 0.80), Edge(path, -0.24));
    color = mix(color, sand, Edge(path, 0.0));
#else
    vec3 color = grass;
#endif

    float light = LightAt(vWorld, vec3(0.0, 1.0, 0.0));
    color = mix(color * _ShadowColor.rgb, color * _LightColor.rgb, smoothstep(0.1, 0.9, light));

#ifdef WATER
    float pond = mask.g + wobble * 0.5;
    if (pond > -0.24) {
        // Looking down at a slant shows the far bank's wall above the water line.
        vec3 view = normalize(_ViewPosition.xyz - vWorld);
        vec2 deeper = p - view.xz / max(view.y, 0.2) * 0.28;
        float water = MaskAt(deeper).g + wobble * 0.5;
        float ripple = texture(_Noise, deeper * 0.11 + _Time.x * vec2(0.017, 0.009)).g + 0.5 * texture(_Noise, deeper * 0.09 - _Time.x * vec2(0.021, 0.0)).b;
        vec3 surface = mix(_WaterColor.rgb, _WaterColor.rgb * vec3(0.72, 0.86, 0.94), smoothstep(0.2, 1.6, water));
        surface = mix(surface, surface * 1.16 + 0.03, Edge(ripple, 0.98));
        float foam = water + 0.08 * sin(_Time.x * 1.4 + wide.b * 12.0);
        surface = mix(surface, vec3(0.93, 0.99, 1.0), 1.0 - Edge(foam, 0.17));
        surface = mix(surface * mix(vec3(1.0), _ShadowColor.rgb, 0.7), surface, light);
        vec3 wall = mix(vec3(0.60, 0.44, 0.30), vec3(0.46, 0.33, 0.25), Edge(water, -0.12)) * mix(0.75, 1.0, light);
        vec3 sunk = mix(wall, surface, Edge(water, 0.0));
        color = mix(mix(color, _PathColor.rgb * mix(0.7, 1.0, light), Edge(pond, -0.24)), sunk, Edge(pond, 0.0));
    }
#endif
    outColor = vec4(color, 1.0);
}
