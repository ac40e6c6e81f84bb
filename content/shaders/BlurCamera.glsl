// One direction of a soft blur. "_Offsets" is the distance between two samples.
#property _MainTex 1 1 1 1
#property _Offsets 0 0 0 0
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
uniform vec4 _Offsets;

vec4 Pair(float steps) { return texture(_MainTex, vUv + _Offsets.xy * steps) + texture(_MainTex, vUv - _Offsets.xy * steps); }

void main() { outColor = 0.40 * texture(_MainTex, vUv) + 0.15 * Pair(1.0) + 0.10 * Pair(2.0) + 0.05 * Pair(3.0); }
