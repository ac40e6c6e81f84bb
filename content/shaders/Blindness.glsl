// Covers the screen of a blinded player with darkness, except for the closest surroundings.
#queue 3950
#property _Color 0.09 0.05 0.18 0.96
#property _Opacity 1
#property _Radius 4
#pass Forward cull=none blend=alpha depth=always write=off

#vertex
out vec2 vPlace;
void main() {
    vPlace = (inUv - 0.5) * length(ToWorld(vec3(1.0, 0.0, 0.0), 0.0));
    gl_Position = _ViewProjection * vec4(ToWorld(inPosition, 1.0), 1.0);
}

#fragment
in vec2 vPlace;
out vec4 outColor;
uniform vec4 _Color, _Radius;

void main() {
    float angle = atan(vPlace.y, vPlace.x);
    float wave = 0.12 * sin(angle * 7.0 + _Time.x * 1.3) + 0.08 * sin(angle * 11.0 - _Time.x * 1.9);
    float away = length(vPlace) - _Radius.x * (1.0 + 0.25 * wave);
    outColor = vec4(_Color.rgb, _Color.a * (0.55 * smoothstep(-0.9, 0.0, away) + 0.45 * smoothstep(0.0, 0.12, away)));
}
