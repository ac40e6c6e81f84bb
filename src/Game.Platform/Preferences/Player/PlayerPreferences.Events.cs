using System.Globalization;
using Game.Platform.Sound;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Platform.Preferences;

/// <summary>Live events, collections, the battle pass and seasonal currencies.</summary>
public static partial class PlayerPreferences
{
    [OfPlayer("LastSeenMailboxRewardsRemainderTimestamp")] public static partial int LastSeenEventRewardsRemainderTimestamp { get; set; }
    [OfPlayer("LiveEventsRewards", IsSavedLater = true)] public static partial int AvailableLiveEventsRewards { get; set; }

    /// <summary>
    /// The end of the last coin rush that was announced to the player, in Unix seconds. It identifies a promotion, since there are several over time.
    /// </summary>
    [OfPlayer("WasCoinRushExpirationShown")] public static partial long ShownCoinRush { get; set; }

    /// <inheritdoc cref="ShownCoinRush"/>
    [OfPlayer("WasUpgradeManiaExpirationShown")] public static partial long ShownUpgradeMania { get; set; }

    /// <inheritdoc cref="ShownCoinRush"/>
    [OfPlayer("WasReRollExpirationShown")] public static partial long ShownReRoll { get; set; }

    /// <summary>The time at which the last road of ads that the player has seen began.</summary>
    [OfPlayer("SeenAdsRoad")] public static partial long SeenAdsRoad { get; set; }

    [OfPlayer("LastTimeSeenSeasonalCurrencyExpirationWarning", IsSavedLater = true)] public static partial int LastTimeSeenSeasonalCurrencyExpirationWarning { get; set; }
    [OfPlayer("LastTimeRememberedEvent", IsSavedLater = true)] public static partial int LastTimeRememberedEvent { get; set; }
    [OfPlayer("LastSagaMapRulesPopupShown")] public static partial long LastSagaMapRulesPopupShown { get; set; }
    [OfPlayer("HasSeenBlastOnboarding")] public static partial bool HasSeenBlastOnboarding { get; set; }
    [OfPlayer("HasSeenHealthKitIntroduction")] public static partial bool HasSeenHealthKitIntroduction { get; set; }

    /// <summary>The rewards that the player has claimed on the saga map, for the report at its end.</summary>
    [OfPlayer("saga_map_rewards_collected")] public static partial string SagaMapRewards { get; set; }

    /// <summary>The league and season in which the player last opened the battle pass.</summary>
    [OfPlayer("battle_pass_by_league_season")] public static partial string LastSeenBattlePass { get; set; }

    /// <summary>A battle pass, and the score that the player last saw in it.</summary>
    [OfPlayer("battle_pass_score_seen")] public static partial string LastSeenBattlePassScore { get; set; }

    [OfPlayer("CollectionsPopupViewed")] private static partial bool HasOpenedCollections { get; set; }
    [OfPlayer("HasSeenTowerOfFortunePopup")] private static partial int DayOfTowerOfFortunePopup { get; set; }

    /// <summary>The index of the door in the tower at which the player met the guard, from 0; negative for none.</summary>
    [OfPlayer("ToFStoredGuardDoor", -1)] public static partial int TowerGuardDoor { get; set; }

    /// <summary>When the player switched off the question before giving up in the tower, in Unix seconds; empty for never.</summary>
    [OfPlayer("tof_snooze_exit_confirmation_popup")] public static partial string TowerExitSnooze { get; set; }

    /// <summary>The id of the player's climb in analytics.</summary>
    [OfPlayer("ToFPlaythroughId")] public static partial string TowerPlaythrough { get; set; }

    [OfPlayer("PlayerSpecialCurrencies")] private static partial string SpecialCurrencies { get; set; }

    public static bool FirstTimeOpeningCollections
    {
        get => !HasOpenedCollections;
        set => HasOpenedCollections = !value;
    }

    /// <summary>The number of new cards in each album.</summary>
    public static Dictionary<int, int> GetCollectionAlbumNews() => GetObject<Dictionary<int, int>>(AlbumNews());

    public static void SetCollectionAlbumNews(Dictionary<int, int> value) => SetObject(AlbumNews(), value);

    /// <summary>Whether the player has seen the tower's popup today.</summary>
    public static bool CheckHasSeenTowerOfFortunePopup() => DayOfTowerOfFortunePopup == Today;

    public static void SetHasSeenTowerOfFortunePopup() => DayOfTowerOfFortunePopup = Today;

    /// <summary>The player's seasonal currencies; null, not an empty list, if nothing was ever stored.</summary>
    public static List<SeasonalCurrency>? GetPlayerSpecialCurrencies() =>
        SpecialCurrencies is { Length: > 0 } text ? [.. text.Split('|').Select(ReadCurrency).OfType<SeasonalCurrency>()] : null;

    public static void SetPlayerSpecialCurrencies(IEnumerable<SeasonalCurrency> currencies) =>
        SpecialCurrencies = string.Join('|', currencies.Select(static currency =>
            string.Create(CultureInfo.InvariantCulture, $"{currency.Name}:{currency.Amount}:{currency.ExpireDate?.Seconds ?? 0}")));

    [OfPlayer("CollectionAlbumNewsCount")] private static partial string AlbumNews();

    private static SeasonalCurrency? ReadCurrency(string text) =>
        text.Split(':') is [var name, var amount, var expiry]
        && int.TryParse(amount, CultureInfo.InvariantCulture, out var owned)
        && long.TryParse(expiry, CultureInfo.InvariantCulture, out var seconds)
            ? new SeasonalCurrency { Name = name, Amount = owned, ExpireDate = new Timestamp { Seconds = seconds } }
            : null;
}
