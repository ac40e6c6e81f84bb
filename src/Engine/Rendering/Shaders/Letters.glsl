// Text that stands in the world, drawn from distance fields.
#queue 3000
#property _Color 1 1 1 1
#property _GlyphTex 1 1 1 1
#property _Opacity 1
#property _BehindColor 0 0 0 0      // multiplies the colour of letters that are hidden behind something
#pass Forward cull=none blend=alpha write=off
#pass Behind cull=none blend=alpha write=off depth=greater needs=_BehindColor define=BEHIND

#vertex
out vec4 vColor;
out vec2 vUv, vStroke;
void main() {
    vColor = inColor * InstanceValue(3);
    vColor.a *= InstanceValue(4).y;
    vUv = inUv;
    vStroke = inUv2.xy;
    gl_Position = _ViewProjection * vec4(ToWorld(inPosition, 1.0), 1.0);
}

#fragment
in vec4 vColor;
in vec2 vUv, vStroke;
out vec4 outColor;
uniform sampler2D _GlyphTex;
uniform vec4 _BehindColor;
void main() {
    outColor = vec4(vColor.rgb, vColor.a * LetterCoverage(_GlyphTex, vUv, vStroke));
#ifdef BEHIND
    outColor *= _BehindColor;
#endif
}
