using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Rulesets;

/// <summary>Credits a killer with a victim: notifies the killer's components, also whether the victim stood in the red zone, and updates who has the most kills.</summary>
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

        if (killer.GetComponent<PlayerController>() is { Profile: { } profile } && killer.GetComponent<PlayerStatsController>() is { } stats)
            GameCore.MatchReferee!.PlayersCollection.CalcPlayerWithMostKills(profile.PlayerId, stats.Kills);
    }
}
