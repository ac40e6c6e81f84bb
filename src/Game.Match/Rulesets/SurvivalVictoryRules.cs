/*
 * Sorts players into losers, recorded as they die, and winners, read from the referee's in-game
 * players at each query. The base class's Initialize subscribes PlayerDies to the referee's
 * ServerOnDie event, which fills the list of losers. Team groups are derived from the player
 * groups.
 */
using Game.Match.Players;

namespace Game.Match.Rulesets;

/// <summary>Teams with living players are ahead of the others.</summary>
public sealed partial class SurvivalVictoryRules : VictoryRules
{
    private readonly List<PlayerController> _deadPlayers = [];

    public override void Initialize()
    {
        base.Initialize();
        _deadPlayers.Clear();
    }

    public override void GetPlayerGroups(out List<PlayerController> winners, out List<PlayerController> losers)
    {
        winners = [.. MatchReferee!.PlayersCollection.AllInGamePlayers.Select(static player => player.GetComponent<PlayerController>()!)];
        // Copied, so that later deaths don't alter a list already handed out.
        losers = [.. _deadPlayers];
    }

    public override void GetTeamGroups(out List<byte> winningTeams, out List<byte> losingTeams)
    {
        GetPlayerGroups(out var winners, out var losers);
        winningTeams = TeamsOf(winners);
        losingTeams = TeamsOf(losers);
    }

    protected override void PlayerDies(PlayerController victim, PlayerController? killer) => _deadPlayers.Add(victim);

    /// <summary>
    /// Distinct lists a team once however many of its players are given: ids 3, 3, 5 become 3, 5.
    /// </summary>
    private static List<byte> TeamsOf(List<PlayerController> players) =>
        [.. players.Select(static player => MatchReferee!.TeamManager.GetTeamId(player.Profile!.TeamId)).Distinct()];
}
