using Game.Account.AbTests;
using Game.Account.Shop;
using Protos;

namespace Game.Account.Events;

/// <summary>Chooses the pictures of chests, tokens and similar things for an event or a season.</summary>
public static class SeasonalArtRules
{
    /// <summary>The name of the pictures that are used all year.</summary>
    public const string Default = "default";

    /// <summary>The name of the current pictures: those of a running crate event, else of
    /// the promotion with the highest priority or of the player's A/B group.</summary>
    public static string GetGroup(PlayerAccount account, long now)
    {
        if (account.Get<GetPlayerCrateEventsAnswer>().Data.PlayerCrateEvents.FirstOrDefault(crates => (long)crates.StartsAt <= now && now < (long)crates.EndsAt) is { } running)
            return running.IconAsset;

        return account.IsAbTestFeatureOn("asset_group_from_metagame_liveops_promos") ? GetGroupOfPromotions(account, now) : account.GetAbTestGroupByKey("asset_group");
    }

    private static string GetGroupOfPromotions(PlayerAccount account, long now)
    {
        var promos = account.Get<LiveopsPromos>().Data;
        var candidates = promos.CratePromosInstances.Select(static promo => (promo.AssetGroup, promo.AssetGroupPriority, promo.StartTime, promo.EndTime));
        if (promos.CharTokensInChestsMultiplierInstance is { } tokens)
            candidates = candidates.Append((tokens.AssetGroup, tokens.AssetGroupPriority, tokens.StartTime, tokens.EndTime));

        // If priorities are equal, the first promotion wins.
        return candidates.Where(promo => promo.AssetGroupPriority > 0 && PromotionRules.IsWithin(promo.StartTime, promo.EndTime, now))
            .OrderByDescending(static promo => promo.AssetGroupPriority).Select(static promo => promo.AssetGroup).FirstOrDefault(Default);
    }
}
