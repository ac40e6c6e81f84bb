/*
 * Ends a match by elimination. Died removes the player, puts a spectator in their place, sends the
 * notices and then calls ValidateFinishMatch, which weighs the living teams against the guards
 * without a team. With no team left the guards win, or nobody if there are none; a single team
 * wins only once no such guard remains. Each outcome goes through Finish, which turns the
 * spectators to a winner, if there is one, before the referee finishes the match.
 */
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;

namespace Game.Match.Rulesets;

/// <summary>The last team standing wins.</summary>
public sealed partial class DefaultMatchBehaviour : GameMatchBehaviour
{
    private const int MillisecondsUntilRemoval = 4000;

    public override void RequestRespawn(PlayerController player) => Log.Error("This game mode does not allow respawn!");

    public override void Died(SceneObject player, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        ForgetInputs(player);
        if (!Referee.RemovePlayer(player))
            Log.Error($"Could not remove dead player. PlayerObj: {player.Name}");

        // Guarded, because the match has to end once it is decided, even if this fails.
        Guard.Run(() => Referee.ReplacePlayerBySpectator(player, attacker));
        Guard.Run(() => KillNotice.Tell(attacker, player));
        Players.OnPlayerDied(player);
        Guard.Run(() => Announce(player, attacker, origin));
        // Checked only after the player has been removed and Players.OnPlayerDied has run, so that
        // the decision rests on the state after this death.
        ValidateFinishMatch();
        Referee.ShowLastPlayers();
        // The dead object stays for 4000 ms, or 4 seconds, before it is removed.
        ServerSpawnController.UnSpawn(player, MillisecondsUntilRemoval);
    }

    public override void ValidateFinishMatch()
    {
        if (Referee.State != MatchState.Running)
            return;

        // One team and two guards play on; no team and two guards is a win for the guards; one
        // team and no guard is a win for the players.
        var teams = Referee.TeamManager.AliveTeamsCount;
        var guards = Referee.GetGuardsWithoutTeam();
        if (teams == 0)
            LetGuardsWin(guards);
        else if (teams == 1 && guards.Count == 0)
            LetPlayersWin([.. Players.AllInGamePlayers]);
    }

    private void Announce(SceneObject player, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        Referee.Notices.NotifyPlayersSomeoneDies(player, attacker, origin);
        // A dead player cannot return in this mode, so the loss is reported at once and not at the
        // end of the match.
        Referee.Notices.NotifyPlayerMatchEnded(player, attacker, PlayerGameResultType.Loser);
        Referee.Notices.NotifyPlayerAttackerInfo(player, attacker, origin);
    }

    /// <summary>
    /// Missing stats count as 0 kills. For winners with 3, 5 and 5 kills, the third becomes MVP.
    /// </summary>
    private static int KillsOf(SceneObject player) => player.GetComponent<PlayerStatsController>() is { } stats ? stats.Kills : 0;

    /// <summary>Ends the match with the guards as winners; without guards, nobody has won.</summary>
    private void LetGuardsWin(List<SceneObject> guards)
    {
        if (guards.Count == 0)
        {
            Finish([], null);
            return;
        }

        // Only the first guard gets a result, and with it invincibility; it stays alive as the one
        // that spectators are shown.
        SetResult(guards[0], PlayerGameResultType.Winner);
        foreach (var guard in guards)
            Referee.Notices.NotifyGuardMatchEnded(guard, PlayerGameResultType.Winner);

        // Finishes before the other guards are killed, because their deaths ask again whether the
        // match is over.
        Finish([guards[0].GetComponent<PlayerController>()!], guards[0], mvpNetId: 0);
        foreach (var guard in guards.Skip(1))
            guard.GetComponent<HealthController>()!.TakeDamage(DeadlyDamage, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: false, isCritical: false);
    }

    private void LetPlayersWin(SceneObject[] winners)
    {
        if (winners.Length == 0)
        {
            Log.Error("ERROR: Winning team has no players!");
            Finish([], null);
            return;
        }

        // Reversed, so that the last of several players with equal kills counts.
        var mvp = winners.Reverse().MaxBy(KillsOf)!;
        // All winners are invincible and have their result before the first notice goes out.
        foreach (var winner in winners)
            SetResult(winner, PlayerGameResultType.Winner);

        foreach (var winner in winners)
            Referee.Notices.NotifyPlayerMatchEnded(winner, attacker: null, PlayerGameResultType.Winner, winner == mvp);

        Finish([.. winners.Select(static winner => winner.GetComponent<PlayerController>()!)], mvp, mvp.GetComponent<PlayerController>()!.NetId);
    }

    private void Finish(IReadOnlyList<PlayerController> winners, SceneObject? shown, uint mvpNetId = 0)
    {
        foreach (var spectator in Players.SpectatorsPool.Players)
        {
            // Without a winner to show, spectators keep their current target.
            if (shown.Exists() && spectator.GetComponent<PlayerSpectatorController>() is { } controller)
                controller.SetTarget(shown);
        }

        // The list of losers is empty because Announce told them at their death.
        Referee.FinishMatch(winners, [], mvpNetId);
    }
}
