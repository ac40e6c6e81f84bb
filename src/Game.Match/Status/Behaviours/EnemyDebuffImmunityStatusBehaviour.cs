using Game.Match.Simulation;

namespace Game.Match.Status;

/// <summary>Keeps out what enemies apply, and lets through what comes from the carrier's own team.</summary>
public sealed partial class EnemyDebuffImmunityStatusBehaviour : TimedStatusBehaviour
{
    public override bool ShouldPreventApply(uint source, uint target) =>
        !GameCore.Instance!.RefereeHolder.IsSameTeam(source, target, strongOnly: false);
}
