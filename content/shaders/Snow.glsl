// Snowflakes in a box that moves with the player. A flake that leaves the box enters it again on the opposite side.
#queue 3100
#property _Color 1 1 1 1
#property _Opacity 1
#property _BoundCenter 0 0 0 0
#property _GridSize 50 50 50 0
#property _VerticalDisplacementParameters 0 0 0 0
#pass Forward cull=none blend=alpha write=off

#vertex
uniform vec4 _BoundCenter, _GridSize, _VerticalDisplacementParameters;
uniform sampler2D _VerticalDisplacementMap;
out vec2 vPlace;
out vec4 vColor;
void main() {
    float pace = 0.75 + 0.5 * inUv2.w;
    float sway = sin(_Time.x * pace + inUv2.w * 40.0);
    vec3 fallen = inUv2.xyz * _GridSize.xyz + vec3(_Time.x * 0.35 + sway * 0.35, -_Time.x * 1.5 * pace, sway * 0.2);
    vec3 inBox = mod(fallen - _BoundCenter.xyz, _GridSize.xyz) - _GridSize.xyz * 0.5;
    vec3 center = _BoundCenter.xyz + inBox;

    // Flakes end on the ground, on roofs and on trees.
    float floor = texture(_VerticalDisplacementMap, center.xz * _VerticalDisplacementParameters.x + 0.5).a * _VerticalDisplacementParameters.y;
    vec3 edge = smoothstep(vec3(0.5), vec3(0.42), abs(inBox) / _GridSize.xyz);
    float shown = edge.x * edge.z * smoothstep(0.5, 0.44, inBox.y / _GridSize.y) * smoothstep(floor, floor + 0.4, center.y);

    vec3 right = normalize(vec3(_ViewProjection[0][0], _ViewProjection[1][0], _ViewProjection[2][0]));
    vec3 up = normalize(vec3(_ViewProjection[0][1], _ViewProjection[1][1], _ViewProjection[2][1]));
    // Flakes close to the camera fade out, as they would hide the match.
    float size = (0.10 + 0.08 * inUv2.w) * shown * smoothstep(5.0, 9.0, length(_ViewPosition.xyz - center));
    vPlace = inUv * 2.0 - 1.0;
    vColor = InstanceValue(3);
    gl_Position = _ViewProjection * vec4(center + (right * inPosition.x + up * inPosition.y) * size, 1.0);
}

#fragment
in vec2 vPlace;
in vec4 vColor;
out vec4 outColor;

void main() {
    float radius = length(vPlace);
    float edge = fwidth(radius);
    float rim = smoothstep(0.72 - edge, 0.72 + edge, radius);
    outColor = vec4(mix(vColor.rgb, vec3(0.66, 0.78, 0.95), rim), vColor.a * (1.0 - smoothstep(1.0 - edge, 1.0, radius)));
}
