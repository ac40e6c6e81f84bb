using Game.Match.Health;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Rulesets;

/// <summary>Tells a killer's components whom he killed, and whether the zone had a part in it.</summary>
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
