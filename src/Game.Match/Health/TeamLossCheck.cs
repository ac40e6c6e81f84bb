using Game.Match.Flow;
using Game.Match.Network;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Teams;
using Game.Platform.Geometry;

namespace Game.Match.Health;

/// <summary>Lets a knocked-down player die once no teammate is left who could help.</summary>
[Reusable]
internal sealed partial class TeamLossCheck(HealthController health)
{
    [Dependency] private partial GameCore Core { get; }

    private float _secondsBetweenChecks;
    private float _secondsSinceCheck;

    /// <summary>Draws the interval between checks, so that not all players check in the same tick.</summary>
    public void Setup(RandomSource random) => _secondsBetweenChecks = random.Range(0.1f, 0.125f);

    /// <summary>Counts a tick; true when the owner has to die now.</summary>
    public bool BeginTick()
    {
        var isDue = _secondsSinceCheck >= _secondsBetweenChecks;
        if (isDue)
            _secondsSinceCheck = 0;

        _secondsSinceCheck += Runtime.Current.Time.FixedStep;
        if (!isDue || !health.IsServer || !health.IsOnGround || Core.CurrentRuleset.ShouldRespawn)
            return false;

        var referee = GameCore.MatchReferee;
        return referee.Exists() && referee.State == MatchState.Running && IsTeamDead();
    }

    /// <summary>On the server, whether no teammate is left who could help the owner.</summary>
    public bool IsTeamDead()
    {
        if (!health.PlayerController.Exists())
            return health.CurrentHealth < 1;

        if (Core.CurrentRuleset.ShouldRespawn)
            return false;

        if (GameCore.TeamManager is not { TeamSize: > 1 } teams)
            return health.CurrentHealth == 0;

        if (!teams.HasTeam(health.NetId))
            return health.IsDead();

        foreach (var member in teams.GetTeamObjects(health.NetId, strongOnly: true))
        {
            if (member.Exists() && member.GetComponent<HealthController>() is { } other && CanHelp(other))
                return false;
        }

        return true;
    }

    /// <summary>Guards who follow a player belong to the team, but revive nobody.</summary>
    private bool CanHelp(HealthController member) => !member.IsGuard && (!member.IsDead() || (member != health && member.CanUseDefibrillatorVest));
}
