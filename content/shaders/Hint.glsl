// Marks on the ground that show the target of a weapon or an announced hit: areas, arrows, and dotted arcs for throws.
#queue 3000
#keyword ARROW
#keyword ARC
#property _Color 1 1 1 1
#property _Opacity 1
#property _Size 1 1 1 1      // of an arrow: length, half its width, length of its head, half the head's width; of an arc: length
#property _Fill 0 0 0 0      // the filled share; 1 to fill around the middle; the number of pieces; 1 for hatching
#property _FillColor 1 1 1 0.5
#property _BlinkColor 0 0 0 0
#property _SeethroughColor 0 0 0 0
#pass Forward cull=none blend=alpha write=off
#pass Behind cull=none blend=alpha write=off depth=greater needs=_SeethroughColor define=BEHIND

#vertex
out vec4 vColor, vEdge;
out vec2 vPlace;
void main() {
    vColor = InstanceValue(3);
    vColor.a *= InstanceValue(4).y;
    vEdge = inUv2;
    vPlace = inPosition.xz * vec2(length(ToWorld(vec3(1.0, 0.0, 0.0), 0.0)), length(ToWorld(vec3(0.0, 0.0, 1.0), 0.0)));
#ifdef ARC
    vPlace = inUv;
#endif
    gl_Position = _ViewProjection * vec4(ToWorld(inPosition, 1.0), 1.0);
}

#fragment
in vec4 vColor, vEdge;
in vec2 vPlace;
out vec4 outColor;
uniform vec4 _Size, _Fill, _FillColor, _BlinkColor, _SeethroughColor;

const float RimWidth = 0.1;
const float LineWidth = 0.035;
const vec3 LineColor = vec3(0.16, 0.10, 0.30);

// All distances are in world units. They are 0 at an edge and grow inwards.
float InsideBox(vec2 point, vec2 halfSize, float corner) {
    vec2 q = abs(point) - halfSize + corner;
    return corner - length(max(q, 0.0)) - min(max(q.x, q.y), 0.0);
}

// The distance inside a triangle with its tip at the origin and its base at Y = "size.y".
float InsideTriangle(vec2 point, vec2 size) {
    vec2 p = vec2(abs(point.x), point.y);
    vec2 a = p - size * clamp(dot(p, size) / dot(size, size), 0.0, 1.0);
    vec2 b = p - size * vec2(clamp(p.x / size.x, 0.0, 1.0), 1.0);
    vec2 d = min(vec2(dot(a, a), p.y * size.x - p.x * size.y), vec2(dot(b, b), size.y - p.y));
    return sqrt(d.x) * sign(d.y);
}

// The larger of two distances, with a rounded transition.
float Join(float a, float b, float bend) {
    float h = max(bend - abs(a - b), 0.0) / bend;
    return max(a, b) + h * h * bend * 0.25;
}

float InsideArrow(vec2 place) {
    const float corner = 0.12;
    float end = _Size.z > 0.0 ? _Size.x - _Size.z * 0.62 : _Size.x;
    float body = InsideBox(place - vec2(0.0, end * 0.5), vec2(_Size.y, end * 0.5), min(_Size.y, _Size.z > 0.0 ? corner : 0.5));
    if (_Size.z <= 0.0)
        return body;

    vec2 head = vec2(_Size.w - corner, _Size.z - corner * 2.6);
    return Join(body, InsideTriangle(vec2(place.x, _Size.x - corner * 1.6 - place.y), head) + corner, 0.1);
}

void main() {
    float pulse = 0.5 + 0.5 * sin(_Time.x * 14.0);
    vec4 tint = vec4(mix(vColor.rgb, _BlinkColor.rgb, _BlinkColor.a * pulse), vColor.a);
#ifdef ARC
    // Moving dots.
    float along = vPlace.x * _Size.x;
    vec2 bead = vec2((fract(along * 1.6 - _Time.x * 1.5) - 0.5) / 1.6, (vPlace.y - 0.5) * 0.36);
    float inside = 0.15 - length(bead);
    float cover = smoothstep(0.0, fwidth(along) * 1.5, inside);
    outColor = vec4(mix(LineColor, tint.rgb, smoothstep(0.03, 0.05, inside)), tint.a * cover * smoothstep(0.0, 0.15, vPlace.x));
#else
#ifdef ARROW
    vec2 place = vec2(vPlace.x, vPlace.y + _Size.x * 0.5);
    float inside = InsideArrow(place);
    float part = place.y / _Size.x;
    float start = smoothstep(-0.1, 0.7, place.y);
    float flow = fract((place.y - abs(place.x) * 0.8) * 0.55 - _Time.x * 0.9);
    float stripes = 0.1 * smoothstep(0.0, 0.05, flow) * (1.0 - smoothstep(0.35, 0.4, flow));
#else
    const float corner = 0.2;
    float inside = corner - length(corner - min(vEdge.xy, corner));
    float part = _Fill.y > 0.5 ? fract(atan(vPlace.x, vPlace.y) / 6.2831853 + 1.0) : vEdge.z;
    float start = smoothstep(0.15, 1.1, vEdge.w);
    float stripes = 0.0;
#endif
    float pixel = fwidth(inside);
    float line = smoothstep(0.0, pixel, inside);
    float rim = smoothstep(LineWidth, LineWidth + pixel, inside) * (1.0 - smoothstep(RimWidth + LineWidth, RimWidth + LineWidth + pixel, inside));
    float glow = exp(-3.5 * max(inside - RimWidth, 0.0));
    float full = 1.0 - smoothstep(_Fill.x - 0.01, _Fill.x, part);
    if (_Fill.z > 1.0)
        full *= smoothstep(0.004, 0.01, (0.5 - abs(fract(part * _Fill.z) - 0.5)) / _Fill.z);

    float area = tint.a * (0.16 + 0.16 * glow + stripes);
    vec4 color = mix(vec4(tint.rgb, area), vec4(_FillColor.rgb, max(area, _FillColor.a)), full);

    // Dark stripes and a dark edge, for colour-blind players, to whom red is no warning. Fully visible even while the area is still faint.
    float hatch = fract((vPlace.x + vPlace.y) * 1.1);
    hatch = smoothstep(0.0, 0.06, hatch) * (1.0 - smoothstep(0.30, 0.36, hatch));
    color = mix(color, vec4(LineColor, 0.42), hatch * _Fill.w);
    color = mix(vec4(LineColor, max(0.55 * tint.a, 0.8 * _Fill.w)), color, smoothstep(LineWidth, LineWidth + pixel, inside));
    color = mix(color, tint, rim);
    outColor = vec4(color.rgb, color.a * line * start);
#endif
#ifdef BEHIND
    // The mark shines a little through objects in front of it.
    outColor = vec4(_SeethroughColor.rgb, _SeethroughColor.a * outColor.a);
#endif
}
