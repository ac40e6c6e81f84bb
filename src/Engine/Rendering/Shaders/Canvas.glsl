// Quads of a canvas: pictures, letters from distance fields, and rounded boxes, told apart by the X of the normal.
#queue 3000
#property _Color 1 1 1 1
#property _MainTex 1 1 1 1
#property _MainTex_ST 1 1 0 0
#property _GlyphTex 1 1 1 1
#property _Opacity 1
#property _Grey 0
#property _MaskShape 0 0 0 0
#property _ShineFGColor 1.2 1.2 1.2 1
#property _ShineBGColor 1 1 1 1
#property _ShineCosSin 1 0 1 1
#property _ShineWidth 0.1
#property _ShineSmoothness 0.1
#property _ShineFrequency 0.9
#property _ShineSpeed 100
#property _ShineOffset 0 0 0 0
#property _StripeFGColor 1.2 1.2 1.2 1
#property _StripeBGColor 1 1 1 1
#property _StripeCosSin 1 0 1 1
#property _StripeWidth 0.1
#property _StripeSmoothness 0.1
#property _StripeFrequency 0.9
#property _StripeSpeed 100
#property _StripeOffset 0 0 0 0
#keyword USE_SHINE
#keyword USE_STRIPE
#pass Forward cull=none blend=alpha depth=always write=off

#vertex
out vec4 vColor;
out vec4 vPaint;
out vec2 vUv;
out vec4 vUv2;
out vec3 vKind;
out vec2 vWorld, vPlace;
void main() {
    vec4 tint = InstanceValue(3);
    tint.a *= InstanceValue(4).y;
    vColor = inColor * tint;
    vPaint = inPaint * tint;
    vUv = inUv;
    vUv2 = inUv2;
    vKind = inNormal;
    vPlace = inPosition.xy;
    vec3 world = ToWorld(inPosition, 1.0);
    vWorld = world.xy;
    gl_Position = _ViewProjection * vec4(world, 1.0);
}

#fragment
in vec4 vColor;
in vec4 vPaint;
in vec2 vUv;
in vec4 vUv2;
in vec3 vKind;
in vec2 vWorld, vPlace;
out vec4 outColor;
uniform sampler2D _MainTex;
uniform sampler2D _GlyphTex;
uniform vec4 _MainTex_ST;
uniform vec4 _Grey;
uniform sampler2D _MaskTex;
uniform vec4 _MaskShape, _MaskX, _MaskY;
#ifdef USE_SHINE
uniform vec4 _ShineFGColor, _ShineBGColor, _ShineCosSin, _ShineWidth, _ShineSmoothness, _ShineFrequency, _ShineSpeed, _ShineOffset;
#endif
#ifdef USE_STRIPE
uniform vec4 _StripeFGColor, _StripeBGColor, _StripeCosSin, _StripeWidth, _StripeSmoothness, _StripeFrequency, _StripeSpeed, _StripeOffset;
#endif

// Distance to the edge of a box with round corners, negative inside.
float BoxDistance(vec2 point, vec2 halfSize, float radius) {
    vec2 q = abs(point) - halfSize + radius;
    return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
}

// Share of a pixel that the mask around the element leaves visible, 0 to 1.
float Uncut() {
    if (_MaskShape.w < 0.5)
        return 1.0;

    vec2 at = vec2(dot(_MaskX.xyz, vec3(vPlace, 1.0)), dot(_MaskY.xyz, vec3(vPlace, 1.0)));
    return _MaskShape.w > 1.5 ? texture(_MaskTex, at).a : Coverage(BoxDistance(at, _MaskShape.xy, _MaskShape.z), PixelSize(at));
}

vec4 Picture() {
    if (vKind.y > 0.0) {
        vec4 color = vColor * texture(_MainTex, vUv * _MainTex_ST.xy + _MainTex_ST.zw);
        return vec4(color.rgb, color.a * Coverage(BoxDistance(vUv2.xy, vUv2.zw, vKind.y), PixelSize(vUv2.xy)));
    }
    // A moved or repeated picture stays within its own sprite: the texture may hold other sprites around it.
    vec2 at = (vUv - vUv2.xy) / vUv2.zw * _MainTex_ST.xy + _MainTex_ST.zw;
    vec2 moved = _MainTex_ST == vec4(1.0, 1.0, 0.0, 0.0) ? vUv : vUv2.xy + fract(at) * vUv2.zw;
    return vColor * textureGrad(_MainTex, moved, dFdx(at) * vUv2.zw, dFdy(at) * vUv2.zw);
}

vec4 Glyph() { return vec4(vColor.rgb, vColor.a * LetterCoverage(_GlyphTex, vUv, vUv2.xy)); }

// Mixes the colours of face and border for a pixel; "inside" is the share of the pixel within the border.
vec4 Bordered(float inside) {
    vec4 color = vec4(mix(vPaint.rgb * vPaint.a, vColor.rgb * vColor.a, inside), mix(vPaint.a, vColor.a, inside));
    return vec4(color.rgb / max(color.a, 1e-4), color.a);
}

vec4 SheerGlyph() {
    float pixel = PixelSize(vUv);
    float face = LetterDistance(_GlyphTex, vUv);
    float whole = min(face, LetterDistance(_GlyphTex, vec2(vUv.x, min(vUv.y + vKind.z, vKind.y))));
    if (vUv2.x >= 0.0) {
        float other = LetterDistance(_GlyphTex, vUv2.xy);
        float wholeOther = min(other, LetterDistance(_GlyphTex, vUv2.xy + vec2(0.0, vKind.z)));
        // A pixel halfway between two equal letters is equally far from both; the lead makes sure that only one letter draws it.
        float lead = dot(vUv - vUv2.xy, vec2(1.0, 0.37)) > 0.0 ? 0.13 : -0.13;
        if (whole > wholeOther + lead)
            return vec4(0.0);

        face = min(face, other);
    }
    vec4 color = Bordered(Coverage(face - vUv2.z, pixel));
    return vec4(color.rgb, color.a * Coverage(whole - vUv2.w, pixel));
}

vec4 Box() {
    float pixel = PixelSize(vUv);
    float distance = BoxDistance(vUv, vUv2.xy, vUv2.z);
    vec4 color = vColor;
    if (vUv2.w > 0.0)
        color = Bordered(Coverage(distance + vUv2.w, pixel));

    float cover = vKind.y > pixel ? smoothstep(vKind.y, -vKind.y, distance) : Coverage(distance, pixel);
    return vec4(color.rgb, color.a * cover);
}

vec3 Pattern(vec4 front, vec4 back, vec4 cosSin, float width, float smoothness, float frequency, float speed, vec2 offset) {
    float along = dot(vWorld + offset, cosSin.xy) * frequency - _Time.x * speed * 0.01;
    float band = abs(fract(along) - 0.5);
    return mix(front.rgb, back.rgb, smoothstep(width, width + smoothness + 1e-4, band));
}

void main() {
    vec4 color = vKind.x < 0.5 ? Picture() : vKind.x < 1.5 ? Glyph() : vKind.x < 2.5 ? Box() : SheerGlyph();
#ifdef USE_SHINE
    color.rgb *= Pattern(_ShineFGColor, _ShineBGColor, _ShineCosSin, _ShineWidth.x, _ShineSmoothness.x, _ShineFrequency.x, _ShineSpeed.x, _ShineOffset.xy);
#endif
#ifdef USE_STRIPE
    color.rgb *= Pattern(_StripeFGColor, _StripeBGColor, _StripeCosSin, _StripeWidth.x, _StripeSmoothness.x, _StripeFrequency.x, _StripeSpeed.x, _StripeOffset.xy);
#endif
    color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), _Grey.x);
    outColor = vec4(color.rgb, color.a * Uncut());
}
