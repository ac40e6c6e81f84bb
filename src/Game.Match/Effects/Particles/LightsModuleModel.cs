/*
 * Carries the lights settings from one particle system to another as a part of
 * ParticleSystemModel, with a multiplier beside each of the two curves.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's lights module.</summary>
[Snapshot(typeof(LightsModule))]
public readonly partial struct LightsModuleModel
{
    private readonly bool _alphaAffectsIntensity;
    private readonly bool _enabled;
    private readonly MinMaxCurve _intensity;
    private readonly float _intensityMultiplier;
    /// <summary>
    /// Can be null, so code that reads it has to allow for a module without a light.
    /// </summary>
    private readonly PointLight? _light;
    private readonly int _maxLights;
    private readonly MinMaxCurve _range;
    private readonly float _rangeMultiplier;
    private readonly float _ratio;
    private readonly bool _sizeAffectsRange;
    private readonly bool _useParticleColor;
    private readonly bool _useRandomDistribution;
}
