using Game.Account.Rewards;
using Protos;

namespace Game.Account.Shop;

/// <summary>A product that is offered to one player for a limited time, often at a lower price.</summary>
/// <param name="Bundle">One of the <see cref="OfferBundles"/>; empty for an offer that was requested singly.</param>
/// <param name="Expiration">Unix seconds.</param>
public sealed record MetagameOffer(PlayerAccount Account, DataOffer DataOffer, string Bundle, long Expiration)
{
    private const string WeeklyChar = "weekly_char";

    public ShopProduct OfferProduct => new(Account, DataOffer.Product, "") { Deal = DataOffer, Offer = this };
    public string ItemKey => DataOffer.Product?.Key ?? "";

    /// <summary>How many times its price the offer is worth, if above 1.</summary>
    public float Value => DataOffer.Value;

    public float Priority => DataOffer.Priority;
    public bool HasEnvironmentalImpact => DataOffer.Impact is { Amount: > 0 };
    public bool IsWeeklyCharOffer => DataOffer.SegmentationID.StartsWith(WeeklyChar, StringComparison.Ordinal);

    /// <summary>True if the offer contains a random character.</summary>
    public bool IsCharacterGacha => DataOffer.Product?.Rewards.Any(static reward => reward.UseRandomCharacterAsset) == true;

    /// <summary>The id of the live-ops action that has brought the offer; usually empty.</summary>
    public string ContextualOfferId { get; init; } = "";

    /// <summary>The seconds left; negative once the offer has ended.</summary>
    public long GetTimeRemaining(long now) => Expiration - now;

    /// <summary>True if the player can no longer use the offer.</summary>
    public bool IsRemoved(long now) => !OfferRules.IsOfUse(OfferProduct, now);

    /// <summary>The offer's name in analytics.</summary>
    public string GetOfferUniqueName(string testGroup) =>
        DataOffer.SegmentationID is { Length: > 0 } segmentation ? segmentation
        : OfferProduct.GetProductUniqueTitle(testGroup) is { Length: > 0 } title ? title
        : OfferProduct.GetProductRewardsTitle();

    public override string ToString() => DataOffer.Product?.Id ?? "";
}
