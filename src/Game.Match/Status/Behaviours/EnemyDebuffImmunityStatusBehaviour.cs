using Game.Match.Simulation;

namespace Game.Match.Status;

/// <summary>Keeps out what enemies apply, and lets through what comes from the carrier's own team.</summary>
public sealed partial class EnemyDebuffImmunityStatusBehaviour : TimedStatusBehaviour
{
    [Dependency] private partial GameCore Core { get; }

    public override bool ShouldPreventApply(uint source, uint target) =>
        !Core.RefereeHolder.IsSameTeam(source, target, strongOnly: false);
}
