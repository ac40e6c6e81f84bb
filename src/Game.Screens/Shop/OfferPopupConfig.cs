using Game.Platform.RemoteSettings;

namespace Game.Screens.Shop;

/// <summary>How often offers may come up by themselves, as the remote settings say.</summary>
public sealed record OfferPopupConfig
{
    public static OfferPopupConfig Current => RemoteConfig.Get<OfferPopupConfig>("OfferPopupConfig");

    /// <summary>Urgent offers may come up before others.</summary>
    public bool HighPriorityOfferPopupEnabled { get; init; }

    /// <summary>Offers are announced although the player has had them before him in the shop.</summary>
    public bool IgnoreOfferSeenInStore { get; init; }

    public int MaxOfferPopupsPerDay { get; init; } = int.MaxValue;

    /// <summary>For one run of the game.</summary>
    public int MaxOfferPopupsPerSession { get; init; } = 1;
}
