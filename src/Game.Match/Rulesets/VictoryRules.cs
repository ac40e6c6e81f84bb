using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Rulesets;

/// <summary>Decides which teams are ahead in a match, and which has won.</summary>
public abstract partial class VictoryRules : Rules
{
    /// <summary>Raised when a team has won.</summary>
    public event Action? OnVictory;

    protected static MatchReferee? MatchReferee => GameCore.Enabled ? GameCore.MatchReferee : null;

    public override void Initialize()
    {
        var referee = MatchReferee;
        if (!referee.Exists())
            return;

        referee.ServerOnDie -= PlayerDies;
        referee.ServerOnDie += PlayerDies;
    }

    public override void Cleanup()
    {
        var referee = MatchReferee;
        if (referee.Exists())
            referee.ServerOnDie -= PlayerDies;

        OnVictory = null;
    }

    /// <summary>The ids of the teams that are ahead, and of the others.</summary>
    public abstract void GetTeamGroups(out List<byte> winningTeams, out List<byte> losingTeams);

    public abstract void GetPlayerGroups(out List<PlayerController> winners, out List<PlayerController> losers);

    protected abstract void PlayerDies(PlayerController victim, PlayerController? killer);

    protected void InvokeOnVictory() => OnVictory?.Invoke();
}
