// Fills a target from a texture; image effects start from this.
#queue 4000
#property _Color 1 1 1 1
#property _MainTex 1 1 1 1
#pass Forward cull=none depth=always write=off

#vertex
out vec2 vUv;
void main() {
    vUv = inUv;
    gl_Position = vec4(inPosition.xy, 0.0, 1.0);
}

#fragment
in vec2 vUv;
out vec4 outColor;
uniform sampler2D _MainTex;
void main() { outColor = texture(_MainTex, vUv); }
