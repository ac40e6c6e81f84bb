/*
 * Puts a collection of skins into the carousel at home, and draws a card with a count and a web
 * picture. The promotion derives its values from one spec of the discount cache and from the
 * inventory. A tap opens no screen directly but sends one of two analytics events. In the card, a
 * changed badge address starts a download.
 */
using Engine.Ui;
using Game.Metagame.AbTests;
using Game.Metagame.Characters;
using Game.Metagame.Shop;
using Game.Platform.Clock;
using Game.Platform.Reporting;
using Game.Platform.Web;
using Game.Screens.Home;

namespace Game.Screens.Promotion;

/// <summary>Promotes a collection of skins, with the number that the player owns.</summary>
[Promotion(40)]
public sealed partial class SkinCollectionPromotion : IPromotion
{
    [Dependency] private partial MetagameScheduledDiscountCache Discounts { get; }
    [Dependency] private partial MetagameInventoryCache Inventory { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial HomeCalls Calls { get; }

    private readonly Derived<CollectionsMvpSpec?> _collection;

    public SkinCollectionPromotion() => _collection = new(() => Discounts.GetCollectionsMvpData());

    public bool IsOn => Discounts.IsCollectionsMvpAvailable;

    [Bind] public int Owned => Skins.Count(skin => Inventory.KeepsSkin(skin.Char, skin.Skin));
    [Bind] public int Total => Skins.Count;
    [Bind] public string Badge => _collection.Value?.BadgeUrl ?? "";
    /// <summary>
    /// A missing collection or an end time of zero gives the default date, which
    /// CountdownCardView.HasEnd reads as no countdown.
    /// </summary>
    [Bind] public DateTime Ends => _collection.Value is { EndTime: > 0 and var end } ? DateTimeExtensions.FromEpoch(end) : default;

    private IReadOnlyList<PromotedSkin> Skins => _collection.Value?.Skins ?? [];

    /// <summary>Sends an event to analytics. The remote rules react to it, for instance with a popup.</summary>
    public void Open()
    {
        Calls.AwaitPopup();
        // Without the check of Total, an empty collection would count as completed, since 0 equals
        // 0.
        Analytics.Send(Total > 0 && Owned == Total ? new Completed() : new Tapped());
    }

    [AnalyticsEvent("TriggerCollectionsMVP")] private sealed record Tapped;
    [AnalyticsEvent("TriggerCollectionsMvpComplete")] private sealed record Completed;
}

/// <summary>Shows how many skins of a collection the player owns, beside a picture from the web.</summary>
public sealed partial class SkinCollectionCardView : CountdownCardView
{
    [Dependency] private partial WebPictures Pictures { get; }

    [Bind] public partial int Owned { get; set; }
    [Bind] public partial int Total { get; set; }

    /// <summary>The picture's address.</summary>
    [Bind] public partial string Badge { get; set; } = "";

    [Bind] public partial Sprite? Picture { get; private set; }

    /// <summary>
    /// With 3 of 8 skins the text is "3/8", with 8 of 8 the localized one, and with an empty
    /// collection "0/0".
    /// </summary>
    [Bind] public string Count => Total > 0 && Owned == Total ? Localize("skin_collection_complete") : $"{Owned}/{Total}";

    partial void OnBadgeChanged()
    {
        // An empty address loads nothing and leaves the previous picture in place.
        if (Badge.Length > 0)
            Load(Badge).Forget();
    }

    private async Task Load(string address)
    {
        var picture = await Pictures.Load(address);
        // While the download ran, the card may have been destroyed or given another address. A
        // late answer for the old address must not replace the newer picture.
        if (this.Exists() && picture.Exists() && address == Badge)
            Picture = picture;
    }
}
