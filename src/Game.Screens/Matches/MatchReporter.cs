/*
 * Turns the course of one player's match into analytics events. Attempt reports the search, Enter
 * stores the id and mode that later events carry, and Follow subscribes to the referee, the
 * inventory and the screen layout. From then on the callbacks report start, deaths, purchases and
 * consumables, while End, Finish and Leave report the result, the victory screen and the exit.
 * Follow has to run before End, because See reads _exit without a null check. Screen and result
 * may arrive in either order, so both are kept in fields and See reports once it has both.
 * Character, trophies and items are read afresh from the caches for each report.
 */
using System.Globalization;
using System.Numerics;
using Game.Account.Characters;
using Game.Account.Modes;
using Game.Match.Analytics;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Metagame.Players;
using Game.Platform.Geometry;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Hud;
using Game.Screens.Results;
using Region = Game.Platform.Device.Region;

namespace Game.Screens.Matches;

/// <summary>Reports a player's match to analytics, from the search to the results.</summary>
internal sealed partial class MatchReporter : IMatchRefereeObserver
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial ConsumablesConfig Consumables { get; }

    private string _matchId = "";
    private GameModeType _mode;
    /// <summary>
    /// Players plus guards, as last told by the referee. Only Leave reads it, so it must be kept
    /// current even when no event is sent.
    /// </summary>
    private int _playersAlive;
    /// <summary>
    /// The moment the player first watched others, or null if that never happened; Leave then
    /// reports 0 seconds.
    /// </summary>
    private double? _watchingSince;
    /// <summary>
    /// Lets Start send its event only once, though two callbacks can lead there.
    /// </summary>
    private bool _hasStarted;
    private bool _hasFinished;
    /// <summary>
    /// The last layout that See accepted. End passes it to See again when the result is known.
    /// </summary>
    private HudLayout _seen;
    /// <summary>
    /// The layout reported last, which stops the same screen from being reported twice in a row. It
    /// starts with the same default as _seen, so End reports nothing if no layout was ever noted.
    /// </summary>
    private HudLayout _toldOf;
    /// <summary>
    /// Null until End. As long as it is null, See only notes the layout.
    /// </summary>
    private SummaryScreenModel? _result;
    /// <summary>
    /// Null until Follow. See, Arrive and OnReceiveInitialData rely on it being set.
    /// </summary>
    private MatchExit? _exit;

    private readonly WinStreak _streak = new();

    /// <summary>Whether the player started from the saga map.</summary>
    public bool IsFromSagaMap { get; init; }

    /// <summary>
    /// Gives -1 when there is no saga map.
    /// </summary>
    private int SagaMapSelectedLevel => Caches.SagaMapCache.Map?.SelectedLevel ?? -1;

    /// <summary>
    /// Unscaled time, so that a changed game speed does not distort the time spent watching.
    /// </summary>
    private static double Now => Runtime.Current.Time.UnscaledNow;

    /// <summary>
    /// Looked up anew at each use, since the controller can be missing or change during the match.
    /// Callers test it before they read from it.
    /// </summary>
    private PlayerController? Player => MainPlayer?.Behaviour;

    /// <summary>Whether this is the very first match, for which other reports follow each step.</summary>
    private bool IsOnboarding => _mode == GameModeType.Onboarding;

    /// <summary>
    /// The var pattern matches null as well and merely names the value; Exists decides. Without a
    /// status object in the scene the result is 0.
    /// </summary>
    private static int AverageFps => Runtime.Current.Scenes.FindFirst<MatchStatusReports>() is var status && status.Exists() ? status.AverageFps : 0;

    /// <summary>
    /// Without a player object this is the zero vector, which a report cannot tell from a player
    /// standing at the origin.
    /// </summary>
    private Vector2 Place => Player is var player && player.Exists() ? player.Transform.Position.ToVector2() : default;

    /// <summary>Reports the beginning of a search.</summary>
    public void Attempt(GameModeType mode)
    {
        // The mode comes from the parameter, because _mode is not set before Enter.
        var fighter = new Fighter(Caches);
        Analytics.Send(new Attempted(
            mode, fighter.Character, fighter.Level, PlayerPreferences.AutoRegion, PlayerPreferences.Region, Region.Id, fighter.Items, fighter.TrophiesCharacter, fighter.TrophiesPlayer, fighter.League));
    }

    /// <summary>Notes the match that the player is joining.</summary>
    public void Enter(string matchId, GameModeType mode)
    {
        (_matchId, _mode) = (matchId, mode);
        Analytics.SetMatchMemory(matchId, $"{mode}");
    }

    /// <summary>
    /// Connects the reporter to a match. Enter should have run by then, since the events sent from
    /// these handlers carry _matchId and _mode.
    /// </summary>
    public void Follow(HolderCollection holders, MatchExit exit)
    {
        // Set before any handler is attached, because the handlers read it without a null check.
        _exit = exit;
        exit.LayoutChanged += See;
        holders.MatchRefereeHolder.AddObserver(this);
        holders.MatchRefereeHolder.AddStartHandler(Arrive);
        holders.MainPlayerHolder.InventoryHolder.OnAddOrUseMedKit += (added, used) => ReportPocket(added, used, ConsumablesConfig.ConsumableKeyMedKit);
        // The key comes from whichever skill is present, the added one first. With neither,
        // ReportPocket sends nothing, so the key is not used.
        holders.MainPlayerHolder.InventoryHolder.OnAddOrUseConsumable += (added, used) => ReportPocket(added, used, (added ?? used) is { } skill ? Consumables.GetConsumableKey(skill.SubCategory) : "");
        holders.MainPlayerHolder.AddStartHandler(FollowPurchases);
    }

    public void OnMatchStartRunning(bool isServer)
    {
        if (!isServer)
            Start();
    }

    /// <summary>Also begins the match of a player who comes late. The match of a player who comes back has begun before.</summary>
    public void OnReceiveInitialData(MatchInitialStruct data)
    {
        // Counted for returning players too, who skip Start below but still need the number in
        // Leave.
        _playersAlive = data.PlayersCount + data.GuardsCount;
        if (!_exit!.IsReturn && GameCore.MatchReferee is { State: MatchState.Running })
            Start();
    }

    /// <summary>
    /// Both death callbacks store the same kind of total rather than subtracting one, so a repeated
    /// or reordered call cannot make the count drift.
    /// </summary>
    public void OnSomeoneDies(SomeoneDiesStruct data) => _playersAlive = data.PlayersCount + data.GuardsCount;

    /// <summary>
    /// Reports a fight from the player's point of view: as a death if the player died, otherwise as
    /// a kill. The opponent's values come from the message, the player's own from the caches and
    /// the controller.
    /// </summary>
    public void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data)
    {
        _playersAlive = data.PlayersCount + data.GuardsCount;
        var (player, fighter, hasKilled) = (Player, new Fighter(Caches), !data.PlayerDied);
        var weapons = player.Exists() && player.GetComponent<GameInventoryController>() is { } inventory ? inventory.GetWeaponsAnalytics() : "";
        // The health left is that of the killer in both cases. After a kill it is read from the
        // player's own controller, or 0 if that is gone; after a death it is the opponent's value
        // from the message.
        var health = hasKilled ? player.Exists() && player.GetComponent<HealthController>() is { } own ? (short)own.CurrentHealth : (short)0 : data.OtherHealth;
        var duel = new Duel(
            _matchId, fighter.Character, fighter.Level, fighter.TrophiesPlayer, fighter.TrophiesCharacter, hasKilled ? fighter.Skin : null, fighter.Items, weapons,
            $"char_{data.OtherChar}", hasKilled ? data.OtherSkinId : null, data.OtherLevel, data.OtherTrophiesPlayer, data.OtherTrophiesCharacter,
            hasKilled ? data.OtherWeapons : NullIfEmpty(data.OtherWeapons), NullIfEmpty(data.OtherItems), data.OtherIsBot, health, MatchTime, Place, data.PlayerPrestigeTitle, data.OpponentPrestigeTitle);
        Analytics.Send(hasKilled ? new Killed(duel) : new Died(duel));
    }

    /// <summary>Reports the end of the match for the player, after the result has been booked.</summary>
    public void End(SummaryScreenModel result)
    {
        // Stored first, since the call of See at the end reports nothing without it.
        _result = result;
        var player = Player;
        var notes = player.Exists() ? player.GetComponent<AnalyticsController>() : null;
        var hasNotes = notes.Exists();
        // The caches already include this match, so the earlier total is found by subtracting the
        // change: 520 trophies now and a change of 20 give 500 before; a change of -10 gives 530.
        // The league before the match is taken from the result, the new one from the cache.
        var (trophies, league) = (Caches.PlayerCache.Trophies, Caches.PlayerCache.League);
        var before = trophies - result.TrophiesDelta;
        if (league != result.League)
            Analytics.Send(new LeagueChanged(before, result.League, trophies, league));

        var (fighter, company, characters) = (new Fighter(Caches), new Company(Caches), Caches.InventoryCache.GetUnlockedCharacters());
        // The fighter's trophies are those after the match, and the value before it is passed
        // separately. Without an AnalyticsController, the first attack is reported as -1 and
        // healing as false.
        Analytics.Send(new Ended(
            _matchId, result.Match.RankPosition, Place, _mode, fighter.Character, fighter.Skin, fighter.Level, fighter.TrophiesPlayer, fighter.TrophiesCharacter, Region.Id,
            InventoryReportTexts.Describe(characters), result.Match.DeltaTrophies, before, fighter.Items, NullIfEmpty(Caches.DescribeItems()), league,
            hasNotes ? notes!.FirstAttackTick : -1, hasNotes && notes!.DidPlayerUseHeal, result.Match.Kills, MatchTime,
            AverageFps, PlayerPreferences.NumberOfMatchesPlayed, characters.Count, company.Friends, company.TeamSize, company.NumberOfChestsOnSlots,
            SagaMapSelectedLevel, TeamParameters.Of(Caches, _mode)));
        Analytics.Send(new Rewarded(
            _matchId, result.Match.RankPosition, _mode, fighter.Character, fighter.Level, fighter.Items, result.Gold.TotalGoldReceived, before, trophies, result.HasWonChest,
            CouldWonChestButNoKill: true, company.IsSubscriber, result.Gold.GoldPerVIPBonus));
        // Makes up for a screen that appeared before the result. If the player had fallen and See
        // could only note it, the defeat screen is reported now.
        See(_seen);
    }

    /// <summary>Reports the end of the whole match, when the winners are shown.</summary>
    public void Finish(MatchFinishedStruct data, SummaryScreenModel? result)
    {
        // Set before any return, because Leave uses it to tell where the player came from.
        _hasFinished = true;
        // A draw has no winner here, even if the player is listed, and missing winners count as an
        // empty list. The streak is updated before the check for a result, so it also counts
        // matches without one.
        var hasWon = !data.IsDraw && Array.Exists(data.Winners ?? [], static winner => winner.IsLocalPlayer());
        if (!IsOnboarding)
            _streak.Count(hasWon);

        if (result == null && !IsOnboarding)
            return;

        // The very first match has no result, and is always won.
        var place = result?.Match.RankPosition ?? 1;
        // A player who did not win still counts as part of the final up to place 2. Place 2 gives
        // "playerVictory"; place 5 gives "defeatedTimeout" if the fallen screen was noted last,
        // else "spectatingTimeout". In a draw the place alone decides.
        var wasOut = !hasWon && place > 2;
        Analytics.Send(new SawVictory(!wasOut ? "playerVictory" : _seen == HudLayout.Fallen ? "defeatedTimeout" : "spectatingTimeout", wasOut, Describe(place)));
    }

    /// <summary>Reports that the player leaves the match and continues to its results, if there are any.</summary>
    public void Leave(SummaryScreenModel? result)
    {
        // Sent even if the player never watched, with a time of 0. Someone who began watching at
        // 100 and leaves at 112.5 is reported with "12.5". Local modes send no such event.
        if (!_mode.IsLocalGameMode())
            Analytics.Send(new Exited(_matchId, Seconds(_watchingSince is { } start ? Now - start : 0), (short)_playersAlive));

        if (result == null)
            return;

        var (source, match) = (_hasFinished ? "continueFromVictoryScreen" : "exitFromSpectatingScreen", Describe(result.Match.RankPosition));
        Analytics.Send(new SawSummary(source, match));
        // Comes in addition to the ordinary summary event, not in its place, and only if the
        // result contains an event.
        if (EventSummaryScreenViewController.IsDue(result) && result.Event is { } summary)
            Analytics.Send(new SawEventSummary(source, match.MatchId, match.GameMode, match.Placement, match.Character, summary.IsEventMatch, summary.TotalMatchScore, summary.Event.Score));
    }

    /// <summary>
    /// Notes the visible screen of the match, unless the player is leaving. The result may arrive later, so both are reported when both are known.
    /// </summary>
    private void See(HudLayout layout)
    {
        // Falling and Over leave _seen as it was, so End and Finish still work with the screen
        // before them. Once the player has left, later layouts are ignored as well.
        if (layout is HudLayout.Falling or HudLayout.Over || _exit!.Left.IsCompleted)
            return;

        _seen = layout;
        // Keeps the first moment, so switching away and back to watching does not restart the
        // clock.
        if (layout == HudLayout.Watching)
            _watchingSince ??= Now;

        // Only the last reported layout is compared: with a known result, Fallen, Watching and
        // Fallen again make three events, but Fallen twice in a row makes one.
        if (_result == null || _toldOf == layout)
            return;

        _toldOf = layout;
        var match = Describe(_result.Match.RankPosition);
        // Each layout other than Fallen that gets this far is reported as the spectating screen.
        Analytics.Send(layout == HudLayout.Fallen ? new SawDefeat("playerDefeated", match) : new SawOthers("continueFromDefeatScreen", match));
    }

    /// <summary>
    /// Counts from the game's tick 0, not from the start of the match, and keeps fractions because
    /// the division is done in double. At 20 ticks per second, tick 50 would give "2.5".
    /// </summary>
    private static string MatchTime => Seconds(GameCore.Tick / (double)GameConstants.TicksPerSecond);

    private static string? NullIfEmpty(string? text) => string.IsNullOrEmpty(text) ? null : text;

    /// <summary>
    /// The invariant culture keeps the decimal point a dot on devices whose language writes a
    /// comma.
    /// </summary>
    private static string Seconds(double seconds) => ((float)seconds).ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Whole seconds since the match started, rounded down: at 20 ticks per second, 59 ticks would
    /// give 2. It needs a referee, so it may only be read during a match.
    /// </summary>
    private static int SecondsInMatch => GameCore.MatchReferee!.TicksSinceMatchStarted / GameConstants.TicksPerSecond;

    /// <summary>
    /// Reports the start of the match once, whether OnMatchStartRunning or OnReceiveInitialData
    /// leads here first. The onboarding match is left out.
    /// </summary>
    private void Start()
    {
        if (_hasStarted || IsOnboarding)
            return;

        _hasStarted = true;
        // Stands behind the check above, so a second signal cannot wipe what has been counted
        // since the start.
        Analytics.Counters.SetInt(GameInventoryHolder.CollectedCounter, 0);
        var fighter = new Fighter(Caches);
        Analytics.Send(new Started(
            _matchId, _mode, fighter.Character, fighter.Skin, fighter.UpgradeInfo, fighter.Level, fighter.StickerDeck, new Strength(Caches, fighter),
            Place, NumberOfForcedBots: -1, GameCore.MatchReferee!.ClientBotCount, PlayerPreferences.NumberOfMatchesPlayed,
            Caches.InventoryCache.GetUnlockedCharacters().Count, new Company(Caches), Region.Id, OpenedFromSagaMap: IsFromSagaMap, SagaMapSelectedLevel, AsyncLoad: true, TeamParameters.Of(Caches, _mode)));
    }

    /// <summary>Reports that the match has been loaded, but not again when the player comes back.</summary>
    private void Arrive()
    {
        if (_exit!.IsReturn)
            return;

        var (fighter, company) = (new Fighter(Caches), new Company(Caches));
        // The onboarding match skips these reports and so does not advance the play counters, but
        // RefereeStarted below is sent for it too.
        if (!IsOnboarding)
            ReportEntry(new Entry(
                _matchId, _mode, fighter.Character, Region.Id, fighter.Items, fighter.Level, fighter.TrophiesCharacter, fighter.TrophiesPlayer, fighter.League, company.Friends,
                PlayerPreferences.NumberOfMatchesPlayed));

        Analytics.Send(new RefereeStarted(
            InventoryReportTexts.Describe(Caches.InventoryCache.GetUnlockedCharacters()), NullIfEmpty(Caches.DescribeItems()), _matchId, _mode, fighter.Character, fighter.UpgradeInfo, fighter.Level,
            new Strength(Caches, fighter), company));
    }

    /// <summary>
    /// Sends up to three events with the same values. A first online match on a new device yields
    /// all of them, a later match just Entered.
    /// </summary>
    private void ReportEntry(Entry entry)
    {
        if (IsFirst("PlayCounter"))
            Analytics.Send(new FirstEver(entry));

        // The practice check must stay on the left: IsFirst also counts, and a practice match
        // would otherwise use up the first online match.
        if (_matchId != GameNetworkClientLocal.PracticeId && IsFirst("PlayOnlineCounter"))
            Analytics.Send(new FirstOnlineEver(entry));

        Analytics.Send(new Entered(entry));
    }

    /// <summary>
    /// Runs when the main player starts. Someone else's controller, as when watching, is passed
    /// over, so that only the player's own purchases are reported.
    /// </summary>
    private void FollowPurchases()
    {
        if (Player is not { IsLocalPlayer: true } player || player.GetComponent<ConsumablesPurchaseController>() is not { } shop)
            return;

        // After watching others, the handler may already be attached to this controller.
        shop.OnProcessingEndWithSuccess -= ReportPurchase;
        // Removing a handler that is not attached does nothing in C#, so this pair leaves exactly
        // one attached.
        shop.OnProcessingEndWithSuccess += ReportPurchase;
    }

    /// <summary>
    /// The event is sent whether or not isSold is true; the flag is passed on as
    /// SuccessfulPurchase.
    /// </summary>
    private void ReportPurchase(string key, int price, bool isSold)
    {
        if (Player is var player && player.Exists() && player.Profile is { } profile)
            Analytics.Send(new Bought(profile.PlayerId, _matchId, key, price, profile.League, SecondsInMatch, profile.GemBalance, profile.Score, isSold));
    }

    /// <summary>
    /// Sends one event at most. If both skills are given, the added one wins; without a player
    /// profile nothing is sent.
    /// </summary>
    private void ReportPocket(SkillProfile? added, SkillProfile? used, string key)
    {
        var player = Player;
        if (!player.Exists() || player.Profile is not { } profile)
            return;

        var pocket = new Pocket(profile.PlayerId, _matchId, key, profile.League, SecondsInMatch, profile.GemBalance, profile.Score);
        if (added != null)
            Analytics.Send(new Pocketed(pocket));
        else if (used != null)
            Analytics.Send(new Used(pocket));
    }

    /// <summary>
    /// Not a mere query: each call raises the stored counter. The first call finds 0, stores 1 and
    /// returns true; the next finds 1, stores 2 and returns false. Call it once per match and
    /// counter.
    /// </summary>
    private bool IsFirst(string counter)
    {
        var count = Analytics.Counters.GetInt(counter, 0);
        Analytics.Counters.SetInt(counter, count + 1);
        return count == 0;
    }

    /// <summary>
    /// Builds the values shared by the result screens. They reflect the caches at the time of the
    /// call, so after booking they include this match's trophies.
    /// </summary>
    private ResultParameters Describe(int place)
    {
        var fighter = new Fighter(Caches);
        return new ResultParameters(_matchId, _mode, place, fighter.Character, fighter.TrophiesCharacter, fighter.TrophiesPlayer, fighter.League, fighter.Level);
    }

    /// <summary>The player's character.</summary>
    private sealed record Fighter(string Character, int Skin, int Level, int TrophiesCharacter, int TrophiesPlayer, int League, string UpgradeInfo, string? Items, string? StickerDeck)
    {
        public Fighter(MetagameCacheCollection caches)
            : this(caches, caches.InventoryCache.SelectedCharId, caches.InventoryCache.GetSelectedCharacter())
        {
        }

        /// <summary>
        /// Without a selected character, skin, level and trophies are 0, while the id still appears
        /// in the name. Stickers are joined with a bar, as in "a|b", and an empty deck becomes
        /// null.
        /// </summary>
        private Fighter(MetagameCacheCollection caches, string id, MetagameCharacter? character)
            : this(
                $"char_{id}", (int)(character?.ActiveSkin ?? 0), character?.Level ?? 0, character?.Trophies ?? 0, caches.PlayerCache.Trophies, caches.PlayerCache.League,
                caches.DescribeUpgrade(id), NullIfEmpty(caches.DescribeItems(id, caches.LoadoutCache.GetLoadoutByChar(id).ItemKeys)), NullIfEmpty(string.Join('|', character?.StickerDeck ?? [])))
        {
        }
    }

    /// <summary>
    /// Built once in Arrive and shared by FirstEver, FirstOnlineEver and Entered. Locale receives
    /// the region id, and BattleOrder the number of matches played.
    /// </summary>
    [AnalyticsParameters]
    private sealed record Entry(
        string MatchId, GameModeType GameMode, string Character, [property: AnalyticsKey("Locale")] string Locale, string? Items, int Level, int TrophiesCharacter, int TrophiesPlayer, int League,
        string? Friends, int BattleOrder);

    /// <summary>The player's items and trophies.</summary>
    [AnalyticsParameters]
    private sealed record Strength(
        string? Items, [property: AnalyticsKey("CouldUseItemButBattledAnyway")] int CouldUseItemButBattledAnyway, int TrophiesPlayer, int TrophiesCharacter, int League)
    {
        public Strength(MetagameCacheCollection caches, Fighter fighter)
            : this(fighter.Items, caches.AmountCouldEquipItems(caches.InventoryCache.SelectedCharId), fighter.TrophiesPlayer, fighter.TrophiesCharacter, fighter.League)
        {
        }
    }

    /// <summary>The player's team, and the state of chests and subscription.</summary>
    [AnalyticsParameters]
    private sealed record Company(string? Friends, int TeamSize, int NumberOfChestsOnSlots, bool IsSubscriber, long SubscriptionExpiry)
    {
        /// <summary>
        /// Friends holds the ids of the other members joined with a bar, and is null when there are
        /// none.
        /// </summary>
        public Company(MetagameCacheCollection caches)
            : this(
                NullIfEmpty(string.Join('|', caches.TeamCache.ActualTeam.MembersWithoutMe.Select(static member => member.Id))), caches.TeamCache.ActualTeam.Size,
                caches.ChestCache.SlotsWithChests, caches.SubscriptionCache.IsSubscriber, (long)caches.Account.Get<Protos.Subscription>().Data.ExpiresAt)
        {
        }
    }

    /// <summary>The two players of a fight that has ended in a death. Only the killer's report contains skins.</summary>
    [AnalyticsParameters]
    private sealed record Duel(
        string MatchId, string Character, int Level, int TrophiesPlayer, int TrophiesCharacter, [property: AnalyticsKey("characterSkinID")] int? Skin, string? Items, string Weapons,
        string OpponentCharacter, [property: AnalyticsKey("opponentCharacterSkinID")] uint? OpponentSkin, int OpponentLevel, int OpponentTrophiesPlayer, int OpponentTrophiesCharacter,
        string? OpponentWeapons, string? OpponentItems, bool OpponentIsBot, short HealthLeft, string MatchTime, Vector2 Position, uint PlayerPrestigeTitle, uint OpponentPrestigeTitle);

    [AnalyticsParameters]
    private sealed record TeamParameters(string TeamId, int TeamFriend, int TeamClan, int TeamOther)
    {
        /// <returns>None in modes without teams.</returns>
        public static TeamParameters? Of(MetagameCacheCollection caches, GameModeType mode)
        {
            var team = caches.TeamCache.ActualTeam;
            // A team that is not valid gives null as well, even in a team mode.
            return mode.IsSoloGameMode() || !team.IsValid ? null : new TeamParameters(
                team.Id, team.GetNumberOfFriendsOnTeam(caches.FriendsCache), team.GetNumberOfClanMembersOnTeam(caches.ClanCache), team.GetNumberOfRecommendedPlayersOnTeam(caches.FriendsCache, caches.ClanCache));
        }
    }

    /// <summary>
    /// Shared by the four result screen events; the event summary copies single values from it
    /// instead.
    /// </summary>
    [AnalyticsParameters]
    private sealed record ResultParameters(string MatchId, GameModeType GameMode, int Placement, string Character, int TrophiesCharacter, int TrophiesPlayer, int League, int Level);

    /// <summary>A consumable.</summary>
    [AnalyticsParameters]
    private sealed record Pocket(
        [property: AnalyticsKey("playerID")] string PlayerId, [property: AnalyticsKey("matchID")] string MatchId, string ConsumableKey, int League, int TimeInAMatch, int GemBalance, int Trophies);

    [AnalyticsEvent("ConsumablePurchased")]
    private sealed record Bought(
        [property: AnalyticsKey("playerID")] string PlayerId, [property: AnalyticsKey("matchID")] string MatchId, string ConsumableKey, int Price, int League, int TimeInAMatch, int GemBalance, int Trophies,
        bool SuccessfulPurchase);

    [AnalyticsEvent("ConsumableUsed")] private sealed record Used(Pocket Pocket);
    [AnalyticsEvent("ConsumableAddedToSlot")] private sealed record Pocketed(Pocket Pocket);

    /// <summary>
    /// Carries no match id, since none is known when the search begins.
    /// </summary>
    [AnalyticsEvent("PlayButtonAttempt")]
    private sealed record Attempted(
        GameModeType GameMode, string Character, int Level, string AutoRegion, string ChosenRegion, [property: AnalyticsKey("Locale")] string Locale, string? Items,
        int TrophiesCharacter, int TrophiesPlayer, int League);

    [AnalyticsEvent("FirstMatchEver")] private sealed record FirstEver(Entry Entry);
    [AnalyticsEvent("FirstMultiplayerMatchEver")] private sealed record FirstOnlineEver(Entry Entry);
    [AnalyticsEvent("PlayButton")] private sealed record Entered(Entry Entry);

    [AnalyticsEvent("RefereeStartClient")]
    private sealed record RefereeStarted(
        string CharactersOwned, string? AllItems, string MatchId, GameModeType GameMode, string Character, string CharacterUpgradeInfo, int Level, Strength Strength, Company Company);

    [AnalyticsEvent("StartMatch")]
    private sealed record Started(
        string MatchId, GameModeType GameMode, string Character, [property: AnalyticsKey("characterSkinID")] int Skin, string CharacterUpgradeInfo, int Level, string? StickerDeck, Strength Strength,
        Vector2 Position, int NumberOfForcedBots, int NumberOfBotsToFillMatch, int BattleOrder, int DifferentCharacters, Company Company, [property: AnalyticsKey("Locale")] string Locale,
        bool OpenedFromSagaMap, int SagaMapSelectedLevel, bool AsyncLoad, TeamParameters? Team);

    [AnalyticsEvent("KillAction")] private sealed record Killed(Duel Duel);
    [AnalyticsEvent("DeathAction")] private sealed record Died(Duel Duel);

    /// <summary>
    /// TimeWhenFirstAttacked holds a tick, not seconds, unlike MatchTime. InitialTrophies is the
    /// total before the match, and TrophiesPlayer the one after it.
    /// </summary>
    [AnalyticsEvent("PlayerEndMatch")]
    private sealed record Ended(
        string MatchId, int Placement, Vector2 Position, GameModeType GameMode, string Character, [property: AnalyticsKey("characterSkinID")] int Skin, int Level, int TrophiesPlayer, int TrophiesCharacter,
        [property: AnalyticsKey("Locale")] string Locale, string CharactersOwned, int DeltaTrophies, int InitialTrophies, string? Items, string? AllItems, int League,
        int TimeWhenFirstAttacked, bool UsedHeal, int NumberOfKills, string MatchTime, [property: AnalyticsKey("averageFPS")] float AverageFps, int BattleOrder, int DifferentCharacters,
        string? Friends, int TeamSize, int NumberOfChestsOnSlots, int SagaMapSelectedLevel, TeamParameters? Team);

    [AnalyticsEvent("MatchRewards")]
    private sealed record Rewarded(
        string MatchId, int Placement, GameModeType GameMode, string Character, int Level, string? Items, int SoftCurrencyEarned, int TrophiesBefore, int TrophiesAfter, bool WonChest,
        bool CouldWonChestButNoKill, bool IsSubscriber, int BonusSoftCurrencyEarned);

    [AnalyticsEvent("LeagueChange")]
    private sealed record LeagueChanged(int TrophiesBefore, int LeagueBefore, int TrophiesAfter, int LeagueAfter);

    [AnalyticsEvent("ExitSpectate")]
    private sealed record Exited(string MatchId, string TimeSpectating, short NumberOfPlayersAlive);

    [AnalyticsEvent("GameplayInterface_DefeatScreen")]
    private sealed record SawDefeat([property: AnalyticsKey("Source")] string Source, ResultParameters Result);

    [AnalyticsEvent("GameplayInterface_SpectatingScreen")]
    private sealed record SawOthers([property: AnalyticsKey("Source")] string Source, ResultParameters Result);

    /// <summary>
    /// Also sent for players who lost. FromTimeout is true for those who did not win and placed
    /// below second.
    /// </summary>
    [AnalyticsEvent("GameplayInterface_VictoryScreen")]
    private sealed record SawVictory([property: AnalyticsKey("Source")] string Source, [property: AnalyticsKey("FromTimeout")] bool FromTimeout, ResultParameters Result);

    [AnalyticsEvent("GameplayInterface_MatchSummary")]
    private sealed record SawSummary([property: AnalyticsKey("Source")] string Source, ResultParameters Result);

    /// <summary>
    /// MatchPoints is the score of this match, and CurrentPoints the score held by the event
    /// itself.
    /// </summary>
    [AnalyticsEvent("GameplayInterface_EventMatchSummary")]
    private sealed record SawEventSummary(
        [property: AnalyticsKey("Source")] string Source, string MatchId, GameModeType GameMode, int Placement, string Character, bool IsEventMatch, int MatchPoints, int CurrentPoints);
}
