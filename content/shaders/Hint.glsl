// Shapes on the ground that show where something aims or happens. A fill grows from the middle, or around it, over a mesh of radius 1.
#queue 3000
#keyword _FILL_OFF
#keyword _FILL_ON
#keyword _FILL_POLAR
#property _Color 1 1 1 0.6
#property _Opacity 1
#property _GradientCenter 0 0 0 0
#property _FillPercentage 0
#property _FillColorAtStart 1 1 1 1
#property _FillColorAtEnd 1 1 1 1
#property _FillNumSegments 0
#property _BlinkColor 0 0 0 0
#property _SeethroughColor 0 0 0 0
#pass Forward cull=none blend=alpha write=off
#pass Behind cull=none blend=alpha write=off depth=greater needs=_SeethroughColor define=BEHIND

#vertex
out vec4 vColor;
out vec2 vPlace, vWorld;
void main() {
    vColor = inColor * InstanceValue(3);
    vColor.a *= InstanceValue(4).y;
    vPlace = inPosition.xz;
    vec3 world = ToWorld(inPosition, 1.0);
    vWorld = world.xz;
    gl_Position = _ViewProjection * vec4(world, 1.0);
}

#fragment
in vec4 vColor;
in vec2 vPlace, vWorld;
out vec4 outColor;
uniform vec4 _GradientCenter, _FillPercentage, _FillColorAtStart, _FillColorAtEnd, _FillNumSegments, _BlinkColor, _SeethroughColor;

// Lays the fill over a colour; "part" runs from 0 at its start to 1 where it is full.
vec4 Fill(vec4 color, float part) {
    float edge = max(fwidth(part), 1e-4);
    float inside = smoothstep(_FillPercentage.x + edge, _FillPercentage.x - edge, part);
    if (_FillNumSegments.x > 1.0) {
        float gap = abs(fract(part * _FillNumSegments.x + 0.5) - 0.5) / _FillNumSegments.x;
        inside *= smoothstep(0.004, 0.004 + edge, gap);
    }
    return mix(color, mix(_FillColorAtStart, _FillColorAtEnd, part), inside);
}

void main() {
    vec4 color = vColor;
#ifdef BEHIND
    // What stands in front lets a little of the mark through.
    color = _SeethroughColor;
#endif
    // The center's last value is one over the length along which the shape fades.
    color.a *= 1.0 - 0.5 * clamp(length(vWorld - _GradientCenter.xz) * _GradientCenter.w, 0.0, 1.0);
#if defined(_FILL_ON)
    color = Fill(color, length(vPlace));
#elif defined(_FILL_POLAR)
    color = Fill(color, fract(atan(vPlace.x, vPlace.y) / 6.2831853 + 1.0));
#endif
    color.rgb = mix(color.rgb, _BlinkColor.rgb, _BlinkColor.a * (0.5 + 0.5 * sin(_Time.x * 14.0)));
    outColor = color;
}
