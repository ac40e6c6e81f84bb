// A soft shadow on the ground below an animal, for quality levels without real shadows.
#queue 2960
#property _Color 0.10 0.10 0.26 0.42
#property _Opacity 1
#property _Concealment 1
#pass Forward cull=none blend=alpha write=off

#vertex
out vec2 vPlace;
out vec4 vColor;
void main() {
    vPlace = inUv * 2.0 - 1.0;
    vColor = InstanceValue(3) * vec4(1.0, 1.0, 1.0, 1.0 - _Quality.w);
    vec3 world = ToWorld(inPosition, 1.0);
    // It stays on the ground when the animal jumps or flies. With real shadows, it is not drawn.
    gl_Position = _Quality.w > 0.5 ? vec4(2.0, 2.0, 2.0, 1.0) : _ViewProjection * vec4(world.x, 0.05, world.z, 1.0);
}

#fragment
in vec2 vPlace;
in vec4 vColor;
out vec4 outColor;
uniform vec4 _Concealment;

void main() { outColor = vec4(vColor.rgb, vColor.a * _Concealment.x * smoothstep(1.0, 0.62, length(vPlace))); }
