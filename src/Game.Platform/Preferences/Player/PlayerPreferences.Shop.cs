using Google.Protobuf;
using Protos;

namespace Game.Platform.Preferences;

/// <summary>Purchases, pending rewards, and subscriptions.</summary>
public static partial class PlayerPreferences
{
    /// <summary>The first day on which the player received play money, in days since 1970.</summary>
    [OfPlayer("FirstDayOfPocketMoney", -1)] public static partial int FirstDayOfPocketMoney { get; set; }

    [OfPlayer("SpentPocketMoney")] public static partial int SpentPocketMoney { get; set; }

    /// <summary>The total number of coins that the player has spent.</summary>
    [OfPlayer("SoftSpenditure")] public static partial int SoftExpenditure { get; set; }

    [OfPlayer("HasPendingPreReg")] public static partial bool HasPendingPreReg { get; }
    [OfPlayer("HasPendingAdsReward")] public static partial bool HasPendingAdsReward { get; set; }
    [OfPlayer("HasPendingLuckySpinReward")] public static partial bool HasPendingLuckySpinReward { get; set; }
    [OfPlayer("HasPendingLiveopsSpinReward")] public static partial bool HasPendingLiveopsSpinReward { get; set; }
    [OfPlayer("ShouldShowGroupOneEconomyPopup", true)] public static partial bool ShouldShowGroupOneEconomyPopup { get; set; }
    [OfPlayer("HasShownUniqueOpportunity")] public static partial bool HasShownUniqueOpportunity { get; set; }
    [OfPlayer("PlayedPiggyBankFullAnimation")] public static partial bool PlayedPiggyBankFullAnimation { get; set; }
    [OfPlayer("ShouldPlayPiggyBankFullAnimation")] public static partial bool ShouldPlayPiggyBankFullAnimation { set; }
    [OfPlayer("HasShownSubscriptionTutorial")] public static partial bool HasShownSubscriptionTutorial { get; set; }
    [OfPlayer("LastSeenSubscriptionOnHoldPopup")] public static partial int LastSeenSubscriptionOnHoldPopup { get; set; }
    [OfPlayer("ShouldRemindSubscriptionOnHold", true)] public static partial bool ShouldRemindSubscriptionOnHold { get; set; }

    /// <summary>The day of the year on which the benefits of the play pass were last shown.</summary>
    [OfPlayer("google_play_pass_last_day_popup", -1)] public static partial int LastDayOfPlayPassPopup { get; set; }

    /// <summary>Whether the player has switched off the warning before drawing a chest's rewards again.</summary>
    [OfPlayer("ReRollWarning")] public static partial bool DrawsAgainUnwarned { get; set; }

    /// <summary>Whether the player has switched off the warning before a repeated draw that costs something.</summary>
    [OfPlayer("ReRollWarningPaid")] public static partial bool PaysToDrawAgainUnwarned { get; set; }

    /// <summary>The spin that was requested from the server and is unanswered, as JSON.</summary>
    [OfPlayer("UnansweredLiveopsSpin")] public static partial string UnansweredLiveopsSpin { get; set; }

    [OfPlayer("PendingLiveopsSpinReward")] private static partial string PendingSpinReward { get; set; }
    [OfPlayer("LastTimeInPurchaseView", IsSavedLater = true)] private static partial int LastTimeInPurchaseView { get; set; }

    /// <summary>The reward of a wheel that the player has not received yet; none if there is none.</summary>
    public static Reward? PendingLiveopsSpinReward
    {
        get => PendingSpinReward is { Length: > 0 } text ? JsonParser.Default.Parse<Reward>(text) : null;
        set => PendingSpinReward = value == null ? "" : JsonFormatter.Default.Format(value);
    }

    public static int GetLastTimeInPurchaseViewTimestamp() => LastTimeInPurchaseView;

    public static void SetLastTimeInPurchaseViewTimestamp(int timestamp) => LastTimeInPurchaseView = timestamp;
}
