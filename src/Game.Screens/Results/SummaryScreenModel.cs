using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Events;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Account.Subscriptions;
using Game.Match.Flow;
using Game.Metagame;
using Game.Metagame.Matches;
using Game.Screens.Events;
using Game.Screens.Hud;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Results;

/// <summary>How a match has ended for the player, and what of it is in his account already.</summary>
/// <param name="Match">What the server told him.</param>
/// <param name="CharId">The character that he has played.</param>
public sealed record SummaryScreenModel(string MatchId, MatchType MatchType, MatchEndedStruct Match, string CharId)
{
    /// <summary>Who or what has beaten the player; empty while nobody has.</summary>
    public string BeatenBy { get; init; } = "";

    /// <summary>None in matches outside of the play menu.</summary>
    public MetagameGameMode? LastMatchGameMode { get; init; }

    public GoldMetadata Gold { get; init; } = new(0, 0, 0, 0, 1, 1, 1);

    /// <summary>By the clock that the player has seen. The time for which there is gold begins in the lobby.</summary>
    public int SecondsLasted { get; init; } = Match.TimeSurvivedInSeconds;

    /// <summary>The match would have brought more, but there is only so much gold in a day.</summary>
    public bool IsGoldOfDayWon { get; init; }

    /// <summary>What the match has really brought or cost; some losses are limited.</summary>
    public int TrophiesDelta { get; init; }

    /// <summary>The character's own, before the match.</summary>
    public int CharTrophies { get; init; }

    /// <summary>The player's, before the match.</summary>
    public int League { get; init; }

    /// <summary>The stars that lay there before the match, of those that make a chest.</summary>
    public int PreviousStars { get; init; }

    /// <summary>There was a place for a chest when the match ended.</summary>
    public bool HadEmptyChestSlot { get; init; }

    /// <summary>The scores of all live events before the match.</summary>
    public IReadOnlyDictionary<string, int> EventScores { get; init; } = new Dictionary<string, int>();

    /// <summary>The scores of all missions before the match.</summary>
    public IReadOnlyDictionary<string, int> MissionScores { get; init; } = new Dictionary<string, int>();

    /// <summary>What it means for the special event; none while there is no such event.</summary>
    public EventSummaryScreenModel? Event { get; init; }

    public int BattlePassPoints { get; init; }

    /// <summary>The match cost energy of the special event.</summary>
    public bool IsPayingEnergy { get; init; }

    /// <summary>How two teams stood at the end.</summary>
    public MatchOverview? Overview { get; init; }

    public int BonusStars => Match.ChestUnitsBonus;

    /// <summary>Without the bonus.</summary>
    public int WonStars => Match.ChestUnitsGained - BonusStars;

    /// <summary>A chest came of the match, and there was a place for it.</summary>
    public bool HasWonChest => Match.WonChest && HadEmptyChestSlot;

    /// <summary>Books what a match has brought the player, and remembers what that was.</summary>
    public static SummaryScreenModel Book(string matchId, MatchType type, MatchEndedStruct match)
    {
        var caches = Runtime.Current.Get<MetagameCacheCollection>();
        var (account, charId) = (caches.Account, caches.InventoryCache.SelectedCharId);

        // A lesson brings a whole chest however it ends, and nobody keeps stars that are left over for the player's first account.
        if (type == MatchType.TutorialMatch && account.Config.ChestConfig.UnitsToGainMatchChest - caches.ChestCache.MatchChestUnits is > 0 and var missing)
        {
            var won = Math.Min(match.ChestUnitsGained - match.ChestUnitsBonus, missing);
            match = match with { ChestUnitsGained = (byte)missing, ChestUnitsBonus = (byte)(missing - won) };
        }

        var before = new SummaryScreenModel(matchId, type, match, charId)
        {
            Gold = GoldMetadata.Of(caches, match, charId),
            IsGoldOfDayWon = !type.IsLocalMatch() && !type.IsTutorialMatch() && match.Gold < (int)(MatchGoldRules.GetTimeFactor(account) * match.TimeSurvivedInSeconds),
            CharTrophies = (int)(CharacterRules.Find(account, charId)?.Trophies ?? 0),
            League = caches.PlayerCache.League,
            PreviousStars = caches.ChestCache.MatchChestUnits,
            HadEmptyChestSlot = caches.ChestCache.HasEmptyChestSlot,
            BattlePassPoints = caches.BattlePassRoadCache.IsActive ? match.Kills * account.Config.BattlePassRoadConfig.PointsPerKill : 0,
            EventScores = caches.LiveOpsEventsCache.Events.ToDictionary(static evt => evt.Id, static evt => evt.Score),
            MissionScores = caches.MissionsCache.GetTodayMissions().ToDictionary(static mission => mission.Id, static mission => mission.Score),
            IsPayingEnergy = match.IsPayingEnergy,
        };
        var energy = caches.PlayerCache.EventEnergyAmount;
        Runtime.Current.Get<MatchProgress>().Finish(match.Describe(charId), match.WonChest ? match.Chest : null, match.ChestSecondsToOpenOverride, match.GemsSpent);
        var summary = FindEvent(caches, match, charId);
        if (summary is { IsEventMatch: true })
            new LiveEventReports().EndMatch(matchId, charId, before.CharTrophies, energy, summary.TotalMatchScore);

        return before with { Event = summary, TrophiesDelta = caches.PlayerCache.TrophiesDelta };
    }

    private static EventSummaryScreenModel? FindEvent(MetagameCacheCollection caches, MatchEndedStruct match, string charId)
    {
        if (caches.LiveOpsEventsCache.SpecialEvent is not { } special)
            return null;

        var (result, skin) = (match.Describe(charId), $"{charId}_{CharacterRules.Find(caches.Account, charId)?.ActiveSkin ?? 0}");
        return EventSummaryScreenModel.Of(special, match.IsPayingEnergy, special.Tasks.Select(task => EventTaskCounter.Of(task, result, skin)));
    }
}

/// <summary>Where the gold of a match comes from.</summary>
/// <param name="GoldByTimeSurvived">What everybody gets.</param>
/// <param name="GoldPerLeagueBonus">What the player's league adds.</param>
public sealed record GoldMetadata(
    int GoldByTimeSurvived, int GoldPerLeagueBonus, int GoldPerPrestigeBonus, int GoldPerVIPBonus, float LeagueMultiplier, float MultiplierPerPrestige, float MultiplierPerVIP)
{
    public int TotalGoldReceived => GoldByTimeSurvived + GoldPerLeagueBonus + GoldPerPrestigeBonus + GoldPerVIPBonus;

    /// <param name="caches">From before the match was booked: the titles of that time count.</param>
    public static GoldMetadata Of(MetagameCacheCollection caches, MatchEndedStruct match, string charId)
    {
        var (account, battle, now) = (caches.Account, caches.Account.Config.BattleConfig, caches.Clock.Now());
        var (league, trophies) = ((int)account.Player.Data.League, (int)(CharacterRules.Find(account, charId)?.Trophies ?? 0));
        var factor = battle.GetBaseGoldTimeFactor(account.IsEconomyGroupOne);
        var byTime = Math.Min((int)(factor * match.TimeSurvivedInSeconds), match.Gold);
        return new GoldMetadata(
            byTime, match.Gold - byTime,
            account.Config.PrestigeConfig.GetGoldBattleBonusForScore(trophies, match.Gold),
            SubscriptionRules.GetBonusGold(account, match.Gold, now),
            factor > 0 ? battle.GetGoldTimeFactor(league, account.IsEconomyGroupOne) / factor : 1,
            account.Config.PrestigeConfig.GetGoldBattleBoostForScore(trophies) + 1,
            caches.SubscriptionCache.SubscriptionBonusMultiplier);
    }
}
