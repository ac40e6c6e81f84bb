using System.Globalization;
using Game.Platform.Sound;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Platform.Preferences;

/// <summary>Live events, collections and the currencies of a season.</summary>
public static partial class PlayerPreferences
{
    public static bool FirstTimeOpeningCollections
    {
        get => !IsSet("CollectionsPopupViewed");
        set => SetFlag("CollectionsPopupViewed", !value);
    }

    public static int LastSeenEventRewardsRemainderTimestamp
    {
        get => GetInt("LastSeenMailboxRewardsRemainderTimestamp", 0);
        set => SetInt("LastSeenMailboxRewardsRemainderTimestamp", value);
    }

    /// <summary>Reaches the disk with the next save.</summary>
    public static int AvailableLiveEventsRewards
    {
        get => GetInt("LiveEventsRewards", 0);
        set => Store.SetInt("LiveEventsRewards", value);
    }

    public static bool WasCoinRushExpirationShown
    {
        get => IsOne("WasCoinRushExpirationShown");
        set => SetFlag("WasCoinRushExpirationShown", value);
    }

    public static bool WasUpgradeManiaExpirationShown
    {
        get => IsOne("WasUpgradeManiaExpirationShown");
        set => SetFlag("WasUpgradeManiaExpirationShown", value);
    }

    public static bool WasReRollExpirationShown
    {
        get => IsOne("WasReRollExpirationShown");
        set => SetFlag("WasReRollExpirationShown", value);
    }

    /// <summary>Reaches the disk with the next save.</summary>
    public static int LastTimeSeenSeasonalCurrencyExpirationWarning
    {
        get => GetInt("LastTimeSeenSeasonalCurrencyExpirationWarning", 0);
        set => Store.SetInt("LastTimeSeenSeasonalCurrencyExpirationWarning", value);
    }

    /// <summary>Reaches the disk with the next save.</summary>
    public static int LastTimeRememberedEvent
    {
        get => GetInt("LastTimeRememberedEvent", 0);
        set => Store.SetInt("LastTimeRememberedEvent", value);
    }

    public static long LastSagaMapRulesPopupShown
    {
        get => GetLong("LastSagaMapRulesPopupShown", 0);
        set => SetLong("LastSagaMapRulesPopupShown", value);
    }

    public static bool HasSeenBlastOnboarding
    {
        get => IsOne("HasSeenBlastOnboarding");
        set => SetFlag("HasSeenBlastOnboarding", value);
    }

    public static bool HasSeenHealthKitIntroduction
    {
        get => IsOne("HasSeenHealthKitIntroduction");
        set => SetFlag("HasSeenHealthKitIntroduction", value);
    }

    /// <summary>The number of new cards in each album.</summary>
    public static Dictionary<int, int> GetCollectionAlbumNews() => GetObject<Dictionary<int, int>>("CollectionAlbumNewsCount");

    public static void SetCollectionAlbumNews(Dictionary<int, int> value) => SetObject("CollectionAlbumNewsCount", value);

    /// <summary>Whether the player saw the tower's popup today.</summary>
    public static bool CheckHasSeenTowerOfFortunePopup() => GetInt("HasSeenTowerOfFortunePopup", 0) == Today;

    public static void SetHasSeenTowerOfFortunePopup() => SetInt("HasSeenTowerOfFortunePopup", Today);

    /// <summary>The player's seasonal currencies; none, not an empty list, when nothing was ever stored.</summary>
    public static List<SeasonalCurrency>? GetPlayerSpecialCurrencies()
    {
        var text = GetString("PlayerSpecialCurrencies", "");
        return text.Length == 0 ? null : [.. text.Split('|').Select(ReadCurrency).OfType<SeasonalCurrency>()];
    }

    public static void SetPlayerSpecialCurrencies(IEnumerable<SeasonalCurrency> currencies) =>
        SetString("PlayerSpecialCurrencies", string.Join('|', currencies.Select(static currency =>
            string.Create(CultureInfo.InvariantCulture, $"{currency.Name}:{currency.Amount}:{currency.ExpireDate?.Seconds ?? 0}"))));

    private static SeasonalCurrency? ReadCurrency(string text) =>
        text.Split(':') is [var name, var amount, var expiry]
        && int.TryParse(amount, CultureInfo.InvariantCulture, out var owned)
        && long.TryParse(expiry, CultureInfo.InvariantCulture, out var seconds)
            ? new SeasonalCurrency { Name = name, Amount = owned, ExpireDate = new Timestamp { Seconds = seconds } }
            : null;
}
