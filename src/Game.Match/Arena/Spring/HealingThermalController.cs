using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Reporting;

namespace Game.Match.Arena;

/// <summary>A warm spring that heals animals in it, unless it is outside of the safe zone.</summary>
public sealed partial class HealingThermalController : TreatingBiome
{
    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private static partial GameCore Core { get; }

    [Field] private float _healingIntervalInSeconds = 1;
    [Field] private int _healingPerInterval = 50;

    protected override int Interval => ToTicksFromSeconds(_healingIntervalInSeconds);

    /// <summary>Reports how much the spring has healed the player on this client.</summary>
    public override void OnBiomeExit(SceneObject sceneObject)
    {
        base.OnBiomeExit(sceneObject);
        if (sceneObject.GetComponent<HealthController>() is not { IsLocalPlayer: true, ThermalHealthHealed: > 0 } health || Core.Client is not { } client)
            return;

        var profile = sceneObject.GetComponent<PlayerController>()!.Profile!;
        Analytics.Send(new Healed(
            client.MatchId,
            $"char_{profile.CharacterKey}",
            profile.CharacterLevel,
            profile.Score,
            profile.CharScore,
            health.ThermalHealthHealed,
            ChangeHealthOrigin.HealingPool,
            Tick / (float)GameConstants.TicksPerSecond));
        health.ThermalHealthHealed = 0;
    }

    protected override void Treat(HealthController visitor)
    {
        if (visitor.GetComponent<PlayerStatusController>() is { Status: PlayerStatus.OnWater or PlayerStatus.UnderWater }
            && Core.RedZoneHolder.IsPositionSafe(visitor.Transform.Position))
            visitor.HealAmount(_healingPerInterval, ChangeHealthOrigin.HealingPool, force: false);
    }

    [AnalyticsEvent("HealAction")]
    private sealed record Healed(
        string MatchId, string Character, int Level, int TrophiesPlayer, int TrophiesCharacter, int HealthHealed, ChangeHealthOrigin HealOrigin, float MatchTime);
}
