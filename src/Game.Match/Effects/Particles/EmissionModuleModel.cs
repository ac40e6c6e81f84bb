/*
 * Carries the emission rates and bursts from one particle system to another as a part of
 * ParticleSystemModel.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's emission module.</summary>
[Snapshot(typeof(EmissionModule))]
public readonly partial struct EmissionModuleModel
{
    private readonly int _burstCount;
    private readonly bool _enabled;
    private readonly MinMaxCurve _rateOverDistance;
    private readonly float _rateOverDistanceMultiplier;
    private readonly MinMaxCurve _rateOverTime;
    private readonly float _rateOverTimeMultiplier;
    private readonly Burst[] _bursts;

    /// <summary>
    /// Clears the bursts of the target first, so none of its earlier bursts remain.
    /// </summary>
    partial void PopulateLists(EmissionModule target) => ModelLists.Replace(target.Bursts, _bursts);
}
