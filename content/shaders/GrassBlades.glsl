// The blades along the rim of the visible area in tall plants. Their size does not depend on its radius. They sway more when the player walks.
#queue 3006
#property _Color 1 1 1 1
#property _Opacity 1
#property _Sway 0.6
#property _Roundness 0
#pass Forward cull=none blend=alpha depth=always write=off

#vertex
out vec4 vColor;
out float vHeight;
uniform vec4 _Sway, _Roundness;
void main() {
    // The mesh is a ring of triangles. Positions are on the rim; the first value is the height, the second the number of the blade.
    float height = inUv2.x, blade = inUv2.y;
    vec2 away = normalize(inPosition.xz);
    float wave = cos(blade * 31.0 + _Time.x * 2.1) + 0.6 * cos(blade * 57.0 + _Time.x * 3.4);
    float reach = 0.4 + 0.14 * sin(blade * 97.0);
    vec3 world = ToWorld(inPosition, 1.0);
    world.xz += (away * mix(0.12, 0.42, _Roundness.x) + vec2(-away.y, away.x) * wave * 0.13 * _Sway.x) * height;
    world.y += height * reach * mix(1.0, 0.5, _Roundness.x);
    vHeight = height;
    vColor = InstanceValue(3);
    gl_Position = _ViewProjection * vec4(world, 1.0);
}

#fragment
in vec4 vColor;
in float vHeight;
out vec4 outColor;
void main() {
    outColor = vec4(Warm(vColor.rgb * mix(0.82, 1.0, vHeight)), vColor.a * 0.85);
}
