/*
 * Carries the external forces settings from one particle system to another as a part of
 * ParticleSystemModel.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's external forces module.</summary>
[Snapshot(typeof(ExternalForcesModule))]
public readonly partial struct ExternalForcesModuleModel
{
    private readonly bool _enabled;
    private readonly int _influenceCount;
    private readonly InfluenceFilter _influenceFilter;
    private readonly float _multiplier;
    private readonly ParticleForceField?[] _influences;

    /// <summary>
    /// Clears the earlier influences of the target, then adds the stored ones.
    /// </summary>
    partial void PopulateLists(ExternalForcesModule target) => ModelLists.Replace(target.Influences, _influences);
}
