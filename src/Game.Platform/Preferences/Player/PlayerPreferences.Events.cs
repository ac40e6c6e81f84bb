using System.Globalization;
using Game.Platform.Sound;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Platform.Preferences;

/// <summary>Live events, collections, the battle pass and the currencies of a season.</summary>
public static partial class PlayerPreferences
{
    [OfPlayer("LastSeenMailboxRewardsRemainderTimestamp")] public static partial int LastSeenEventRewardsRemainderTimestamp { get; set; }
    [OfPlayer("LiveEventsRewards", IsSavedLater = true)] public static partial int AvailableLiveEventsRewards { get; set; }

    /// <summary>When the last coin rush ends of which the player was told, in Unix seconds. They come again and again, as the two promotions below do.</summary>
    [OfPlayer("WasCoinRushExpirationShown")] public static partial long ShownCoinRush { get; set; }

    /// <inheritdoc cref="ShownCoinRush"/>
    [OfPlayer("WasUpgradeManiaExpirationShown")] public static partial long ShownUpgradeMania { get; set; }

    /// <inheritdoc cref="ShownCoinRush"/>
    [OfPlayer("WasReRollExpirationShown")] public static partial long ShownReRoll { get; set; }

    [OfPlayer("LastTimeSeenSeasonalCurrencyExpirationWarning", IsSavedLater = true)] public static partial int LastTimeSeenSeasonalCurrencyExpirationWarning { get; set; }
    [OfPlayer("LastTimeRememberedEvent", IsSavedLater = true)] public static partial int LastTimeRememberedEvent { get; set; }
    [OfPlayer("LastSagaMapRulesPopupShown")] public static partial long LastSagaMapRulesPopupShown { get; set; }
    [OfPlayer("HasSeenBlastOnboarding")] public static partial bool HasSeenBlastOnboarding { get; set; }
    [OfPlayer("HasSeenHealthKitIntroduction")] public static partial bool HasSeenHealthKitIntroduction { get; set; }

    /// <summary>What the player has fetched on the saga map, for the report at its end.</summary>
    [OfPlayer("saga_map_rewards_collected")] public static partial string SagaMapRewards { get; set; }

    /// <summary>For which league and season the player last saw the battle pass.</summary>
    [OfPlayer("battle_pass_by_league_season")] public static partial string LastSeenBattlePass { get; set; }

    /// <summary>A battle pass, and how far on it the player has seen himself.</summary>
    [OfPlayer("battle_pass_score_seen")] public static partial string LastSeenBattlePassScore { get; set; }

    [OfPlayer("CollectionsPopupViewed")] private static partial bool HasOpenedCollections { get; set; }
    [OfPlayer("HasSeenTowerOfFortunePopup")] private static partial int DayOfTowerOfFortunePopup { get; set; }

    /// <summary>The door of the tower behind which the guard has met the player, from 0; below that, none.</summary>
    [OfPlayer("ToFStoredGuardDoor", -1)] public static partial int TowerGuardDoor { get; set; }

    /// <summary>When the player asked not to be asked any more before he gives up in the tower, in Unix seconds; empty if he did not.</summary>
    [OfPlayer("tof_snooze_exit_confirmation_popup")] public static partial string TowerExitSnooze { get; set; }

    /// <summary>Names the player's climb in reports.</summary>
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

    /// <summary>Whether the player saw the tower's popup today.</summary>
    public static bool CheckHasSeenTowerOfFortunePopup() => DayOfTowerOfFortunePopup == Today;

    public static void SetHasSeenTowerOfFortunePopup() => DayOfTowerOfFortunePopup = Today;

    /// <summary>The player's seasonal currencies; none, not an empty list, when nothing was ever stored.</summary>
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
