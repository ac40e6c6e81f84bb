// Cartoon particles: a crisp outlined form, drawn without a picture unless the material brings one.
// While a particle's alpha falls, its form shrinks away (_Erode 1) or fades (_Erode 0). _Opacity fades every particle.
#queue 3000
#property _Color 1 1 1 1
#property _Opacity 1
#property _MainTex 1 1 1 1
#property _Noise 0 0 0 0
#property _OutlineColor 0.2 0.12 0.1 0.7
#property _Outline 0.12
#property _Shade 0.25
#property _CoreColor 1 1 1 0
#property _CoreSize 0.5
#property _Erode 1
#property _Wobble 0
#property _Lift 0.2
#property _VerticalDisplacementMap 0 0 0 0
#property _VerticalDisplacementParameters 0 0 0 0
#property _OcclusionTexture 1 1 1 1
#property _OcclusionMetadata 0 0 0 0
#property _SrcBlend 5
#property _DstBlend 10
#keyword PUFF
#keyword SPLAT
#keyword STAR
#keyword RING
#keyword PLUS
#keyword FLAME
#keyword DROP
#keyword LEAF
#keyword PAPER
#keyword GLOW
#keyword RAYS
#keyword RIBBON
#keyword PAW
#keyword PICTURE
#pass Forward cull=none blend=material write=off

#vertex
out vec4 vColor;
out vec2 vPlace;
out vec2 vUv;
out vec3 vRight, vUp, vFront;
out float vRandom, vOpacity;
out vec2 vReach;
uniform vec4 _Lift, _OcclusionMetadata, _VerticalDisplacementParameters;
uniform sampler2D _VerticalDisplacementMap;
void main() {
    vec4 options = InstanceValue(4);
    vColor = inColor * InstanceValue(3);
    vOpacity = options.y;
    vRandom = fract(options.z) * 2.0;
    // The sprite's rectangle in the texture is packed into two numbers, 12 bits for each value.
    float corner = -1.0 - options.x;
    vec4 area = vec4(mod(corner, 4096.0), floor(corner / 4096.0), mod(options.w, 4096.0), floor(options.w / 4096.0)) / 4095.0;
    vUv = options.w > 0.0 ? area.xy + inUv * area.zw : inUv;
    vPlace = inUv * 2.0 - 1.0;
    vec3 right = ToWorld(vec3(1.0, 0.0, 0.0), 0.0), up = ToWorld(vec3(0.0, 1.0, 0.0), 0.0);
    vRight = normalize(right);
    vUp = normalize(up);
    vFront = normalize(ToWorld(vec3(0.0, 0.0, 1.0), 0.0));
    vec3 world = ToWorld(inPosition, 1.0);
    // A height map around the origin places particles on roofs and treetops. Its parameters: X the share of the map per world unit, Y the height
    // of a white pixel in world units, Z the least height; particles over lower ground are not drawn.
    if (_VerticalDisplacementParameters.y > 0.0) {
        float rise = textureLod(_VerticalDisplacementMap, ToWorld(vec3(0.0), 1.0).xz * _VerticalDisplacementParameters.x + 0.5, 0.0).a * _VerticalDisplacementParameters.y;
        world = rise >= _VerticalDisplacementParameters.z ? world + vec3(0.0, rise, 0.0) : vec3(0.0);
    }

    vReach = (world.xz - _OcclusionMetadata.xy) * _OcclusionMetadata.z;
    gl_Position = _ViewProjection * vec4(world, 1.0);
    // Moves only the depth towards the camera, so that the ground does not cut particles in two. Flat particles move less, so that they stay
    // below characters that stand on them.
    float lift = abs(vRight.y) + abs(vUp.y) < 0.01 ? _Lift.x * 0.2 : max(_Lift.x, length(up) * 0.8);
    vec4 lifted = _ViewProjection * vec4(world + normalize(_ViewPosition.xyz - world) * lift, 1.0);
    gl_Position.z = lifted.z / lifted.w * gl_Position.w;
}

#fragment
in vec4 vColor;
in vec2 vPlace;
in vec2 vUv;
in vec3 vRight, vUp, vFront;
in float vRandom, vOpacity;
in vec2 vReach;
out vec4 outColor;
uniform sampler2D _MainTex, _Noise, _OcclusionTexture;
uniform vec4 _OcclusionMetadata, _OutlineColor, _Outline, _Shade, _CoreColor, _CoreSize, _Erode, _Wobble;

float Blob(vec2 p, vec2 at, float radius) { return length(p - at) - radius; }

float Join(float a, float b, float width) {
    float h = clamp(0.5 + 0.5 * (b - a) / width, 0.0, 1.0);
    return mix(b, a, h) - width * h * (1.0 - h);
}

// Distance to the form's edge, negative inside; the form fills the square from -1 to 1 but for a small margin.
float Form(vec2 p, float left) {
#if defined(PUFF)
    float turn = vRandom * 6.2832;
    float d = length(p) - 0.5;
    for (int i = 0; i < 5; i++) {
        float a = turn + float(i) * 1.2566;
        d = Join(d, Blob(p, vec2(cos(a), sin(a)) * 0.42, 0.36 + 0.1 * sin(a * 3.0 + turn)), 0.08);
    }
    return d;
#elif defined(SPLAT)
    // Tongues of different lengths around a ragged middle.
    float turn = vRandom * 6.2832, a = atan(p.y, p.x);
    float tongue = abs(sin(a * 4.5 + turn));
    float reach = 0.5 + 0.5 * sin(a * 2.0 + turn * 3.0);
    return length(p) - 0.5 - 0.05 * sin(a * 13.0 + turn) - tongue * tongue * tongue * mix(0.1, 0.34, reach);
#elif defined(STAR)
    float a = atan(p.y, p.x) + 1.5708, sector = 1.2566;
    a = abs(mod(a + sector * 0.5, sector) - sector * 0.5);
    vec2 q = length(p) * vec2(cos(a), sin(a));
    vec2 tip = vec2(0.82, 0.0), dent = 0.42 * vec2(cos(sector * 0.5), sin(sector * 0.5));
    vec2 edge = dent - tip, arm = q - tip;
    float side = sign(edge.x * arm.y - edge.y * arm.x);
    return -side * length(arm - edge * clamp(dot(arm, edge) / dot(edge, edge), 0.0, 1.0)) - 0.08;
#elif defined(RING)
    return abs(length(p) - 0.8) - 0.13 * left;
#elif defined(PLUS)
    vec2 q = abs(p);
    q = q.x > q.y ? q.xy : q.yx;
    vec2 r = q - vec2(0.62, 0.14);
    return length(max(r, 0.0)) + min(max(r.x, r.y), 0.0) - 0.14;
#elif defined(FLAME)
    float rise = p.y * 0.5 + 0.5;
    p.x += (texture(_Noise, vec2(vRandom * 7.0, p.y * 0.06 - _Time.x * 0.35 + vRandom)).r - 0.5) * 0.7 * rise;
    float d = Join(Blob(p, vec2(0.0, -0.4), 0.46), Blob(p * vec2(1.5, 1.0), vec2(0.0, 0.1), 0.3), 0.35);
    return Join(d, Blob(p * vec2(2.2, 1.0), vec2(0.0, 0.56), 0.12), 0.45);
#elif defined(DROP)
    return Join(Blob(p, vec2(0.0, 0.25), 0.5), Blob(p, vec2(0.0, -0.5), 0.12), 0.5);
#elif defined(LEAF)
    return length(vec2(abs(p.x) + 0.45, p.y)) - 0.9;
#elif defined(PAPER)
    vec2 r = abs(p) - vec2(0.62, 0.42);
    return length(max(r, 0.0)) + min(max(r.x, r.y), 0.0) - 0.12;
#elif defined(PAW)
    float d = Blob(p * vec2(0.85, 1.0), vec2(0.0, -0.4), 0.46);
    d = min(d, Blob(p, vec2(0.0, 0.62), 0.24));
    return min(d, Blob(vec2(abs(p.x), p.y), vec2(0.55, 0.36), 0.23));
#elif defined(RIBBON)
    return abs(p.y) - 0.8;
#else
    return length(p) - 0.84;
#endif
}

void main() {
    // Walls stop an effect: for each direction the texture holds the reach as a share of the radius, mirrored through the centre.
    if (_OcclusionMetadata.z > 0.0 && length(vReach) > texture(_OcclusionTexture, 0.5 - 0.5 * vReach).a)
        discard;

    float left = mix(1.0, vColor.a, _Erode.x);
#if defined(GLOW)
    float soft = max(0.0, 1.0 - length(vPlace));
    outColor = vec4(mix(vColor.rgb, _CoreColor.rgb, _CoreColor.a * soft * soft), vColor.a * soft * soft * (3.0 - 2.0 * soft));
#elif defined(RAYS)
    float angle = atan(vPlace.y, vPlace.x), far = length(vPlace);
    float ray = smoothstep(0.0, 0.08 / max(far, 0.1), sin(angle * 8.0) - 0.1);
    outColor = vec4(mix(vColor.rgb, _CoreColor.rgb, _CoreColor.a * max(0.0, 1.0 - far * 1.4)), vColor.a * max(ray, smoothstep(0.45, 0.2, far)) * smoothstep(1.0, 0.35, far));
#elif defined(PICTURE)
    outColor = vColor * texture(_MainTex, vUv);
#else
    vec2 p = vPlace;
    if (_Wobble.x > 0.0)
        p += (texture(_Noise, p * 0.05 + vRandom * vec2(3.7, 5.3) + _Time.x * 0.02).rg - 0.5) * _Wobble.x;

    float d = Form(p, left);
#if !defined(RING)
    // A growing bite out of one side leaves a crescent.
    float gone = 1.0 - left;
    vec2 side = vec2(cos(vRandom * 40.0), sin(vRandom * 40.0));
    d = max(d, gone * 1.6 - length(p - side * (0.95 - gone * 0.6)));
#endif
    float pixel = max(fwidth(d), 1e-4);
    float cover = clamp(0.5 - d / pixel, 0.0, 1.0);
    // Lights the flat particle as if it were a ball seen from the front.
    vec2 ball = vPlace / max(1.0, length(vPlace));
    vec3 normal = ball.x * vRight + ball.y * vUp + sqrt(max(0.0, 1.0 - dot(ball, ball))) * vFront;
    float lit = smoothstep(-0.03, 0.03, dot(normal, _ToLight.xyz) - 0.45);
    vec3 color = vColor.rgb * mix(1.0 - _Shade.x, 1.0 + _Shade.x * 0.3, lit);
    color = mix(color, _CoreColor.rgb, _CoreColor.a * clamp(0.5 - (d + _CoreSize.x) / pixel, 0.0, 1.0));
    float rim = _Outline.x > 0.0 ? clamp(0.5 + (d + _Outline.x) / pixel, 0.0, 1.0) : 0.0;
    color = mix(color, vColor.rgb * _OutlineColor.rgb, rim * _OutlineColor.a * min(1.0, left * 2.0));
    outColor = vec4(color, cover * mix(vColor.a, 1.0, _Erode.x));
#endif
    outColor.a *= vOpacity;
}
