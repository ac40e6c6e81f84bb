// A ring on the ground that fills clockwise, beginning on the far side.
#queue 3010
#property _Color 1 1 1 1
#property _Opacity 1
#property _BGColor 0.13 0.08 0.24 0.85
#property _FillColorAtStart 1 1 1 1
#property _FillColorAtEnd 1 1 1 1
#property _FillPercentage 0
#pass Forward cull=none blend=alpha write=off
#pass Behind cull=none blend=alpha write=off depth=greater define=BEHIND

#vertex
out vec2 vPlace;
void main() {
    vPlace = inUv * 2.0 - 1.0;
    gl_Position = _ViewProjection * vec4(ToWorld(inPosition, 1.0), 1.0);
}

#fragment
in vec2 vPlace;
out vec4 outColor;
uniform vec4 _BGColor, _FillColorAtStart, _FillColorAtEnd, _FillPercentage;

float Band(float radius, float from, float to) {
    float edge = fwidth(radius);
    return smoothstep(from - edge, from + edge, radius) * (1.0 - smoothstep(to - edge, to + edge, radius));
}

void main() {
    float radius = length(vPlace);
    float part = fract(atan(vPlace.x, vPlace.y) / 6.2831853 + 1.0);
    float full = step(part, _FillPercentage.x);
    vec4 fill = mix(_FillColorAtStart, _FillColorAtEnd, part);
    vec4 color = vec4(_BGColor.rgb, _BGColor.a * Band(radius, 0.70, 0.99));
    color = mix(color, fill, full * Band(radius, 0.75, 0.94));
    color = mix(color, vec4(fill.rgb, 0.16), full * (1.0 - smoothstep(0.68, 0.70, radius)));
#ifdef BEHIND
    // Visible through tall grass too.
    color.a *= 0.75;
#endif
    outColor = color;
}
