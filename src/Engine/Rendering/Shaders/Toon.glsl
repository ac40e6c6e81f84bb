// Characters and props: two tones of light, a rim, a small highlight and a dark outline.
#queue 2000
#property _Color 1 1 1 1
#property _MainTex 1 1 1 1
#property _Opacity 1
#property _MixColor 0 0 0 0
#property _MultiplyColor 1 1 1 1
#property _AddColor 0 0 0 0
#property _Concealment 1
#property _Darkening 1
#property _EnableGrayScale 0
#property _XRayColor 0 0 0 0
#property _XRayOwn 0
#property _FadeGameplayEffects 0
#property _OutlineColor 0 0 0 0
#property _RimColor 1 1 1 0.16
#property _Gloss 0.13
#property _Sway 0
#property _Dusting 0 0 0 0
#property _Transformation1 0
#pass Forward light=ForwardBase
#pass Outline cull=front detail=200 define=OUTLINE
#pass ShadowCaster define=CASTER
#pass XRay light=Always depth=greater write=off needs=_XRayColor define=XRAY

#vertex
// Each output costs time and memory for every triangle; these sixteen numbers fit into four registers.
out vec3 vNormal, vWorld, vColor, vPaint;
out vec2 vUv;
out float vBorder, vCopy;
uniform vec4 _Sway, _Transformation1;

// A colour that a model stored as one number.
vec3 Unpack(float color) { return mod(floor(vec3(color / 65536.0, color / 256.0, color)), 256.0) / 255.0; }

void main() {
    mat3x4 place = Placement();
    vec3 world = vec4(inPosition, 1.0) * place;
    vec3 normal = normalize(vec4(inNormal, 0.0) * place);
    if (_Sway.x > 0.0) {
        float wave = sin(_Time.x * 1.7 + world.x * 0.9 + world.z * 0.7) + 0.5 * sin(_Time.x * 2.9 + world.x * 1.7);
        world.xz += vec2(0.7, 0.3) * wave * _Sway.x * inPosition.y * inPosition.y;
    }
#ifdef OUTLINE
    float distance = _PictureSize.w > 0.5 ? 1.0 : length(_ViewPosition.xyz - world);
    float pixel = _PictureSize.z * distance;
    world += normal * (_Quality.x < 0.0 ? -_Quality.x : clamp(_Quality.x, pixel * 1.1, pixel * 3.5)) * (1.0 - inUv2.y);
#endif
    vNormal = normal;
    vWorld = world;
    vec3 tint = InstanceValue(3).rgb;
    vColor = inColor.rgb * tint;
    vPaint = mix(inColor.rgb, inPaint.rgb, inPaint.a) * tint;
    if (_Transformation1.x > 0.0) {
        vColor = mix(vColor, Unpack(inUv2.z) * tint, _Transformation1.x);
        vPaint = mix(vPaint, Unpack(inUv2.w) * tint, _Transformation1.x);
    }
    vBorder = inUv2.x;
    vUv = inUv;
    // The opacity, plus 2 if the model receives shadows, plus 4 if it has bones, as characters do. Fractions of Z are random numbers
    // of particles.
    vec4 options = InstanceValue(4);
    vCopy = options.y * InstanceValue(3).a + 2.0 * floor(options.z) + (options.x < 0.0 ? 0.0 : 4.0);
#ifdef CASTER
    gl_Position = _ShadowProjection * vec4(world, 1.0);
#else
    gl_Position = _ViewProjection * vec4(world, 1.0);
#endif
#ifdef OUTLINE
    // An outline that is nowhere as wide as half a pixel is left out.
    if (inUv2.y > (_Quality.x < 0.0 ? 0.99 : 0.85))
        gl_Position = vec4(0.0, 0.0, 2.0, 1.0);
#endif
#ifdef XRAY
    // Only a body at least 1.2 world units behind an obstacle shows through, so that the far side of the body itself does not.
    vec4 nearer = _ViewProjection * vec4(world + 1.2 * normalize(_ViewPosition.xyz - world), 1.0);
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
#endif
}

#fragment
in vec3 vNormal, vWorld, vColor, vPaint;
in vec2 vUv;
in float vBorder, vCopy;
out vec4 outColor;
uniform sampler2D _MainTex, _Noise;
uniform vec4 _Dusting, _MixColor, _MultiplyColor, _AddColor, _RimColor, _Gloss, _Concealment, _Darkening, _EnableGrayScale, _XRayColor, _XRayOwn, _OutlineColor, _FadeGameplayEffects;

// Fades by leaving out pixels in a fixed pattern, so that no sorting is needed.
// A concealed character uses the inverted pattern: with the same one, a faded tree in front would cover all of its pixels.
void Dither(float opacity) {
    const float steps[16] = float[16](0., 8., 2., 10., 12., 4., 14., 6., 3., 11., 1., 9., 15., 7., 13., 5.);
    ivec2 p = ivec2(gl_FragCoord.xy) & 3;
    float level = steps[p.y * 4 + p.x];
    if (opacity <= ((_Concealment.x < 1.0 ? 15.0 - level : level) + 0.5) / 16.0)
        discard;
}

void main() {
    float kind = floor(vCopy * 0.5 + 0.25);
    float opacity = (vCopy - 2.0 * kind) * _Concealment.x;
#ifdef XRAY
    Dither(opacity * _XRayColor.a * (1.0 - _FadeGameplayEffects.x));
    // A silhouette may keep a share of its own colours (_XRayOwn), so that players recognise the character.
    vec3 own = mix(vColor, vPaint, step(0.0, vBorder));
    outColor = vec4(mix(_XRayColor.rgb, own, _XRayOwn.x), 1.0);
    return;
#endif
#ifdef CASTER
    // A faded model still casts its whole shadow: the fading pattern would show on the ground as a grid of dots.
    if (opacity < 0.05)
        discard;
#else
#ifdef OUTLINE
    // Outlines of scenery fade earlier, or a faded tree would leave a trail of dark specks.
    if (kind < 1.5)
        opacity = 2.0 * opacity - 1.0;
#endif
    if (opacity < 1.0)
        Dither(opacity);
    float edge = max(fwidth(vBorder), 1e-5);
    vec3 base = mix(vColor, vPaint, smoothstep(-0.6, 0.6, vBorder / edge));
    base *= _MultiplyColor.rgb * _Darkening.x * texture(_MainTex, vUv).rgb;
    base = mix(base, vec3(dot(base, vec3(0.299, 0.587, 0.114))), _EnableGrayScale.x);
#ifdef OUTLINE
    vec3 line = mix(base * vec3(0.26, 0.24, 0.32), _MixColor.rgb * 0.4, _MixColor.a);
    outColor = vec4(mix(line, _OutlineColor.rgb, _OutlineColor.a), 1.0);
#else
    vec3 normal = normalize(vNormal);
    if (_Dusting.a > 0.0) {
        // Snow lies in patches, only on surfaces that face up.
        float snow = normal.y + 0.5 * (texture(_Noise, vWorld.xz * 0.08).g - 0.42);
        base = mix(base, _Dusting.rgb, _Dusting.a * smoothstep(0.76, 0.79, snow));
    }
    vec3 view = normalize(_ViewPosition.xyz - vWorld);
    float facing = dot(normal, _ToLight.xyz);
    float light = mod(kind, 2.0) > 0.5 ? LightAt(vWorld, normal) : 1.0;
    float lit = smoothstep(0.0, 0.14, facing) * smoothstep(0.1, 0.9, light);
    float rim = smoothstep(0.62, 0.84, 1.0 - max(dot(normal, view), 0.0)) * (0.45 + 0.55 * lit);
    float gloss = smoothstep(0.970, 0.982, dot(normal, normalize(_ToLight.xyz + view))) * light;
    // A little of the ground's green and the sky's blue keeps the shaded side alive.
    vec3 dark = _ShadowColor.rgb;
    if (kind > 1.5) {
        // On white fur the usual violet would look like dirt, or like a beard.
        float paleness = smoothstep(0.5, 0.85, min(base.r, min(base.g, base.b)));
        dark = mix(dark, vec3(0.92, 0.84, 0.84), paleness);
    }
    vec3 shade = base * dark * mix(vec3(0.95, 1.0, 0.92), vec3(1.04, 1.04, 1.1), normal.y * 0.5 + 0.5);
    vec3 color = mix(shade, base * 1.05 * _LightColor.rgb, lit);
    color += rim * _RimColor.a * _RimColor.rgb * (base * 0.8 + 0.2) + gloss * _Gloss.x;
    color = mix(color, _MixColor.rgb, _MixColor.a) + _AddColor.rgb;
    // Characters keep most of their own colours in the red zone, so that players recognise them there.
    outColor = vec4(Warm(Scorch(color, vWorld, kind > 1.5 ? 0.25 : 0.82)), 1.0);
#endif
#endif
}
