using Game.Account.TrophyRoad;
using Protos;

namespace Game.Metagame.TrophyRoad;

/// <summary>The features that the player has earned.</summary>
public sealed class MetagameUnlockedFeaturesCache(MetagameCacheCollection caches) : MetagameCache<MetagameUnlockedFeaturesCache, DataUnlockedFeatures>(caches)
{
    /// <summary>How many the player has.</summary>
    public int Count => Data.Features.Count(static feature => feature.Value);

    /// <param name="trophiesRequiredToUnlock">Where the trophy road opens the feature; -1 when it does not, or need not.</param>
    public bool IsFeatureEnabled(string? featureName, out int trophiesRequiredToUnlock)
    {
        trophiesRequiredToUnlock = featureName != null && Data.Features.ContainsKey(featureName) ? FeatureRules.GetRequiredTrophies(Account, featureName) : -1;
        return IsFeatureEnabled(featureName);
    }

    public bool IsFeatureEnabled(string? featureName) => FeatureRules.IsUnlocked(Account, featureName);

    public void UnlockFeature(string featureName) => FeatureRules.Unlock(Account, featureName);
}
