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

/// <summary>The result of a match for the player, whose rewards are in the account already.</summary>
/// <param name="Match">The result from the match server.</param>
/// <param name="CharId">The animal that the player has played.</param>
public sealed record SummaryScreenModel(string MatchId, MatchType MatchType, MatchEndedStruct Match, string CharId)
{
    /// <summary>The name of the player, animal or danger that beat the player; empty if the player has won.</summary>
    public string BeatenBy { get; init; } = "";

    /// <summary>The names of the people who have played in the player's team.</summary>
    public IReadOnlyList<string> Mates { get; init; } = [];

    /// <summary>The game mode of the match; null for matches that were not started from the play menu.</summary>
    public MetagameGameMode? LastMatchGameMode { get; init; }

    public GoldMetadata Gold { get; init; } = new(0, 0, 0, 0, 1, 1, 1);

    /// <summary>The seconds that the clock in the match has shown. Gold is paid for a longer time, which begins in the lobby.</summary>
    public int SecondsLasted { get; init; } = Match.TimeSurvivedInSeconds;

    /// <summary>Whether the match has brought less gold, since the player has reached the daily limit.</summary>
    public bool IsGoldOfDayWon { get; init; }

    /// <summary>The trophies that were really won or lost. Some losses are limited.</summary>
    public int TrophiesDelta { get; init; }

    /// <summary>The animal's trophies before the match.</summary>
    public int CharTrophies { get; init; }

    /// <summary>The animal's highest trophies of the season before the match.</summary>
    public int BestCharTrophies { get => Math.Max(field, CharTrophies); init; }

    /// <summary>The player's league before the match.</summary>
    public int League { get; init; }

    /// <summary>The stars for the next chest that the player had before the match.</summary>
    public int PreviousStars { get; init; }

    /// <summary>Whether a place for a chest was free when the match ended.</summary>
    public bool HadEmptyChestSlot { get; init; }

    /// <summary>The scores of all live events before the match, by the events' ids.</summary>
    public IReadOnlyDictionary<string, int> EventScores { get; init; } = new Dictionary<string, int>();

    /// <summary>The scores of all missions before the match, by the missions' ids.</summary>
    public IReadOnlyDictionary<string, int> MissionScores { get; init; } = new Dictionary<string, int>();

    /// <summary>The progress in the special event; null if there is none.</summary>
    public EventSummaryScreenModel? Event { get; init; }

    public int BattlePassPoints { get; init; }

    /// <summary>Whether the match has cost energy of the special event.</summary>
    public bool IsPayingEnergy { get; init; }

    /// <summary>The final score of two teams; null in other modes.</summary>
    public MatchOverview? Overview { get; init; }

    public bool IsDeathmatch => MatchType == MatchType.TeamDeathMatch;

    /// <summary>Whether the player has won. A deathmatch is won by the whole team.</summary>
    public bool HasWon => PlayerExitArgsExtensions.IsWinningPlace(Match.RankPosition, IsDeathmatch);

    public int BonusStars => Match.ChestUnitsBonus;

    /// <summary>The stars without the bonus.</summary>
    public int WonStars => Match.ChestUnitsGained - BonusStars;

    /// <summary>Whether the match has completed a chest, and there was a free place for it.</summary>
    public bool HasWonChest => Match.WonChest && HadEmptyChestSlot;

    /// <summary>Adds the rewards of a match to the account, and returns them with the state before.</summary>
    /// <param name="isCounted">Whether the account already contains the rewards, since the match was over for the player before the last login.</param>
    public static SummaryScreenModel Book(string matchId, MatchType type, MatchEndedStruct match, bool isCounted = false)
    {
        var caches = Runtime.Current.Get<MetagameCacheCollection>();
        var (account, charId) = (caches.Account, caches.InventoryCache.SelectedCharId);

        // A tutorial match always completes a chest. Further stars are dropped, since they would be left over in the player's first real account.
        if (type == MatchType.TutorialMatch && account.Config.ChestConfig.UnitsToGainMatchChest - caches.ChestCache.MatchChestUnits is > 0 and var missing)
        {
            var won = Math.Min(match.ChestUnitsGained - match.ChestUnitsBonus, missing);
            match = match with { ChestUnitsGained = (byte)missing, ChestUnitsBonus = (byte)(missing - won) };
        }

        var animal = CharacterRules.Find(account, charId);
        var before = new SummaryScreenModel(matchId, type, match, charId)
        {
            Gold = GoldMetadata.Of(caches, match, charId),
            IsGoldOfDayWon = !type.IsLocalMatch() && !type.IsTutorialMatch() && match.Gold < (int)(MatchGoldRules.GetTimeFactor(account) * match.TimeSurvivedInSeconds),
            CharTrophies = (int)(animal?.Trophies ?? 0),
            BestCharTrophies = (int)(animal?.SeasonMaxTrophies ?? 0),
            League = caches.PlayerCache.League,
            PreviousStars = caches.ChestCache.MatchChestUnits,
            HadEmptyChestSlot = caches.ChestCache.HasEmptyChestSlot,
            BattlePassPoints = caches.BattlePassRoadCache is { IsActive: true, IsCompleted: false } ? match.Kills * account.Config.BattlePassRoadConfig.PointsPerKill : 0,
            EventScores = caches.LiveOpsEventsCache.Events.ToDictionary(static evt => evt.Id, static evt => evt.Score),
            MissionScores = caches.MissionsCache.GetTodayMissions().ToDictionary(static mission => mission.Id, static mission => mission.Score),
            IsPayingEnergy = match.IsPayingEnergy,
        };
        if (isCounted)
        {
            var hadEmptySlot = !string.IsNullOrEmpty(match.Chest);
            return before with
            {
                CharTrophies = Math.Max(0, before.CharTrophies - match.TrophiesDelta),

                // If the match has raised the best, nobody knows the one before it any more.
                BestCharTrophies = before.BestCharTrophies > before.CharTrophies ? before.BestCharTrophies : 0,
                PreviousStars = hadEmptySlot ? account.Config.ChestConfig.UnitsToGainMatchChest - match.ChestUnitsGainNeeded : 0,
                HadEmptyChestSlot = hadEmptySlot,
                TrophiesDelta = match.TrophiesDelta,
                Event = before.FindEvent(caches),
            };
        }

        var energy = caches.PlayerCache.EventEnergyAmount;
        Runtime.Current.Get<MatchProgress>().Finish(before.Describe(), match.WonChest ? match.Chest : null, match.ChestSecondsToOpenOverride, match.GemsSpent);
        var summary = before.FindEvent(caches);
        if (summary is { IsEventMatch: true })
            new LiveEventReports().EndMatch(matchId, charId, before.CharTrophies, energy, summary.TotalMatchScore);

        return before with { Event = summary, TrophiesDelta = caches.PlayerCache.TrophiesDelta };
    }

    private EventSummaryScreenModel? FindEvent(MetagameCacheCollection caches)
    {
        // The event may have ended during a match that counts for it.
        if ((caches.LiveOpsEventsCache.SpecialEvent ?? (Match.IsPayingEnergy ? EventRules.FindSpecialOfMatch(caches.Account, caches.Clock.Now()) : null)) is not { } special)
            return null;

        var (result, skin) = (this.Describe(), $"{CharId}_{CharacterRules.Find(caches.Account, CharId)?.ActiveSkin ?? 0}");
        return EventSummaryScreenModel.Of(special, Match.IsPayingEnergy, special.Tasks.Select(task => EventTaskCounter.Of(task, result, skin)));
    }
}

/// <summary>The parts of a match's gold.</summary>
/// <param name="GoldByTimeSurvived">The gold for the time survived, which all players get.</param>
/// <param name="GoldPerLeagueBonus">The bonus of the player's league.</param>
public sealed record GoldMetadata(
    int GoldByTimeSurvived, int GoldPerLeagueBonus, int GoldPerPrestigeBonus, int GoldPerVIPBonus, float LeagueMultiplier, float MultiplierPerPrestige, float MultiplierPerVIP)
{
    public int TotalGoldReceived => GoldByTimeSurvived + GoldPerLeagueBonus + GoldPerPrestigeBonus + GoldPerVIPBonus;

    /// <param name="caches">The account before the match was added: the titles of that time count.</param>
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
