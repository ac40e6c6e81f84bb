// The area that a player sees in tall plants: lighter ground, with blades along its rim that lean outwards.
#queue 3005
#property _Color 1 1 1 1
#property _Opacity 1
#property _Blades 1
#pass Forward cull=none blend=alpha depth=always write=off

#vertex
out vec2 vPlace;
out vec4 vColor;
out float vSize;
void main() {
    vPlace = inUv * 2.0 - 1.0;
    vColor = InstanceValue(3);
    vSize = length(ToWorld(vec3(1.0, 0.0, 0.0), 0.0)) * 0.5;
    gl_Position = _ViewProjection * vec4(ToWorld(inPosition, 1.0), 1.0);
}

#fragment
in vec2 vPlace;
in vec4 vColor;
in float vSize;
out vec4 outColor;
uniform vec4 _Blades;

void main() {
    // In world units, so that the width of the rim does not depend on the radius.
    float inside = (1.0 - length(vPlace)) * vSize;
    float blades = max(8.0, floor(vSize * 12.0));
    float blade = abs(fract((atan(vPlace.y, vPlace.x) / 6.2831853 + _Time.x * 0.006) * blades) - 0.5);
    float edge = max(fwidth(inside), 1e-4);
    float width = 0.09 + 0.16 * (0.5 - blade) * _Blades.x;
    float rim = smoothstep(0.0, edge, inside) * (1.0 - smoothstep(width, width + edge, inside));
    float glow = smoothstep(0.0, edge, inside) * (1.0 - smoothstep(0.0, 0.9, inside)) * 0.22;
    outColor = vec4(vColor.rgb, vColor.a * max(rim * 0.8, glow));
}
