// Put before the parts of every other shader.
#vertex
layout(location = 0) in vec3 inPosition;
layout(location = 1) in vec3 inNormal;
layout(location = 2) in vec4 inColor;
layout(location = 3) in vec4 inPaint;
layout(location = 4) in vec2 inUv;
layout(location = 5) in vec4 inUv2;
layout(location = 6) in vec4 inBones;
layout(location = 7) in vec4 inBoneWeights;

layout(std140) uniform View {
    mat4 _ViewProjection;
    mat4 _ShadowProjection;
    vec4 _ViewPosition;
    vec4 _ToLight;
    vec4 _LightColor;
    vec4 _ShadowColor;
    vec4 _PictureSize;   // width, height, world size of a pixel at distance 1, 1 for an orthographic view
    vec4 _Time;          // seconds, their sine, frame seconds
    vec4 _Quality;       // outline width (below 0 whatever that is in pixels), shadow softness, texel of the shadow map, 1 with shadows
};
uniform samplerBuffer _Instances;
uniform samplerBuffer _Bones;
uniform int _FirstInstance;

vec4 InstanceValue(int index) { return texelFetch(_Instances, (_FirstInstance + gl_InstanceID) * 5 + index); }

mat3x4 Rows(samplerBuffer rows, int first) {
    return mat3x4(texelFetch(rows, first), texelFetch(rows, first + 1), texelFetch(rows, first + 2));
}

// Takes corners into the world, with their bones where there are any: multiply it from the left by a point or a direction.
mat3x4 Placement() {
    int bone = int(InstanceValue(4).x);
    if (bone < 0)
        return Rows(_Instances, (_FirstInstance + gl_InstanceID) * 5);

    mat3x4 sum = Rows(_Bones, (bone + int(inBones.x)) * 3) * inBoneWeights.x;
    if (inBoneWeights.y > 0.0)
        sum += Rows(_Bones, (bone + int(inBones.y)) * 3) * inBoneWeights.y;
    if (inBoneWeights.z > 0.0)
        sum += Rows(_Bones, (bone + int(inBones.z)) * 3) * inBoneWeights.z;
    if (inBoneWeights.w > 0.0)
        sum += Rows(_Bones, (bone + int(inBones.w)) * 3) * inBoneWeights.w;
    return sum;
}

vec3 ToWorld(vec3 value, float w) { return vec4(value, w) * Placement(); }

#fragment
layout(std140) uniform View {
    mat4 _ViewProjection;
    mat4 _ShadowProjection;
    vec4 _ViewPosition;
    vec4 _ToLight;
    vec4 _LightColor;
    vec4 _ShadowColor;
    vec4 _PictureSize;
    vec4 _Time;
    vec4 _Quality;
};
uniform sampler2DShadow _ShadowMap;

// 1 where the light reaches a point of the world, 0 in shadow.
float LightAt(vec3 world, vec3 normal) {
    if (_Quality.w < 0.5)
        return 1.0;

    vec4 q = _ShadowProjection * vec4(world + normal * 0.03, 1.0);
    vec3 at = q.xyz * 0.5 + 0.5;
    if (any(lessThan(at, vec3(0.0))) || any(greaterThan(at, vec3(1.0))))
        return 1.0;

    at.z -= 0.0006;
    if (_Quality.y < 0.5)
        return texture(_ShadowMap, at);

    // Four taps that the device smooths itself make an even, soft edge.
    vec2 step = _Quality.z * vec2(0.9, -0.9);
    return 0.25 * (texture(_ShadowMap, at + vec3(step.xx, 0.0)) + texture(_ShadowMap, at + vec3(step.xy, 0.0))
        + texture(_ShadowMap, at + vec3(step.yx, 0.0)) + texture(_ShadowMap, at + vec3(step.yy, 0.0)));
}

// The circle outside of which everything burns, as middle and radius, and how strongly that shows; 0 where there is none.
uniform vec4 _RedZoneData, _RedZoneTransparency;

// Where somebody stands who has to get away from the fire, and the corner that he goes to first; both 0 for nobody. Then the end of what is shown of his way.
uniform vec4 _RedZoneWay, _RedZoneTurn;

// How far outside of the circle a place lies, in units; negative inside.
float RedZoneDepth(vec3 world) { return length(world.xz - _RedZoneData.xz) - _RedZoneData.w; }

// What burns keeps its light and shade, in the colours of embers; the fire shines on what is still safe.
vec3 Scorch(vec3 color, vec3 world, float share) {
    float depth = RedZoneDepth(world);
    if (_RedZoneTransparency.x <= 0.0 || depth < -5.0)
        return color;

    float gray = dot(color, vec3(0.35, 0.5, 0.15));
    vec3 embers = mix(vec3(0.30, 0.05, 0.17), vec3(1.0, 0.44, 0.27), gray * gray * 1.1 + 0.12 * gray);
    vec3 lit = color + vec3(0.32, 0.13, 0.0) * share * smoothstep(-5.0, 0.0, depth);
    return mix(lit, mix(color, embers, share * _RedZoneTransparency.x), smoothstep(-0.15, 0.15, depth));
}

// The light of the picture's corners and the way from the first colour to the second; no way where there is but one light.
uniform vec4 _SSGradientColor0, _SSGradientColor1, _SSGradientDirection;

// Colours a surface by where in the picture it is seen. They tell amounts of light, which screens show by their root.
vec3 Warm(vec3 color) {
    // Portraits, which have exact outlines, are kept for other screens.
    float way = abs(_SSGradientDirection.x) + abs(_SSGradientDirection.y);
    if (way < 0.5 || _Quality.x < 0.0)
        return color;

    float share = dot(gl_FragCoord.xy / _PictureSize.xy - 0.5, _SSGradientDirection.xy) / way + 0.5;
    return color * sqrt(mix(_SSGradientColor0.rgb, _SSGradientColor1.rgb, share));
}

// How much of a pixel lies inside an edge; "pixel" is its size in units of the distance.
float Coverage(float distance, float pixel) { return clamp(0.5 - distance / max(pixel, 1e-6), 0.0, 1.0); }

float PixelSize(vec2 point) { return 0.7071 * length(vec2(length(dFdx(point)), length(dFdy(point)))); }

// How far a point is from the edge of a letter, negative inside. The field holds one half there and reaches twelve atlas pixels to both sides.
float LetterDistance(sampler2D letters, vec2 at) { return (0.5 - texture(letters, at / vec2(textureSize(letters, 0))).a) * 24.0; }

// How much of a pixel a letter covers, thickened by the X and softened by the Y of its stroke.
float LetterCoverage(sampler2D letters, vec2 at, vec2 stroke) {
    return Coverage(LetterDistance(letters, at) - stroke.x, max(PixelSize(at), stroke.y));
}
