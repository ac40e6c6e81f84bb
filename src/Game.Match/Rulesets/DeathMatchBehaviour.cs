/*
 * Runs a team match that ends by the clock or by a score victory. MatchStarted looks up the
 * victory and MVP rules and subscribes Finish to the victory event, while UpdateLoop compares the
 * time on each tick and calls the same Finish. Finish clears _victoryRules so that it does its
 * work once, then splits the players into winners and losers, tells them their results and hands
 * over to the referee. Deaths only send notices, as RequestRespawn brings the player back.
 */
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Teams;
using Game.Platform.Collections;

namespace Game.Match.Rulesets;

/// <summary>Two teams fight for points until the time is up. Killed players respawn.</summary>
public sealed partial class DeathMatchBehaviour : GameMatchBehaviour
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial NetworkServer ObserverServer { get; }

    /// <summary>
    /// Also serves as the mark that the match can still be finished: MatchStarted sets it, Finish
    /// clears it, and while it is null Finish does nothing.
    /// </summary>
    private ScoreVictoryRules? _victoryRules;
    private MvpRules? _mvpRules;

    /// <summary>
    /// Null while the core is not enabled or when the current ruleset is of another type; the
    /// duration is then 0 ticks.
    /// </summary>
    public static RulesetDataTDM? RulesetDataTdm => GameCore.Enabled ? Core.CurrentRuleset as RulesetDataTDM : null;

    public static int MatchDurationTicks
    {
        get
        {
            var ruleset = RulesetDataTdm;
            return ruleset.Exists() ? GameCore.ToTicksFromSeconds(ruleset.MatchDuration) : 0;
        }
    }

    public static int MatchRemainingTicks
    {
        get
        {
            var referee = GameCore.MatchReferee;
            // Without a referee no time has passed yet, so the full duration remains.
            return referee.Exists() ? MatchDurationTicks - referee.TicksSinceMatchStarted : MatchDurationTicks;
        }
    }

    private TeamManager Teams => Referee.TeamManager;

    public override void MatchStarted()
    {
        _victoryRules = Referee.RulesCollection!.GetRulesComponent<ScoreVictoryRules>();
        _mvpRules = Referee.RulesCollection.GetRulesComponent<MvpRules>();
        if (_victoryRules.Exists())
            _victoryRules.OnVictory += Finish;

        foreach (var player in Players.AllInGamePlayers)
            GiveBetterWeapon(player);
    }

    public override void PlayerJoined(SceneObject player) => GiveBetterWeapon(player);

    public override void UpdateLoop() => ValidateFinishMatch();

    public override void Died(SceneObject player, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        KillNotice.Tell(attacker, player);
        Referee.Notices.NotifyPlayersSomeoneDies(player, attacker, origin);
        Referee.Notices.NotifyPlayerAttackerInfo(player, attacker, origin);
        Referee.ShowLastPlayers();
    }

    public override void RequestRespawn(PlayerController player)
    {
        if (player.GetComponent<GameInventoryController>() is { } inventory)
            inventory.ResetWeapon();

        player.GetComponent<HealthController>()!.Revive(null);
        // The player is revived first and then moved. The first team id yields true and any other
        // false, which selects the side to spawn on.
        if (Referee.SpawnerServer!.Sides is var sides && sides.Exists() && player.GetComponent<MovementController>() is { } movement)
            movement.SyncWarp(sides.GetRandomSpawnPoint(Teams.GetTeamId(player.NetId) == Teams.TeamIds.FirstOrDefault()));

        if (player.Connection is { } connection)
            ObserverServer.ShowSurroundings(connection);
    }

    /// <summary>Ends the match when the time is up. Deaths do not end it.</summary>
    public override void ValidateFinishMatch()
    {
        // With a duration of 9000 ticks, 8999 elapsed ticks leave 1 and play goes on; 9000 leave 0
        // and the match ends.
        if (MatchRemainingTicks < 1)
            Finish();
    }

    private void Finish()
    {
        var rules = _victoryRules;
        // Both the clock, on each tick after the time is up, and the victory event can lead here,
        // so a later call has to leave without effect.
        if (Referee.State != MatchState.Running || !rules.Exists())
            return;

        // The deaths of the guards below ask again whether the match is over.
        _victoryRules = null;
        rules.OnVictory -= Finish;
        rules.GetTeamGroups(out var winningTeams, out _);
        rules.GetPlayerGroups(out var winners, out var losers);
        // More than one winning team is a draw: the players in winners then get Draw instead of
        // Winner, and the MVP is still chosen from among them.
        var isDraw = winningTeams.Count > 1;
        var mvp = _mvpRules.Exists() ? _mvpRules.GetMvp(winners) : null;
        End(winners, isDraw ? PlayerGameResultType.Draw : PlayerGameResultType.Winner, mvp);
        End(losers, PlayerGameResultType.Loser, mvp);
        foreach (var guard in Referee.GetGuardsWithoutTeam())
            guard.GetComponent<HealthController>()!.TakeDamage(DeadlyDamage, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: false, isCritical: false);

        // An MVP id of 0 stands for no MVP.
        Referee.FinishMatch(winners, losers, mvp.Exists() ? mvp.NetId : 0, isDraw);
    }

    /// <summary>Gives a player who has only common weapons a slightly better one.</summary>
    private static void GiveBetterWeapon(SceneObject player)
    {
        if (player.GetComponent<GameInventoryController>() is not { } inventory)
            return;

        var weapons = inventory.WeaponSkills;
        // A weapon entry without a skill counts as common here. One weapon above Common is enough
        // to leave the player as is: Common and Uncommon change nothing, while with two Common
        // weapons a random one is added as Uncommon.
        if (weapons.All(static weapon => weapon.Skill is not { Rarity: > SkillRarity.Common }))
            inventory.AddWeaponFromWeaponAndRarity(weapons.Random(GameCore.GameRandom), SkillRarity.Uncommon);
    }

    private void End(List<PlayerController> players, PlayerGameResultType result, PlayerController? mvp)
    {
        foreach (var player in players)
        {
            // Without MVP rules the value reported to each player is 0.
            var value = _mvpRules.Exists() ? _mvpRules.GetPlayerMvpValue(player).Total : 0;
            SetResult(player.SceneObject, result);
            Referee.Notices.NotifyPlayerMatchEnded(player.SceneObject, attacker: null, result, player == mvp, value);
        }
    }
}
