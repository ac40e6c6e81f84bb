using Google.Protobuf;
using Protos;

namespace Game.Platform.Preferences;

/// <summary>Purchases, rewards that wait, and subscriptions.</summary>
public static partial class PlayerPreferences
{
    /// <summary>The coins that the player has ever spent.</summary>
    public static int SoftExpenditure
    {
        get => GetInt("SoftSpenditure", 0);
        set => SetInt("SoftSpenditure", value);
    }

    public static bool HasPendingPreReg => IsSet("HasPendingPreReg");

    public static bool HasPendingAdsReward
    {
        get => IsSet("HasPendingAdsReward");
        set => SetFlag("HasPendingAdsReward", value);
    }

    public static bool HasPendingLuckySpinReward
    {
        get => IsSet("HasPendingLuckySpinReward");
        set => SetFlag("HasPendingLuckySpinReward", value);
    }

    public static bool HasPendingLiveopsSpinReward
    {
        get => IsSet("HasPendingLiveopsSpinReward");
        set => SetFlag("HasPendingLiveopsSpinReward", value);
    }

    /// <summary>None while nothing waits.</summary>
    public static Reward? PendingLiveopsSpinReward
    {
        get => GetString("PendingLiveopsSpinReward", "") is { Length: > 0 } text ? JsonParser.Default.Parse<Reward>(text) : null;
        set => SetString("PendingLiveopsSpinReward", value == null ? "" : JsonFormatter.Default.Format(value));
    }

    public static bool ShouldShowGroupOneEconomyPopup
    {
        get => IsSet("ShouldShowGroupOneEconomyPopup", defaultValue: true);
        set => SetFlag("ShouldShowGroupOneEconomyPopup", value);
    }

    public static bool HasShownUniqueOpportunity
    {
        get => IsOne("HasShownUniqueOpportunity");
        set => SetFlag("HasShownUniqueOpportunity", value);
    }

    public static bool PlayedPiggyBankFullAnimation
    {
        get => IsOne("PlayedPiggyBankFullAnimation");
        set => SetFlag("PlayedPiggyBankFullAnimation", value);
    }

    public static bool ShouldPlayPiggyBankFullAnimation
    {
        set => SetFlag("ShouldPlayPiggyBankFullAnimation", value);
    }

    public static bool HasShownSubscriptionTutorial => IsOne("HasShownSubscriptionTutorial");

    public static int LastSeenSubscriptionOnHoldPopup
    {
        get => GetInt("LastSeenSubscriptionOnHoldPopup", 0);
        set => SetInt("LastSeenSubscriptionOnHoldPopup", value);
    }

    public static bool ShouldRemindSubscriptionOnHold
    {
        get => IsSet("ShouldRemindSubscriptionOnHold", defaultValue: true);
        set => SetFlag("ShouldRemindSubscriptionOnHold", value);
    }

    public static int GetLastTimeInPurchaseViewTimestamp() => GetInt("LastTimeInPurchaseView", 0);

    /// <summary>Reaches the disk with the next save.</summary>
    public static void SetLastTimeInPurchaseViewTimestamp(int timestamp) => Store.SetInt("LastTimeInPurchaseView", timestamp);
}
