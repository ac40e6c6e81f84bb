/*
 * Holds one trail configuration in read-only fields. Lifetime and width each keep a curve with a
 * separate multiplier, while the two colours are gradients without one.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's trail module.</summary>
[Snapshot(typeof(TrailModule))]
public readonly partial struct TrailModuleModel
{
    private readonly bool _attachRibbonsToTransform;
    private readonly MinMaxGradient _colorOverLifetime;
    private readonly MinMaxGradient _colorOverTrail;
    private readonly bool _dieWithParticles;
    private readonly bool _enabled;
    private readonly bool _generateLightingData;
    private readonly bool _inheritParticleColor;
    private readonly MinMaxCurve _lifetime;
    private readonly float _lifetimeMultiplier;
    private readonly float _minVertexDistance;
    private readonly ParticleTrailMode _mode;
    private readonly float _ratio;
    /// <summary>
    /// Held whatever _mode is, so a count here does not show that ribbons are in use. Code that
    /// reads it has to look at the mode as well.
    /// </summary>
    private readonly int _ribbonCount;
    private readonly float _shadowBias;
    private readonly bool _sizeAffectsLifetime;
    private readonly bool _sizeAffectsWidth;
    private readonly bool _splitSubEmitterRibbons;
    private readonly TrailTextureMode _textureMode;
    private readonly MinMaxCurve _widthOverTrail;
    private readonly float _widthOverTrailMultiplier;
    private readonly bool _worldSpace;
}
