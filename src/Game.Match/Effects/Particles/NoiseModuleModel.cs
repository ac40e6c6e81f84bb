/*
 * Carries the noise settings from one particle system to another as a part of ParticleSystemModel.
 * Strength and remap are each held as a single curve and as one curve for each axis, all with
 * their own multipliers. None of the settings is an array, so there is no PopulateLists here.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's noise module.</summary>
[Snapshot(typeof(NoiseModule))]
public readonly partial struct NoiseModuleModel
{
    private readonly bool _damping;
    private readonly bool _enabled;
    private readonly float _frequency;
    private readonly int _octaveCount;
    private readonly float _octaveMultiplier;
    private readonly float _octaveScale;
    private readonly MinMaxCurve _positionAmount;
    private readonly NoiseQuality _quality;
    private readonly MinMaxCurve _remap;
    /// <summary>
    /// Stored apart from the remap curves, which are held even if remapping is off.
    /// </summary>
    private readonly bool _remapEnabled;
    private readonly float _remapMultiplier;
    private readonly MinMaxCurve _remapX;
    private readonly float _remapXMultiplier;
    private readonly MinMaxCurve _remapY;
    private readonly float _remapYMultiplier;
    private readonly MinMaxCurve _remapZ;
    private readonly float _remapZMultiplier;
    private readonly MinMaxCurve _rotationAmount;
    private readonly MinMaxCurve _scrollSpeed;
    private readonly float _scrollSpeedMultiplier;
    /// <summary>
    /// Has to travel with the curves, since the single and the axis versions are both stored
    /// whatever its value.
    /// </summary>
    private readonly bool _separateAxes;
    private readonly MinMaxCurve _sizeAmount;
    private readonly MinMaxCurve _strength;
    private readonly float _strengthMultiplier;
    private readonly MinMaxCurve _strengthX;
    private readonly float _strengthXMultiplier;
    private readonly MinMaxCurve _strengthY;
    private readonly float _strengthYMultiplier;
    private readonly MinMaxCurve _strengthZ;
    private readonly float _strengthZMultiplier;
}
