using Game.Account.Rewards;
using Protos;

namespace Game.Account.Shop;

/// <summary>A product that the server sells to one player for a while, often for less.</summary>
/// <param name="Bundle">Its kind, of <see cref="OfferBundles"/>; none of an offer that came by itself.</param>
/// <param name="Expiration">In Unix seconds.</param>
public sealed record MetagameOffer(PlayerAccount Account, DataOffer DataOffer, string Bundle, long Expiration)
{
    private const string WeeklyChar = "weekly_char";

    public ShopProduct OfferProduct => new(Account, DataOffer.Product, "") { Deal = DataOffer, Offer = this };
    public string ItemKey => DataOffer.Product?.Key ?? "";

    /// <summary>Above 1, how many times the price it is worth.</summary>
    public float Value => DataOffer.Value;

    public float Priority => DataOffer.Priority;
    public bool HasEnvironmentalImpact => DataOffer.Impact is { Amount: > 0 };
    public bool IsWeeklyCharOffer => DataOffer.SegmentationID.StartsWith(WeeklyChar, StringComparison.Ordinal);

    /// <summary>Gives a character that is not known before.</summary>
    public bool IsCharacterGacha => DataOffer.Product?.Rewards.Any(static reward => reward.UseRandomCharacterAsset) == true;

    /// <summary>The live-ops action that has brought the offer; none of most.</summary>
    public string ContextualOfferId { get; init; } = "";

    /// <summary>The seconds left; below zero once the offer has ended.</summary>
    public long GetTimeRemaining(long now) => Expiration - now;

    /// <summary>The player has no use for the offer any more.</summary>
    public bool IsRemoved(long now) => !OfferRules.IsOfUse(Account, OfferProduct.Rewards, now);

    /// <summary>Names the offer in reports.</summary>
    public string GetOfferUniqueName(string testGroup) =>
        DataOffer.SegmentationID is { Length: > 0 } segmentation ? segmentation
        : OfferProduct.GetProductUniqueTitle(testGroup) is { Length: > 0 } title ? title
        : OfferProduct.GetProductRewardsTitle();

    public override string ToString() => DataOffer.Product?.Id ?? "";
}
