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

namespace Game.Screens.Matchmaking;

/// <summary>Reports what happens to a player from his wish for a match to its end.</summary>
internal sealed partial class MatchReporter : IMatchRefereeObserver
{
    /// <summary>The id of matches that no server knows.</summary>
    public const string LocalMatch = "local-match";

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private string _matchId = "";
    private GameModeType _mode;
    private int _playersAlive;
    private double _startedAt;
    private double _diedAt = double.MaxValue;
    private bool _hasFinished;
    private HudLayout _seen;
    private HudLayout _toldOf;
    private SummaryScreenModel? _result;

    private readonly WinStreak _streak = new();

    private static double Now => Runtime.Current.Time.UnscaledNow;

    private PlayerController? Player => MainPlayer?.Behaviour;

    /// <summary>Players who see the game for the first time are followed step by step instead.</summary>
    private bool IsOnboarding => _mode == GameModeType.Onboarding;

    private static int AverageFps => Runtime.Current.Scenes.FindFirst<MatchStatusReports>() is var status && status.Exists() ? status.AverageFps : 0;

    private Vector2 Place => Player is var player && player.Exists() ? player.Transform.Position.ToVector2() : default;

    /// <summary>The player wants a match, which has yet to be found.</summary>
    public void Attempt(GameModeType mode) =>
        Analytics.Send(new Attempted(mode, new Fighter(Caches), PlayerPreferences.AutoRegion, PlayerPreferences.Region, Region.Id));

    /// <summary>The player is about to enter a match.</summary>
    public void Enter(string matchId, GameModeType mode)
    {
        (_matchId, _mode) = (matchId, mode);
        if (IsOnboarding)
            return;

        var entered = new Entered(matchId, mode, new Fighter(Caches), Teammates, PlayerPreferences.NumberOfMatchesPlayed, Region.Id);
        if (IsFirst("PlayCounter"))
            Analytics.Send(new FirstEver(entered.MatchId, entered.GameMode, entered.Fighter, entered.Friends, entered.BattleOrder, entered.Locale));

        if (matchId != LocalMatch && IsFirst("PlayOnlineCounter"))
            Analytics.Send(new FirstOnlineEver(entered.MatchId, entered.GameMode, entered.Fighter, entered.Friends, entered.BattleOrder, entered.Locale));

        Analytics.Send(entered);
    }

    public void Follow(HolderCollection holders, MatchExit exit)
    {
        exit.LayoutChanged += See;
        holders.MatchRefereeHolder.AddObserver(this);
        holders.MatchRefereeHolder.AddStartHandler(() => Analytics.Send(new RefereeStarted(
            InventoryReportTexts.Describe(Caches.InventoryCache.GetUnlockedCharacters()), NullIfEmpty(Caches.DescribeItems()), _matchId, _mode, new Fighter(Caches), new Readiness(Caches), Teammates,
            Caches.TeamCache.ActualTeam.Size)));
        holders.MainPlayerHolder.InventoryHolder.OnAddOrUseMedKit += (added, used) => ReportPocket(added, used, ConsumablesConfig.ConsumableKeyMedKit);
        holders.MainPlayerHolder.InventoryHolder.OnAddOrUseConsumable += (added, used) => ReportPocket(added, used, (added ?? used)?.SubCategory.ToString() ?? "");
        holders.MainPlayerHolder.AddStartHandler(() =>
        {
            if (Player is var player && player.Exists() && player.GetComponent<ConsumablesPurchaseController>() is { } shop)
                shop.OnProcessingEndWithSuccess += (key, price, isSold) => Analytics.Send(new Bought(new Buyer(player.Profile!, _matchId, key, SecondsInMatch), price, isSold));
        });
    }

    public void OnMatchStartRunning(bool isServer)
    {
        if (isServer)
            return;

        _startedAt = Now;
        if (IsOnboarding)
            return;

        Analytics.Counters.SetInt("WeaponCounter", 0);
        var character = Caches.InventoryCache.GetSelectedCharacter();
        Analytics.Send(new Started(
            _matchId, _mode, new Fighter(Caches), OwnSkin, NullIfEmpty(string.Join('|', character?.StickerDeck ?? [])), new Readiness(Caches),
            Place, NumberOfForcedBots: -1, GameCore.MatchReferee!.ClientBotCount, PlayerPreferences.NumberOfMatchesPlayed,
            Caches.InventoryCache.GetUnlockedCharacters().Count, Teammates, Region.Id, new TeamParameters(Caches, _mode)));
    }

    public void OnReceiveInitialData(MatchInitialStruct data) => _playersAlive = data.PlayersCount + data.GuardsCount;

    public void OnSomeoneDies(SomeoneDiesStruct data) => _playersAlive = data.PlayersCount + data.GuardsCount;

    public void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data)
    {
        _playersAlive = data.PlayersCount + data.GuardsCount;
        var player = Player;
        var weapons = player.Exists() && player.GetComponent<GameInventoryController>() is { } inventory ? inventory.GetWeaponsAnalytics() : "";
        var other = new Opponent(
            $"char_{data.OtherChar}", data.OtherLevel, data.OtherTrophiesPlayer, data.OtherTrophiesCharacter, data.OtherWeapons, NullIfEmpty(data.OtherItems), data.OtherIsBot);
        var time = Seconds(GameCore.Tick / (double)GameConstants.TicksPerSecond);
        if (data.PlayerDied)
        {
            _diedAt = Now;
            Analytics.Send(new Died(_matchId, new Fighter(Caches), weapons, other, data.OtherHealth, time, Place, data.PlayerPrestigeTitle, data.OpponentPrestigeTitle));
        }
        else
        {
            var health = player.Exists() && player.GetComponent<HealthController>() is { } own ? (short)own.CurrentHealth : (short)0;
            Analytics.Send(new Killed(
                _matchId, new Fighter(Caches), OwnSkin, weapons, other, data.OtherSkinId, health, time, Place, data.PlayerPrestigeTitle, data.OpponentPrestigeTitle));
        }
    }

    /// <summary>The match is over for the player, and booked.</summary>
    public void End(SummaryScreenModel result)
    {
        _result = result;
        var player = Player;
        var notes = player.Exists() ? player.GetComponent<AnalyticsController>() : null;
        var hasNotes = notes.Exists();
        var trophies = Caches.PlayerCache.Trophies;
        var characters = Caches.InventoryCache.GetUnlockedCharacters();
        Analytics.Send(new Ended(
            _matchId, result.Match.RankPosition, Place, _mode, new Fighter(Caches), OwnSkin, Region.Id,
            InventoryReportTexts.Describe(characters), NullIfEmpty(Caches.DescribeItems()), result.Match.DeltaTrophies, trophies - result.TrophiesDelta,
            hasNotes ? notes!.FirstAttackTick : -1, hasNotes && notes!.DidPlayerUseHeal, result.Match.Kills, Seconds(GameCore.Tick / (double)GameConstants.TicksPerSecond),
            AverageFps, PlayerPreferences.NumberOfMatchesPlayed, characters.Count, Teammates, Caches.ChestCache.SlotsWithChests,
            new TeamParameters(Caches, _mode)));
        Analytics.Send(new Rewarded(
            _matchId, result.Match.RankPosition, _mode, new Fighter(Caches), result.Gold.TotalGoldReceived, trophies - result.TrophiesDelta, trophies, result.HasWonChest,
            CouldWonChestButNoKill: true, Caches.SubscriptionCache.IsSubscriber, result.Gold.GoldPerVIPBonus));
        if (Caches.PlayerCache.League is var league && league != result.League)
            Analytics.Send(new LeagueChanged(trophies - result.TrophiesDelta, result.League, trophies, league));

        See(_seen);
    }

    /// <summary>The winners show.</summary>
    public void Finish(MatchFinishedStruct data, SummaryScreenModel? result)
    {
        _hasFinished = true;
        var hasWon = !data.IsDraw && Array.Exists(data.Winners ?? [], static winner => winner.IsLocalPlayer());
        _streak.Count(hasWon);
        if (result == null)
            return;

        var wasOut = !hasWon && result.Match.RankPosition > 2;
        Analytics.Send(new SawVictory(!wasOut ? "playerVictory" : _seen == HudLayout.Fallen ? "defeatedTimeout" : "spectatingTimeout", wasOut, Describe(result)));
    }

    /// <summary>The player goes on to his summary.</summary>
    public void Leave(SummaryScreenModel? result)
    {
        Analytics.StopRecordingAndSendEvents();
        if (!_mode.IsLocalGameMode())
            Analytics.Send(new Exited(_matchId, Seconds(Math.Max(0, Now - _diedAt)), (short)_playersAlive));

        if (result != null)
            Analytics.Send(new SawSummary(_hasFinished ? "continueFromVictoryScreen" : "exitFromSpectatingScreen", Describe(result)));
    }

    /// <summary>The player sees something else of the match. How it has ended for him may come a moment later.</summary>
    private void See(HudLayout layout)
    {
        if (layout == HudLayout.Over)
            return;

        _seen = layout;
        if (_result == null || _toldOf == layout)
            return;

        _toldOf = layout;
        Analytics.Send(layout == HudLayout.Fallen ? new SawDefeat("playerDefeated", Describe(_result)) : new SawOthers("continueFromDefeatScreen", Describe(_result)));
    }

    private int OwnSkin => (int)(Caches.InventoryCache.GetSelectedCharacter()?.ActiveSkin ?? 0);

    private string? Teammates => NullIfEmpty(string.Join('|', Caches.TeamCache.ActualTeam.MembersWithoutMe.Select(static member => member.Id)));

    private static string? NullIfEmpty(string? text) => string.IsNullOrEmpty(text) ? null : text;

    private static string Seconds(double seconds) => ((float)seconds).ToString(CultureInfo.InvariantCulture);

    private int SecondsInMatch => (int)(Now - _startedAt);

    private void ReportPocket(SkillProfile? added, SkillProfile? used, string key)
    {
        var player = Player;
        if (!player.Exists() || player.Profile is not { } profile)
            return;

        var buyer = new Buyer(profile, _matchId, key, SecondsInMatch);
        if (added != null)
            Analytics.Send(new Pocketed(buyer));
        else if (used != null)
            Analytics.Send(new Used(buyer));
    }

    private bool IsFirst(string counter)
    {
        var count = Analytics.Counters.GetInt(counter, 0);
        Analytics.Counters.SetInt(counter, count + 1);
        return count == 0;
    }

    private ResultParameters Describe(SummaryScreenModel result)
    {
        var fighter = new Fighter(Caches);
        return new ResultParameters(_matchId, _mode, result.Match.RankPosition, fighter.Character, fighter.TrophiesCharacter, fighter.TrophiesPlayer, fighter.League, fighter.Level);
    }

    /// <summary>The player and the character that he plays.</summary>
    [AnalyticsParameters]
    private sealed record Fighter(string Character, int Level, int TrophiesCharacter, int TrophiesPlayer, int League, string? Items)
    {
        public Fighter(MetagameCacheCollection caches)
            : this(caches, caches.InventoryCache.GetSelectedCharacter())
        {
        }

        private Fighter(MetagameCacheCollection caches, MetagameCharacter? character)
            : this($"char_{character?.Id}", character?.Level ?? 0, character?.Trophies ?? 0, caches.PlayerCache.Trophies, caches.PlayerCache.League, ListItems(caches, character?.Id ?? ""))
        {
        }

        private static string? ListItems(MetagameCacheCollection caches, string charId) => NullIfEmpty(caches.DescribeItems(charId, caches.LoadoutCache.GetLoadoutByChar(charId).ItemKeys));
    }

    /// <summary>What the player has made of what he has before he fights.</summary>
    [AnalyticsParameters]
    private sealed record Readiness(
        string CharacterUpgradeInfo, [property: AnalyticsKey("CouldUseItemButBattledAnyway")] int CouldUseItemButBattledAnyway, int NumberOfChestsOnSlots, bool IsSubscriber, long SubscriptionExpiry)
    {
        public Readiness(MetagameCacheCollection caches)
            : this(
                caches.DescribeUpgrade(caches.InventoryCache.SelectedCharId), caches.AmountCouldEquipItems(caches.InventoryCache.SelectedCharId), caches.ChestCache.SlotsWithChests,
                caches.SubscriptionCache.IsSubscriber, (long)caches.Account.Get<Protos.Subscription>().Data.ExpiresAt)
        {
        }
    }

    [AnalyticsParameters]
    private sealed record Opponent(
        string OpponentCharacter, int OpponentLevel, int OpponentTrophiesPlayer, int OpponentTrophiesCharacter, string? OpponentWeapons, string? OpponentItems, bool OpponentIsBot);

    /// <summary>With whom the player fights; nothing where everybody is for himself.</summary>
    [AnalyticsParameters]
    private sealed record TeamParameters(int TeamSize, string? TeamId, int? TeamFriend, int? TeamClan, int? TeamOther)
    {
        public TeamParameters(MetagameCacheCollection caches, GameModeType mode)
            : this(caches.TeamCache.ActualTeam.Size, null, null, null, null)
        {
            var team = caches.TeamCache.ActualTeam;
            if (mode.IsSoloGameMode() || !team.IsValid)
                return;

            (TeamId, TeamFriend, TeamClan) = (team.Id, team.GetNumberOfFriendsOnTeam(caches.FriendsCache), team.GetNumberOfClanMembersOnTeam(caches.ClanCache));
            TeamOther = team.GetNumberOfRecommendedPlayersOnTeam(caches.FriendsCache, caches.ClanCache);
        }
    }

    [AnalyticsParameters]
    private sealed record ResultParameters(string MatchId, GameModeType GameMode, int Placement, string Character, int TrophiesCharacter, int TrophiesPlayer, int League, int Level);

    [AnalyticsParameters]
    private sealed record Buyer(
        [property: AnalyticsKey("playerID")] string PlayerId, [property: AnalyticsKey("matchID")] string MatchId, string ConsumableKey, int League, int TimeInAMatch, int GemBalance, int Trophies)
    {
        public Buyer(PlayerProfile profile, string matchId, string key, int seconds)
            : this(profile.PlayerId, matchId, key, profile.League, seconds, profile.GemBalance, profile.Score)
        {
        }
    }

    [AnalyticsEvent("ConsumablePurchased")]
    private sealed record Bought(Buyer Buyer, int Price, bool SuccessfulPurchase);

    [AnalyticsEvent("ConsumableUsed")]
    private sealed record Used(Buyer Buyer);

    [AnalyticsEvent("ConsumableAddedToSlot")]
    private sealed record Pocketed(Buyer Buyer);

    [AnalyticsEvent("PlayButtonAttempt")]
    private sealed record Attempted(GameModeType GameMode, Fighter Fighter, string AutoRegion, string ChosenRegion, [property: AnalyticsKey("Locale")] string Locale);

    [AnalyticsEvent("FirstMatchEver")]
    private sealed record FirstEver(string MatchId, GameModeType GameMode, Fighter Fighter, string? Friends, int BattleOrder, [property: AnalyticsKey("Locale")] string Locale);

    [AnalyticsEvent("FirstMultiplayerMatchEver")]
    private sealed record FirstOnlineEver(string MatchId, GameModeType GameMode, Fighter Fighter, string? Friends, int BattleOrder, [property: AnalyticsKey("Locale")] string Locale);

    [AnalyticsEvent("PlayButton")]
    private sealed record Entered(string MatchId, GameModeType GameMode, Fighter Fighter, string? Friends, int BattleOrder, [property: AnalyticsKey("Locale")] string Locale);

    [AnalyticsEvent("RefereeStartClient")]
    private sealed record RefereeStarted(
        string CharactersOwned, string? AllItems, string MatchId, GameModeType GameMode, Fighter Fighter, Readiness Readiness, string? Friends, int TeamSize);

    /// <remarks>No match begins on the saga map.</remarks>
    [AnalyticsEvent("StartMatch")]
    private sealed record Started(
        string MatchId, GameModeType GameMode, Fighter Fighter, [property: AnalyticsKey("characterSkinID")] int CharacterSkinId, string? StickerDeck, Readiness Readiness,
        Vector2 Position, int NumberOfForcedBots, int NumberOfBotsToFillMatch, int BattleOrder, int DifferentCharacters,
        string? Friends, [property: AnalyticsKey("Locale")] string Locale, TeamParameters Team,
        bool OpenedFromSagaMap = false, int SagaMapSelectedLevel = -1, bool AsyncLoad = true);

    [AnalyticsEvent("KillAction")]
    private sealed record Killed(
        string MatchId, Fighter Fighter, [property: AnalyticsKey("characterSkinID")] int CharacterSkinId, string Weapons, Opponent Opponent, uint OpponentCharacterSkinID, short HealthLeft, string MatchTime, Vector2 Position,
        uint PlayerPrestigeTitle, uint OpponentPrestigeTitle);

    [AnalyticsEvent("DeathAction")]
    private sealed record Died(
        string MatchId, Fighter Fighter, string Weapons, Opponent Opponent, short HealthLeft, string MatchTime, Vector2 Position, uint PlayerPrestigeTitle, uint OpponentPrestigeTitle);

    [AnalyticsEvent("PlayerEndMatch")]
    private sealed record Ended(
        string MatchId, int Placement, Vector2 Position, GameModeType GameMode, Fighter Fighter, [property: AnalyticsKey("characterSkinID")] int CharacterSkinId,
        [property: AnalyticsKey("Locale")] string Locale, string CharactersOwned, string? AllItems, int DeltaTrophies, int InitialTrophies, int TimeWhenFirstAttacked, bool UsedHeal,
        int NumberOfKills, string MatchTime, [property: AnalyticsKey("averageFPS")] float AverageFps, int BattleOrder, int DifferentCharacters, string? Friends, int NumberOfChestsOnSlots,
        TeamParameters Team, int SagaMapSelectedLevel = -1);

    [AnalyticsEvent("MatchRewards")]
    private sealed record Rewarded(
        string MatchId, int Placement, GameModeType GameMode, Fighter Fighter, int SoftCurrencyEarned, int TrophiesBefore, int TrophiesAfter, bool WonChest,
        bool CouldWonChestButNoKill, bool IsSubscriber, int BonusSoftCurrencyEarned);

    [AnalyticsEvent("LeagueChange")]
    private sealed record LeagueChanged(int TrophiesBefore, int LeagueBefore, int TrophiesAfter, int LeagueAfter);

    [AnalyticsEvent("ExitSpectate")]
    private sealed record Exited(string MatchId, string TimeSpectating, short NumberOfPlayersAlive);

    [AnalyticsEvent("GameplayInterface_DefeatScreen")]
    private sealed record SawDefeat([property: AnalyticsKey("Source")] string Source, ResultParameters Result);

    [AnalyticsEvent("GameplayInterface_SpectatingScreen")]
    private sealed record SawOthers([property: AnalyticsKey("Source")] string Source, ResultParameters Result);

    [AnalyticsEvent("GameplayInterface_VictoryScreen")]
    private sealed record SawVictory([property: AnalyticsKey("Source")] string Source, [property: AnalyticsKey("FromTimeout")] bool FromTimeout, ResultParameters Result);

    [AnalyticsEvent("GameplayInterface_MatchSummary")]
    private sealed record SawSummary([property: AnalyticsKey("Source")] string Source, ResultParameters Result);
}
