using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Guards;
using Game.Match.Players;

namespace Game.Match.Rulesets;

/// <summary>Rules that only contain settings.</summary>
public abstract partial class SettingRules : Rules
{
    public override void Initialize()
    {
    }

    public override void Cleanup()
    {
    }
}

/// <summary>Finds the most valuable player of a team.</summary>
public sealed partial class MvpRules : SettingRules
{
    [Field] public float KillOffset { get; set; }
    [Field] public float KillWeight { get; set; } = 1;
    [Field] public float ReviveOffset { get; set; }
    [Field] public float ReviveWeight { get; set; } = 0.5f;
    [Field] public float DeathOffset { get; set; }
    [Field] public float DeathWeight { get; set; } = -0.25f;

    public MvpValue GetPlayerMvpValue(PlayerController player)
    {
        var stats = player.GetComponent<PlayerStatsController>()!;
        return new MvpValue(
            KillOffset + KillWeight * (stats.Kills - stats.KillsGuard),
            ReviveOffset + ReviveWeight * stats.RevivesOthers,
            DeathOffset + DeathWeight * stats.Respawns);
    }

    /// <summary>Returns the player with the highest value; the first one in a tie.</summary>
    public PlayerController? GetMvp(IEnumerable<PlayerController> players) => players.MaxBy(player => GetPlayerMvpValue(player).Total);
}

public readonly record struct MvpValue(float Lethality, float Support, float Survivability)
{
    public float Total => Lethality + Support + Survivability;
}

/// <summary>Suppresses announcements that make no sense in a kind of match.</summary>
public sealed partial class ToastRules : SettingRules
{
    [Field] private List<string> _suppressedLocalizationKeys = [];

    public bool ShouldSuppress(string localizationKey) => _suppressedLocalizationKeys.Contains(localizationKey);
}

/// <summary>Lets players wait for the match in another place than the usual one.</summary>
public sealed partial class MinigameRules : SettingRules
{
    [Field] public SceneObject? MinigameOverrideTemplate { get; set; }
}

/// <summary>Adds teams without players to the match. The lobby then adds no guards of its own.</summary>
public sealed partial class TeamRules : Rules
{
    [Field] private List<BaseTeam> _teams = [];

    public IEnumerable<GuardTeam> GuardTeams => _teams.OfType<GuardTeam>();

    public override void Initialize() => _teams.ForEach(static team => team.Initialize());

    public override void Cleanup() => _teams.ForEach(static team => team.Cleanup());
}
