/*
 * Tells clients about knockdowns, deaths and results, and works out the report that each real
 * player's match produces. OnGround stores who knocked a player down, and KillerOf later credits
 * that attacker with the death. NotifyPlayerMatchEnded settles a player once, hands the report to
 * Reports and keeps the message, while NotifyPlayerAttackerInfo keeps the death card. RepeatEnd
 * sends both again from these stores, which are keyed by player id. The death card reads trophies
 * and chest units back from Reports, so the result has to be worked out before the card.
 */
using Engine.Network;
using Game.Account.Modes;
using Game.Match.Analytics;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Protos;

namespace Game.Match.Flow;

/// <summary>Notifies the players of a match of deaths, killers and their own results.</summary>
public sealed class MatchNotices(MatchReferee referee, GameNetworkServer server)
{
    /// <summary>
    /// A tutorial match pays these fixed amounts of gold and trophies in place of the ones worked
    /// out from the profile answer and the standings.
    /// </summary>
    private const int TutorialGold = 15;
    private const int TutorialTrophies = 42;
    private const string TutorialChest = "tutorial";

    /// <summary>
    /// The attacker who knocked down each player. In team matches this attacker counts as the killer, even if another one
    /// finishes the player.
    /// </summary>
    private readonly Dictionary<string, AttackerInfo> _knockedDownBy = [];

    /// <summary>
    /// Filled by NotifyPlayerMatchEnded for bots and people alike; guards that go through
    /// NotifyGuardMatchEnded get no entry.
    /// </summary>
    private readonly Dictionary<string, PlayerMatchData> _playerMatchData = [];
    /// <summary>
    /// Written for each person whose result is worked out, connected or not, so that a later
    /// reconnect can repeat it.
    /// </summary>
    private readonly Dictionary<string, MatchEndedStruct> _missedResults = [];
    /// <summary>
    /// May lack an entry for a player who has a result, such as a survivor. GetMissedEnd then
    /// supplies a default struct.
    /// </summary>
    private readonly Dictionary<string, SomeoneDiesDetailedStruct> _missedDeaths = [];

    /// <summary>Ids of the players who have their result, or get none.</summary>
    private readonly HashSet<string> _settled = [];

    /// <summary>
    /// Holds default values, with null lists, until NotifyPlayersMatchFinished has run.
    /// </summary>
    private MatchFinishedStruct _finished;

    /// <summary>
    /// This class only adds and finds reports. They leave when Update or Finish is called on this
    /// object.
    /// </summary>
    public ExitReports Reports { get; } = new(server);

    /// <summary>How the match went for each player, by id.</summary>
    public IReadOnlyDictionary<string, PlayerMatchData> PlayerMatchData => _playerMatchData;

    private PlayersCollection Players => referee.PlayersCollection;

    /// <summary>
    /// With a team size of 1 no knockdown is recorded, and the attacker at the time of death counts
    /// as the killer.
    /// </summary>
    private bool IsTeamMatch => referee.TeamManager.TeamSize > 1;

    /// <summary>The result and the death that a player missed while disconnected; null for none.</summary>
    public ReconnectAsSpectatorStruct? GetMissedEnd(string playerId) =>
        _missedResults.TryGetValue(playerId, out var result) ? new(result, _missedDeaths.GetValueOrDefault(playerId)) : null;

    /// <summary>
    /// Handles a knockdown. In team matches it records the attacker and tells the team and its
    /// spectators; in all modes it tells the player who fell.
    /// </summary>
    public void OnGround(SceneObject player, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        if (player.GetComponent<PlayerController>() is not { Profile: { } profile } controller)
            return;

        if (IsTeamMatch)
        {
            // Stored with equipment already, because KillerOf returns this record unchanged when
            // the death card asks for details. Bots get no card, so theirs is left out. The
            // attacker's health also stays as it was at the knockdown, and a later knockdown
            // replaces the record.
            _knockedDownBy[profile.PlayerId] = AttackerInfo.Of(attacker, origin, isDetailed: !controller.IsBot);
            // Names only the fallen player; the attacker's fields and the counts keep their
            // defaults.
            var notice = new SomeoneDiesStruct { DeadId = controller.NetId, DeadName = profile.Name, DeadChar = profile.CharacterKey };
            foreach (var mate in referee.TeamManager.GetTeamObjects(controller.NetId, strongOnly: false))
            {
                // Leaves out the fallen player, who gets a different message below.
                if (mate.Exists() && mate != player && ConnectionOf(mate) is { } connection)
                    referee.TargetOnTeammateGround(connection, notice);
            }

            foreach (var spectator in Players.SpectatorsPool.Players)
            {
                // Spectators are matched by team id, so those who watch for another team are not
                // told.
                if (spectator.GetComponent<PlayerSpectatorController>() is { Connection: { IsReady: true } connection } watcher && watcher.TeamId == profile.TeamId)
                    referee.TargetOnTeammateGround(connection, notice);
            }
        }

        if (ConnectionOf(player) is { } own)
            referee.TargetOnLocalPlayerGround(own);
    }

    /// <summary>
    /// Ends a knockdown without a death. The record has to go, or a later death would be credited
    /// to the attacker from before the revival.
    /// </summary>
    public void OnRevive(SceneObject player)
    {
        if (player.GetComponent<PlayerController>() is { Profile: { } profile })
            _knockedDownBy.Remove(profile.PlayerId);

        if (ConnectionOf(player) is { } own)
            referee.TargetOnLocalPlayerRevive(own);
    }

    /// <summary>Announces to all players when this player gets or loses a unique weapon.</summary>
    public void FollowInventory(SceneObject player)
    {
        if (player.GetComponent<GameInventoryController>() is not { } inventory)
            return;

        // Each call subscribes once more, so it needs one matching LeaveInventory. Two calls in a
        // row would announce each unique skill twice.
        inventory.OnAddSkill += OnAddSkill;
        inventory.OnDropSkill += OnDropSkill;
    }

    /// <summary>
    /// Undoes FollowInventory. It has to run while the player still has the inventory component,
    /// since it returns without unsubscribing otherwise.
    /// </summary>
    public void LeaveInventory(SceneObject player)
    {
        if (player.GetComponent<GameInventoryController>() is not { } inventory)
            return;

        inventory.OnAddSkill -= OnAddSkill;
        inventory.OnDropSkill -= OnDropSkill;
    }

    /// <summary>Notifies all players of a death. The killer receives more about the victim.</summary>
    public void NotifyPlayersSomeoneDies(SceneObject dead, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        // The dead object must be a player with a profile; the next lines throw otherwise.
        var victim = dead.GetComponent<PlayerController>()!;
        var profile = victim.Profile!;
        // The general notice has no fields for equipment, so there is no need to gather it.
        var killer = KillerOf(profile, attacker, origin, isDetailed: false);
        // The two zeros are trophies and stars, which differ for each receiver and are filled in
        // below. The player counts are read now, so they include the victim unless the caller has
        // already taken the victim out of the pools.
        var notice = new SomeoneDiesStruct(
            killer.NetId, killer.Name, killer.CharacterKey, killer.Weapon, killer.WeaponRarity, victim.NetId, profile.Name, profile.CharacterKey,
            0, CountOf(Players.AllInGamePlayers), CountOf(Players.GuardsInGame), 0, killer.AbilitySystemId);

        // Goes through a copy, so that the loop stays valid if observers come or go while messages
        // are sent.
        foreach (var connection in referee.Identity.Observers.ToArray())
        {
            if (!connection.IsReady)
                continue;

            var receiver = Players.RealPlayersPool.GetPlayerObject(connection);
            // An observer without a player object has nothing to win or lose, and gets the notice
            // with zero trophies and stars.
            if (!receiver.Exists())
            {
                referee.TargetOnSomeoneDies(connection, notice);
                continue;
            }

            var own = receiver.GetComponent<PlayerController>()!;
            // The worth is worked out for each receiver, because it depends on that player's own
            // profile and on the server's answer for it.
            var (trophies, stars) = referee.Standings.GetPresentWorth(own.Profile!, server.GetPlayerProfileAnswer(own.Profile!.PlayerId));
            // In team matches the killer may be the one who knocked the victim down. That player
            // gets the detailed card, and the one who finished the victim gets the ordinary
            // notice.
            if (own.NetId == killer.NetId)
                referee.TargetOnSomeoneDiesDetailed(connection, DescribeVictim(own, victim, killer, ToShort(trophies), ToByte(stars)));
            else
                referee.TargetOnSomeoneDies(connection, notice with { TrophiesDelta = ToShort(trophies), StarsUnits = ToByte(stars) });
        }
    }

    /// <summary>Sends a player who died the details of the killer.</summary>
    public void NotifyPlayerAttackerInfo(SceneObject dead, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        var victim = dead.GetComponent<PlayerController>()!;
        // Bots have no screen to show a card on, so nothing is gathered or stored for them.
        if (victim is not { IsBot: false, Profile: { } profile })
            return;

        var killer = KillerOf(profile, attacker, origin, isDetailed: true);
        // Finds the report only while it waits to be sent: after NotifyPlayerMatchEnded has added
        // it, and before Reports moves it to the ones under way. Outside that time the card shows
        // 0 trophies and 0 chest units.
        var result = Reports.Find(profile.PlayerId);
        var card = new SomeoneDiesDetailedStruct(
            victim.NetId, killer.NetId, killer.Name, killer.CharacterKey, killer.SkinId, killer.Weapon, killer.WeaponRarity,
            ToShort(killer.CharacterLevel), ToShort(killer.Score), ToShort(killer.CharScore), killer.Items, killer.Weapons, killer.IsBot, ToShort(killer.Health),
            PlayerDied: true, ToShort(result?.ScoreDelta ?? 0), CountOf(Players.AllInGamePlayers), CountOf(Players.GuardsInGame),
            ToByte(result?.ChestUnits ?? 0), KillsOf(dead), (uint)profile.PrestigeTitle, (uint)killer.PrestigeTitle, killer.LoadoutSize, killer.AbilitySystemId);
        // Stored before the connection is looked up, so that a player who is away can still get
        // the card on return.
        _missedDeaths[profile.PlayerId] = card;
        if (Players.GetConnectReady(profile.PlayerId) is { } connection)
            referee.TargetOnSomeoneDiesDetailed(connection, card);
    }

    /// <summary>Whether the match is over for the player.</summary>
    public bool IsSettled(string playerId) => _settled.Contains(playerId);

    /// <summary>Excludes a player from the match's rewards and losses.</summary>
    public void Excuse(string playerId) => _settled.Add(playerId);

    /// <summary>Works out a player's result, sends it to the player and reports it. Only the first result counts.</summary>
    /// <param name="mvpValue">The player's performance, in game modes where players respawn.</param>
    /// <param name="hasGivenUp">Whether the player has left the running match.</param>
    public void NotifyPlayerMatchEnded(SceneObject player, SceneObject? attacker, PlayerGameResultType result, bool isMvp = false, float mvpValue = 0, bool hasGivenUp = false)
    {
        var controller = player.GetComponent<PlayerController>()!;
        var profile = controller.Profile!;
        var stats = player.GetComponent<PlayerStatsController>()!;
        // Passes the MVP flag on, since the standings take it into account together with the
        // result.
        var placement = referee.Standings.GetCurrentPlacement(profile.PlayerId, result, isMvp);
        // Add returns false for an id that is already present, which covers both a second result
        // and a player excused earlier. Bots skip this test, so each call for a bot is recorded
        // anew.
        if (!controller.IsBot && !_settled.Add(profile.PlayerId))
            return;

        ServerAnalytics.ServerMatchFinish(controller, placement);
        if (controller.IsBot)
        {
            // A bot has no account to report to and no client to notify. Its changes go to the
            // match behaviour and to the match data only.
            var trophies = referee.Standings.GetTrophiesBotDelta(profile, result);
            referee.MatchBehaviour.AddBotValue((referee.Standings.GetMMRDelta(profile), trophies), profile);
            _playerMatchData[profile.PlayerId] = DataOf(profile, stats, placement, trophies, gold: 0);
            return;
        }

        // The bonus units come out separately because the report has no place for them, while the
        // message to the player does.
        var report = CreateReport(profile, stats, attacker, result, placement, isMvp, mvpValue, out var bonusUnits);
        // Giving up costs the rewards only in the worse half of the placements. Someone who leaves
        // while in the better half keeps gold and chest units, and a tutorial never counts as
        // forfeited.
        var isForfeited = hasGivenUp && referee.MatchType != MatchType.TutorialMatch && !referee.Standings.IsInBetterHalf(placement);
        // The bonus units are cleared along with the report, or the player would be shown units
        // that the report no longer grants.
        if (isForfeited)
            (report.GoldReceived, report.ChestUnits, report.ReceiveChest, bonusUnits) = (0, 0, false, 0);

        // Takes away gains but keeps losses: 12 becomes 0, and -7 stays -7. This also reaches
        // players who disconnected in a mode that denies trophies for it, even if they did not
        // give up.
        if (isForfeited || report.DisconnectDeltaTick >= 0)
            report.ScoreDelta = Math.Min(report.ScoreDelta, 0);

        // Comes after the cuts above, so that the match data shows the same trophies and gold as
        // the report.
        _playerMatchData[profile.PlayerId] = DataOf(profile, stats, placement, report.ScoreDelta, report.GoldReceived);
        var ended = DescribeEnd(report, stats, server.GetPlayerProfileAnswer(profile.PlayerId), bonusUnits);

        // Clients compare the units to see whether there is a chest. A player who had enough of them before the match would seem to win one.
        if (isForfeited)
            ended = ended with { ChestUnitsGainNeeded = Math.Max(ended.ChestUnitsGainNeeded, (byte)1) };

        Reports.Add(report);
        // Kept even if the message below is sent, because the player may disconnect and come back
        // later.
        _missedResults[profile.PlayerId] = ended;
        if (Players.GetConnectReady(profile.PlayerId) is { } connection)
            referee.TargetOnMatchEnded(connection, ended);
    }

    /// <summary>Sends the result again to a player who was disconnected at the end of the match.</summary>
    public void RepeatEnd(string playerId, NetworkConnection connection)
    {
        // A player without a stored result, such as one who was excused, gets only the lists of
        // winners and losers.
        if (GetMissedEnd(playerId) is { } missed)
        {
            referee.TargetOnMatchEnded(connection, missed.MatchEnded);
            // Only a spectator gets the death card. It holds default values if no death was
            // recorded for the player.
            if (Players.IsSpectator(playerId))
                referee.TargetOnSomeoneDiesDetailed(connection, missed.PlayerDiedDetail);
        }

        // Sent whether or not a result was found. The lists are null if the match has not finished
        // yet.
        referee.TargetOnMatchFinished(connection, _finished);
    }

    /// <summary>Notifies the players of an onboarding match that they have won. There are no rewards.</summary>
    public void NotifyOnboardingEnded()
    {
        foreach (var player in Players.RealPlayersPool.Players)
        {
            // Players who are not ready, or who have no statistics, are passed over, and nothing
            // is stored to repeat for them.
            if (ConnectionOf(player) is { } connection && player.GetComponent<PlayerStatsController>() is { } stats)
            {
                // Everyone gets the same first place and single kill; only the survival time is
                // their own. Fields not set here stay at zero, and nothing goes to Reports.
                referee.TargetOnMatchEnded(connection, new MatchEndedStruct
                {
                    RankPosition = 1,
                    Kills = 1,
                    AnimalKills = 1,
                    TeamSize = 1,
                    TimeSurvivedInSeconds = stats.TimeSurvivedInSeconds,
                    Chest = "",
                    KillsData = [],
                    ChestSecondsToOpenOverride = -1,
                });
            }
        }
    }

    /// <summary>Records the result of a guard, who gets no rewards.</summary>
    public void NotifyGuardMatchEnded(SceneObject guard, PlayerGameResultType result)
    {
        var controller = guard.GetComponent<PlayerController>()!;
        // Shares the set of settled ids with the players, so a guard's end reaches the analytics
        // once even if this is called again.
        if (_settled.Add(controller.Profile!.PlayerId))
            ServerAnalytics.ServerMatchFinish(controller, referee.Standings.GetCurrentPlacement(controller.Profile.PlayerId, result, isMvp: false));
    }

    /// <summary>Sends the winners and losers to all players.</summary>
    public void NotifyPlayersMatchFinished(IReadOnlyList<PlayerController> winners, IReadOnlyList<PlayerController> losers, uint mvpNetId, bool isDraw)
    {
        // Describes the players now, so that someone who reconnects later sees kills and weapons
        // as they were at the end.
        var data = new MatchFinishedStruct([.. winners.Select(Describe)], [.. losers.Select(Describe)], mvpNetId, isDraw);
        // Stored before anything is sent, since RepeatEnd reads it for players who are not
        // connected now.
        _finished = data;
        foreach (var connection in referee.Identity.Observers.ToArray())
        {
            if (connection.IsReady)
                referee.TargetOnMatchFinished(connection, data);
        }
    }

    /// <summary>Notifies the people of the match that a legendary guard has appeared.</summary>
    public void NotifyPlayersLegendarySpawned()
    {
        foreach (var connection in referee.Identity.Observers.ToArray())
        {
            // Observers who are not real players of the match, such as mere spectators, are not
            // told.
            if (connection.IsReady && Players.IsRealPlayer(connection))
                referee.TargetOnLegendarySpawned(connection);
        }
    }

    private static byte CountOf(IReadOnlyList<SceneObject> players) => ToByte(players.Count);

    /// <summary>
    /// Numbers out of range stop at the limit instead of wrapping around: 300 becomes 255, and -4
    /// becomes 0.
    /// </summary>
    private static byte ToByte(int number) => byte.CreateSaturating(number);

    /// <summary>
    /// Stops at the limits of the type in the same way: 40000 becomes 32767.
    /// </summary>
    private static short ToShort(long number) => short.CreateSaturating(number);

    /// <summary>
    /// A player object without statistics counts as having no kills.
    /// </summary>
    private static byte KillsOf(SceneObject player) => player.GetComponent<PlayerStatsController>() is { } stats ? stats.Kills : (byte)0;

    /// <summary>
    /// Null for bots, and for people whose connection is missing or not ready. Callers take null to
    /// mean that there is nobody to send to.
    /// </summary>
    private static NetworkConnection? ConnectionOf(SceneObject player) =>
        player.GetComponent<PlayerController>() is { IsBot: false, Connection: { IsReady: true } connection } ? connection : null;

    private static PlayerMatchData DataOf(PlayerProfile profile, PlayerStatsController stats, int placement, int trophies, int gold)
    {
        // The level is raised to at least 0 before the cast, because -1 would otherwise turn into
        // a huge unsigned number.
        var data = new PlayerMatchData
        {
            TeamId = profile.TeamId,
            CharId = profile.CharacterKey,
            CharLevel = (uint)Math.Max(0, profile.CharacterLevel),
            TrophyDelta = trophies,
            Kills = stats.Kills,
            Placement = (uint)placement,
            GoldRewarded = (uint)gold,
        };
        // Assigns by key, so if a key occurs twice the last level stands.
        foreach (var item in profile.Items.Items)
            data.Items[item.Key] = (uint)item.Level;

        return data;
    }

    private static MatchFinishedPlayerStruct Describe(PlayerController player)
    {
        var profile = player.Profile!;
        var inventory = player.GetComponent<GameInventoryController>();
        // The order of the slots is the order of the rarities sent. An empty slot still takes its
        // place as 0, so a player with a weapon only in the second slot yields three entries: 0,
        // its rarity, 0.
        InventorySlotType[] weapons = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];
        return new MatchFinishedPlayerStruct(
            profile.PlayerId, player.NetId, KillsOf(player.SceneObject), profile.CharacterLevel, profile.Name, profile.CharacterKey, profile.SkinId,
            [.. profile.Items.Items.Select(static item => new PlayerItemStruct(item.Key, (int)item.Level))],
            [.. weapons.Select(slot => inventory.Exists() ? (byte)(inventory.GetSkillInSlot(slot)?.Rarity ?? 0) : (byte)0)],
            profile.IsSubscriber, profile.ClanName, profile.LoadoutSize, player.IsBot);
    }

    /// <summary>
    /// A recorded knockdown wins over the attacker passed in, and is returned whatever isDetailed
    /// says. Without one, or outside team matches, the present attacker is described.
    /// </summary>
    private AttackerInfo KillerOf(PlayerProfile dead, SceneObject? attacker, ChangeHealthOrigin origin, bool isDetailed) =>
        IsTeamMatch && _knockedDownBy.TryGetValue(dead.PlayerId, out var known) ? known : AttackerInfo.Of(attacker, origin, isDetailed);

    /// <summary>
    /// Builds the killer's card. Name, level and equipment are the victim's, but weapon, rarity and
    /// ability are those that the receiver killed with.
    /// </summary>
    private SomeoneDiesDetailedStruct DescribeVictim(PlayerController own, PlayerController victim, AttackerInfo killer, short trophies, byte stars)
    {
        var profile = victim.Profile!;
        return new SomeoneDiesDetailedStruct(
            own.NetId, victim.NetId, profile.Name, profile.CharacterKey, profile.SkinId, killer.Weapon, killer.WeaponRarity,
            ToShort(profile.CharacterLevel), ToShort(profile.Score), ToShort(profile.CharScore), AttackerInfo.ItemsOf(profile),
            victim.GetComponent<GameInventoryController>() is { } inventory ? inventory.GetWeaponsAnalytics() : "", victim.IsBot, 0,
            PlayerDied: false, trophies, CountOf(Players.AllInGamePlayers), CountOf(Players.GuardsInGame), stars, KillsOf(own.SceneObject),
            (uint)own.Profile!.PrestigeTitle, (uint)profile.PrestigeTitle, profile.LoadoutSize, killer.AbilitySystemId);
    }

    private PlayerExitArgs CreateReport(
        PlayerProfile profile, PlayerStatsController stats, SceneObject? attacker, PlayerGameResultType result, int placement, bool isMvp, float mvpValue, out int bonusUnits)
    {
        // May be null. The report then has no gold from survival, no chest and no energy payment.
        var answer = server.GetPlayerProfileAnswer(profile.PlayerId);
        var chestUnits = referee.Standings.GetChestPoints(profile, answer, result, isMvp, mvpValue, out bonusUnits);
        // Local matches change neither gold nor trophies, whatever the standings say. Chest units
        // are worked out above for all match types.
        var (gold, trophies) = referee.MatchType switch
        {
            MatchType.LocalSolo or MatchType.LocalTeam or MatchType.LocalTryChar => (0, 0),
            MatchType.TutorialMatch => (TutorialGold, TutorialTrophies),
            _ => (GoldOf(answer, stats), referee.Standings.GetTrophiesDelta(profile, result, isMvp)),
        };
        // A chest needs an answer whose threshold is not negative: 5 units with a threshold of 5
        // win one, while a threshold of -1 rules it out. KilledByCharId follows the attacker
        // passed in, not the recorded knockdown, and is empty for an arena death.
        return new PlayerExitArgs
        {
            PlayerID = profile.PlayerId,
            Char = profile.CharacterKey,
            ReceiveChest = answer is { ChestUnitsToWinReward: >= 0 } && chestUnits >= answer.ChestUnitsToWinReward,
            ChestUnits = chestUnits,
            GoldReceived = gold,
            ScoreDelta = trophies,
            Kills = { stats.KillsData.Select(static kill => kill.GetProto()) },
            RankPosition = placement,
            MilesRan = stats.MilesRan,
            MilesSwan = stats.MilesSwan,
            MedkitsUsed = stats.MedkitsUsed,
            SecondsStandStill = stats.SecondsStandStill,
            MmrDelta = referee.Standings.GetMMRDelta(profile),
            KilledByCharId = attacker.Exists() && attacker.GetComponent<PlayerController>() is { Profile: { } killer } ? killer.CharacterKey : "",
            TeamSize = referee.TeamManager.TeamSize,
            HasMostKills = Players.PlayerWithMostKills == profile.PlayerId,
            MatchID = GameNetworkServer.CurrentMatchId,
            IsPayingEnergy = answer?.IsPayingEnergy ?? false,
            CharLevel = profile.CharacterLevel,
            DisconnectDeltaTick = DisconnectTickOf(profile.PlayerId),
            ConsumablesPurchases = { stats.GetComponent<ConsumablesPurchaseController>() is { } shop ? shop.ConsumablesPurchases : [] },
            IsDeathmatch = referee.GameMode.IsDeathmatch(),
        };
    }

    /// <summary>Ticks from the start until the player left; -1 if the player stayed, or if leaving has no effect in this mode.</summary>
    private int DisconnectTickOf(string playerId) =>
        referee.Mode.NoTrophyOnDisconnect && Players.GetTicksSinceDisconnect(playerId) is >= 0 and var tick ? tick - referee.StartTime.StartMatchTick : -1;

    /// <summary>
    /// Gold grows with survival time up to a limit, and the cast drops the fraction. A factor of
    /// 0.5 over 61 seconds gives 30.5, so 30 gold, or 20 if the limit is 20.
    /// </summary>
    private static int GoldOf(GetPlayerProfileAnswer? answer, PlayerStatsController stats) =>
        answer == null ? 0 : (int)MathF.Min(answer.GoldTimeFactor * stats.TimeSurvivedInSeconds, answer.MaxGoldToWin);

    /// <summary>
    /// Turns the report into the message for the player. It has to run after forfeits have been
    /// applied, because it copies trophies, gold and chest units from the report.
    /// </summary>
    private MatchEndedStruct DescribeEnd(PlayerExitArgs report, PlayerStatsController stats, GetPlayerProfileAnswer? answer, int bonusUnits)
    {
        // Names the next chest whether or not this match won it. The text is empty in local
        // matches, and when the answer is missing, has a negative threshold or names no chest.
        var chest = referee.MatchType switch
        {
            MatchType.LocalSolo or MatchType.LocalTeam or MatchType.LocalTryChar => "",
            MatchType.TutorialMatch => TutorialChest,
            _ => answer is { ChestUnitsToWinReward: >= 0 } ? answer.NextChest?.Type ?? "" : "",
        };
        // The third value leaves out guards: 5 kills with 2 guards among them give 3. The opening
        // time is looked up only if the report grants a chest, and is -1 otherwise.
        return new MatchEndedStruct(
            report.RankPosition, stats.Kills, stats.KillsData.Count(static kill => !kill.OtherCharID.Contains("guard", StringComparison.Ordinal)),
            report.ScoreDelta, report.GoldReceived, chest, report.TeamSize, stats.TimeSurvivedInSeconds, report.ScoreDelta, report.MilesRan, report.MilesSwan,
            report.MedkitsUsed, report.SecondsStandStill, [.. stats.KillsData.Select(static kill => kill.ToString())], report.ReceiveChest ? SecondsToOpen(answer) : -1,
            report.ChestUnits, answer?.ChestUnitsToWinReward ?? 0, bonusUnits, report.HasMostKills, report.IsPayingEnergy, report.ConsumablesPurchases.Sum(static purchase => (int)purchase.GemCost), 0);
    }

    /// <summary>Seconds until the next chest can be opened; -1 for the usual time.</summary>
    private static int SecondsToOpen(GetPlayerProfileAnswer? answer) => answer?.NextChest?.Metadata is { SecondsToOpen: > 0 } chest ? (int)chest.SecondsToOpen : -1;

    private void OnAddSkill(SceneObject player, SkillProfile? skill) => Announce(player, skill, isGetting: true);

    private void OnDropSkill(SceneObject player, SkillProfile skill) => Announce(player, skill, isGetting: false);

    /// <summary>
    /// Both inventory events end here. Skills of lower rarity, a null skill and players without a
    /// profile are passed over without a message.
    /// </summary>
    private void Announce(SceneObject player, SkillProfile? skill, bool isGetting)
    {
        if (skill is { Rarity: SkillRarity.Unique } && player.GetComponent<PlayerController>() is { Profile: { } profile } controller)
            referee.RpcUniqueInteraction(new UniqueInteractionsStruct(isGetting, controller.NetId, profile.Name, profile.CharacterKey, skill.Category));
    }
}
