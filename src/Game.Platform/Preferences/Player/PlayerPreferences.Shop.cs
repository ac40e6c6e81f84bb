using Google.Protobuf;
using Protos;

namespace Game.Platform.Preferences;

/// <summary>Purchases, rewards that wait, and subscriptions.</summary>
public static partial class PlayerPreferences
{
    /// <summary>Since when the player gets play money, in days since 1970.</summary>
    [OfPlayer("FirstDayOfPocketMoney", -1)] public static partial int FirstDayOfPocketMoney { get; set; }

    [OfPlayer("SpentPocketMoney")] public static partial int SpentPocketMoney { get; set; }

    /// <summary>The coins that the player has ever spent.</summary>
    [OfPlayer("SoftSpenditure")] public static partial int SoftExpenditure { get; set; }

    [OfPlayer("HasPendingPreReg")] public static partial bool HasPendingPreReg { get; }
    [OfPlayer("HasPendingAdsReward")] public static partial bool HasPendingAdsReward { get; set; }
    [OfPlayer("HasPendingLuckySpinReward")] public static partial bool HasPendingLuckySpinReward { get; set; }
    [OfPlayer("HasPendingLiveopsSpinReward")] public static partial bool HasPendingLiveopsSpinReward { get; set; }
    [OfPlayer("ShouldShowGroupOneEconomyPopup", true)] public static partial bool ShouldShowGroupOneEconomyPopup { get; set; }
    [OfPlayer("HasShownUniqueOpportunity")] public static partial bool HasShownUniqueOpportunity { get; set; }
    [OfPlayer("PlayedPiggyBankFullAnimation")] public static partial bool PlayedPiggyBankFullAnimation { get; set; }
    [OfPlayer("ShouldPlayPiggyBankFullAnimation")] public static partial bool ShouldPlayPiggyBankFullAnimation { set; }
    [OfPlayer("HasShownSubscriptionTutorial")] public static partial bool HasShownSubscriptionTutorial { get; }
    [OfPlayer("LastSeenSubscriptionOnHoldPopup")] public static partial int LastSeenSubscriptionOnHoldPopup { get; set; }
    [OfPlayer("ShouldRemindSubscriptionOnHold", true)] public static partial bool ShouldRemindSubscriptionOnHold { get; set; }

    /// <summary>The day of the year on which the player was last told of what his play pass brings.</summary>
    [OfPlayer("google_play_pass_last_day_popup", -1)] public static partial int LastDayOfPlayPassPopup { get; set; }

    /// <summary>The player wants no warning any more before he draws a chest's loot again.</summary>
    [OfPlayer("ReRollWarning")] public static partial bool DrawsAgainUnwarned { get; set; }

    /// <summary>The same, where it costs him something.</summary>
    [OfPlayer("ReRollWarningPaid")] public static partial bool PaysToDrawAgainUnwarned { get; set; }

    /// <summary>The spin that the server was asked for and has not answered, as JSON.</summary>
    [OfPlayer("UnansweredLiveopsSpin")] public static partial string UnansweredLiveopsSpin { get; set; }

    [OfPlayer("PendingLiveopsSpinReward")] private static partial string PendingSpinReward { get; set; }
    [OfPlayer("LastTimeInPurchaseView", IsSavedLater = true)] private static partial int LastTimeInPurchaseView { get; set; }

    /// <summary>None while nothing waits.</summary>
    public static Reward? PendingLiveopsSpinReward
    {
        get => PendingSpinReward is { Length: > 0 } text ? JsonParser.Default.Parse<Reward>(text) : null;
        set => PendingSpinReward = value == null ? "" : JsonFormatter.Default.Format(value);
    }

    public static int GetLastTimeInPurchaseViewTimestamp() => LastTimeInPurchaseView;

    public static void SetLastTimeInPurchaseViewTimestamp(int timestamp) => LastTimeInPurchaseView = timestamp;
}
