// Draws a picture over the whole screen. "_Frame" is the visible part of it: size and corner.
#property _MainTex 1 1 1 1
#property _Alpha 1
#property _Frame 1 1 0 0
#pass Forward cull=none depth=always blend=alpha write=off

#vertex
uniform vec4 _Frame;
out vec2 vUv;
void main() {
    vUv = inUv * _Frame.xy + _Frame.zw;
    gl_Position = vec4(inPosition.xy, 0.0, 1.0);
}

#fragment
in vec2 vUv;
out vec4 outColor;
uniform sampler2D _MainTex;
uniform vec4 _Alpha;

void main() { outColor = vec4(texture(_MainTex, vUv).rgb, _Alpha.x); }
