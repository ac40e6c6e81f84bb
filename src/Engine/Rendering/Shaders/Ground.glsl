// The arena's floor: grass in painted patches, with paths and ponds from a mask whose half values are their edges.
#queue 1990
#property _Color 1 1 1 1
#property _Mask 0 0 0 0
#property _MaskArea -32 -32 64 64
#property _GrassLight 0.50 0.79 0.34 1
#property _GrassDark 0.42 0.71 0.30 1
#property _PathColor 0.90 0.78 0.54 1
#property _WaterColor 0.30 0.70 0.86 1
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
uniform sampler2D _Mask;
uniform vec4 _MaskArea, _GrassLight, _GrassDark, _PathColor, _WaterColor;

vec2 MaskAt(vec2 p) { return texture(_Mask, (p - _MaskArea.xy) / _MaskArea.zw).rg; }

float Edge(float value, float at) {
    float width = max(fwidth(value), 1e-4);
    return smoothstep(at - width, at + width, value);
}

void main() {
    vec2 p = vWorld.xz;
    float patches = Noise(p * 0.5) + 0.5 * Noise(p * 1.9 + 7.0);
    vec3 grass = mix(_GrassLight.rgb, _GrassDark.rgb, Edge(patches, 0.78));
    grass = mix(grass, _GrassLight.rgb * vec3(1.06, 1.04, 1.0), Edge(Noise(p * 0.7 + 31.0), 0.74));

    // Short strokes, all leaning the same way, as a brush would leave them.
    vec2 cell = floor(p * vec2(3.2, 1.9));
    vec2 inside = fract(p * vec2(3.2, 1.9)) - 0.5 - (vec2(Hash(cell), Hash(cell + 9.0)) - 0.5) * 0.5;
    float stroke = step(0.80, Hash(cell + 3.0)) * smoothstep(0.16, 0.10, length(inside * vec2(1.0, 2.6) + vec2(0.0, inside.x * inside.x * 3.0)));
    grass *= 1.0 - 0.10 * stroke;

    vec2 mask = MaskAt(p);
    float wobble = (Noise(p * 2.3) - 0.5) * 0.05;
    float path = mask.r + wobble;
    vec3 sand = _PathColor.rgb * (1.0 - 0.05 * Edge(Noise(p * 1.3 + 3.0), 0.62) - 0.10 * step(0.955, Noise(p * 7.0)));
    vec3 color = mix(grass, grass * vec3(0.86, 0.88, 0.80), Edge(path, 0.44));
    color = mix(color, sand, Edge(path, 0.5));

    float light = LightAt(vWorld, vec3(0.0, 1.0, 0.0));
    color = mix(color * _ShadowColor.rgb, color * _LightColor.rgb, smoothstep(0.1, 0.9, light));

    // Looking down at a slant shows the far bank's wall above the water line.
    float pond = mask.g + wobble * 0.5;
    vec3 view = normalize(_ViewPosition.xyz - vWorld);
    vec2 deeper = p - view.xz / max(view.y, 0.2) * 0.28;
    float water = MaskAt(deeper).g + wobble * 0.5;
    if (pond > 0.44) {
        float ripple = Noise(deeper * 1.6 + vec2(_Time.x * 0.25, _Time.x * 0.13)) + 0.5 * Noise(deeper * 3.4 - vec2(_Time.x * 0.31, 0.0));
        vec3 surface = mix(_WaterColor.rgb, _WaterColor.rgb * vec3(0.72, 0.86, 0.94), smoothstep(0.55, 0.95, water));
        surface = mix(surface, surface * 1.16 + 0.03, Edge(ripple, 1.02));
        float foam = water + 0.025 * sin(_Time.x * 1.4 + Noise(deeper * 1.2) * 9.0);
        surface = mix(surface, vec3(0.93, 0.99, 1.0), 1.0 - Edge(foam, 0.545));
        surface = mix(surface * mix(vec3(1.0), _ShadowColor.rgb, 0.7), surface, light);
        vec3 wall = mix(vec3(0.60, 0.44, 0.30), vec3(0.46, 0.33, 0.25), Edge(water, 0.47)) * mix(0.75, 1.0, light);
        vec3 sunk = mix(wall, surface, Edge(water, 0.5));
        color = mix(mix(color, _PathColor.rgb * mix(0.7, 1.0, light), Edge(pond, 0.44)), sunk, Edge(pond, 0.5));
    }
    outColor = vec4(color, 1.0);
}
