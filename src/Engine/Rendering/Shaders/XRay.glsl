// A flat tint where something stands behind a wall.
#queue 2400
#property _Color 1 1 1 1
#property _XRayColor 0.3 0.5 1 0.45
#pass XRay light=Always depth=greater write=off blend=alpha

#vertex
void main() { gl_Position = _ViewProjection * vec4(ToWorld(inPosition, 1.0), 1.0); }

#fragment
out vec4 outColor;
uniform vec4 _XRayColor;
void main() { outColor = _XRayColor; }
