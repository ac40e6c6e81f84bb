// Vertex colour times texture without lighting, translucent by its alpha.
#queue 3000
#property _Color 1 1 1 1
#property _MainTex 1 1 1 1
#property _MainTex_ST 1 1 0 0
#property _Opacity 1
#property _SrcBlend 5
#property _DstBlend 10
#property _BehindColor 0 0 0 0      // multiplies the colour of parts that are hidden behind something
#pass Forward cull=none blend=material write=off
#pass Behind cull=none blend=material write=off depth=greater needs=_BehindColor define=BEHIND

#vertex
out vec4 vColor;
out vec2 vUv;
uniform vec4 _MainTex_ST;
void main() {
    vColor = inColor * InstanceValue(3);
    vColor.a *= InstanceValue(4).y;
    vUv = inUv * _MainTex_ST.xy + _MainTex_ST.zw;
    gl_Position = _ViewProjection * vec4(ToWorld(inPosition, 1.0), 1.0);
}

#fragment
in vec4 vColor;
in vec2 vUv;
out vec4 outColor;
uniform sampler2D _MainTex;
uniform vec4 _BehindColor;
void main() {
    outColor = vColor * texture(_MainTex, vUv);
#ifdef BEHIND
    outColor *= _BehindColor;
#endif
}
