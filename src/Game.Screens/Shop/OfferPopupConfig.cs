using Game.Platform.RemoteSettings;

namespace Game.Screens.Shop;

/// <summary>Remote settings for how often offers may open by themselves.</summary>
public sealed record OfferPopupConfig
{
    public static OfferPopupConfig Current => RemoteConfig.Get<OfferPopupConfig>("OfferPopupConfig");

    /// <summary>Whether urgent offers may open before others.</summary>
    public bool HighPriorityOfferPopupEnabled { get; init; }

    /// <summary>Whether offers also open if the player has already seen them in the shop.</summary>
    public bool IgnoreOfferSeenInStore { get; init; }

    public int MaxOfferPopupsPerDay { get; init; } = int.MaxValue;

    /// <summary>The limit for one run of the game.</summary>
    public int MaxOfferPopupsPerSession { get; init; } = 1;
}
