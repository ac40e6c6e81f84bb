using Game.Match.Health;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Rulesets;

/// <summary>Notifies a killer's components of the victim, and whether the victim stood in the red zone.</summary>
internal static partial class KillNotice
{
    [Dependency] private static partial GameCore Core { get; }

    public static void Tell(SceneObject? killer, SceneObject victim)
    {
        if (!killer.Exists())
            return;

        var isOutside = !Core.RedZoneHolder.IsPositionSafe(victim.Transform.Position);
        foreach (var observer in killer.Each<IKill>())
            observer.KillPlayer(victim, isOutside);
    }
}
