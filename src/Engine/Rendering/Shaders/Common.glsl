// These parts are prepended to the vertex and fragment parts of every other shader.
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
    vec4 _Quality;       // outline width in world units (negative: not limited in pixels), shadow softness, texel of the shadow map, 1 with shadows
};
uniform samplerBuffer _Instances;
uniform samplerBuffer _Bones;
uniform int _FirstInstance;

vec4 InstanceValue(int index) { return texelFetch(_Instances, (_FirstInstance + gl_InstanceID) * 5 + index); }

mat3x4 Rows(samplerBuffer rows, int first) {
    return mat3x4(texelFetch(rows, first), texelFetch(rows, first + 1), texelFetch(rows, first + 2));
}

// The matrix from model to world space, blended from the bones if the model has any. Multiply it as vector * matrix.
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

    // Four samples, each filtered by the graphics device, make an even, soft edge.
    vec2 step = _Quality.z * vec2(0.9, -0.9);
    return 0.25 * (texture(_ShadowMap, at + vec3(step.xx, 0.0)) + texture(_ShadowMap, at + vec3(step.xy, 0.0))
        + texture(_ShadowMap, at + vec3(step.yx, 0.0)) + texture(_ShadowMap, at + vec3(step.yy, 0.0)));
}

// The red zone burns outside of a circle: its centre in XYZ, its radius in W. The transparency is the strength of the effect, 0 without a red zone.
uniform vec4 _RedZoneData, _RedZoneTransparency;

// The way out for a player in danger: the player's place in XY and the first corner of the way in ZW, all 0 if no way is shown.
// XY of _RedZoneTurn is the end of the shown part of the way.
uniform vec4 _RedZoneWay, _RedZoneTurn;

// Distance of a point from the safe circle in world units, negative inside.
float RedZoneDepth(vec3 world) { return length(world.xz - _RedZoneData.xz) - _RedZoneData.w; }

// Burning surfaces keep their light and shade, in the colours of embers. The fire also lights safe surfaces near the edge.
vec3 Scorch(vec3 color, vec3 world, float share) {
    float depth = RedZoneDepth(world);
    if (_RedZoneTransparency.x <= 0.0 || depth < -5.0)
        return color;

    float gray = dot(color, vec3(0.35, 0.5, 0.15));
    vec3 embers = mix(vec3(0.30, 0.05, 0.17), vec3(1.0, 0.44, 0.27), gray * gray * 1.1 + 0.12 * gray);
    vec3 lit = color + vec3(0.32, 0.13, 0.0) * share * smoothstep(-5.0, 0.0, depth);
    return mix(lit, mix(color, embers, share * _RedZoneTransparency.x), smoothstep(-0.15, 0.15, depth));
}

// A gradient of light across the picture: two colours and the direction from the first to the second. Direction 0 turns it off.
uniform vec4 _SSGradientColor0, _SSGradientColor1, _SSGradientDirection;

// Colours a surface by its place in the picture. The gradient's colours are linear light; the square root converts them for the screen.
vec3 Warm(vec3 color) {
    // Portraits (recognisable by their exact outlines) are reused on other screens, so this screen's light must not colour them.
    float way = abs(_SSGradientDirection.x) + abs(_SSGradientDirection.y);
    if (way < 0.5 || _Quality.x < 0.0)
        return color;

    float share = dot(gl_FragCoord.xy / _PictureSize.xy - 0.5, _SSGradientDirection.xy) / way + 0.5;
    return color * sqrt(mix(_SSGradientColor0.rgb, _SSGradientColor1.rgb, share));
}

// Share of a pixel that lies inside an edge, 0 to 1; "pixel" is the pixel's size in the same unit as the distance.
float Coverage(float distance, float pixel) { return clamp(0.5 - distance / max(pixel, 1e-6), 0.0, 1.0); }

float PixelSize(vec2 point) { return 0.7071 * length(vec2(length(dFdx(point)), length(dFdy(point)))); }

// Distance of a point from a letter's edge in atlas pixels, negative inside. The field holds 0.5 at the edge and reaches 12 pixels to each side.
float LetterDistance(sampler2D letters, vec2 at) { return (0.5 - texture(letters, at / vec2(textureSize(letters, 0))).a) * 24.0; }

// Share of a pixel that a letter covers, 0 to 1. X of the stroke thickens the letter, Y softens its edge, both in atlas pixels.
float LetterCoverage(sampler2D letters, vec2 at, vec2 stroke) {
    return Coverage(LetterDistance(letters, at) - stroke.x, max(PixelSize(at), stroke.y));
}
