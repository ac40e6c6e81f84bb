// The light below an item, in the colour of its rarity: a soft glow on the ground with slow rays and bright rings.
#queue 2990
#property _Color 1 1 1 1
#property _Opacity 1
#property _Concealment 1
#property _Rays 0
#property _Rings 1
#pass Forward cull=none blend=alpha write=off

#vertex
out vec2 vPlace;
out vec4 vColor;
void main() {
    vPlace = inUv * 2.0 - 1.0;
    vColor = InstanceValue(3);
    gl_Position = _ViewProjection * vec4(ToWorld(inPosition, 1.0), 1.0);
}

#fragment
in vec2 vPlace;
in vec4 vColor;
out vec4 outColor;
uniform vec4 _Concealment, _Rays, _Rings;

float Ring(float radius, float from, float to) {
    float edge = fwidth(radius);
    return smoothstep(from - edge, from + edge, radius) * (1.0 - smoothstep(to - edge, to + edge, radius));
}

void main() {
    float radius = length(vPlace);
    float angle = atan(vPlace.y, vPlace.x);
    float beat = 0.5 + 0.5 * sin(_Time.x * 2.4);
    float pool = pow(clamp(1.0 - radius, 0.0, 1.0), 1.2) * 0.95;
    float ray = smoothstep(0.15, 0.45, sin(angle * 8.0 + _Time.x * 0.9)) * clamp(1.0 - radius, 0.0, 1.0) * _Rays.x;

    // Rarer items have more rings, for colour-blind players.
    float ring = Ring(radius, 0.60, 0.665) + Ring(radius, 0.75, 0.80) * step(2.0, _Rings.x) + Ring(radius, 0.885, 0.935) * step(3.0, _Rings.x);
    float alpha = clamp(pool + ray * 0.7 + ring * (0.65 + 0.25 * beat), 0.0, 1.0);
    outColor = vec4(mix(vColor.rgb, vec3(1.0), pool * 0.35), alpha * vColor.a * _Concealment.x);
}
