using Game.Account.TrophyRoad;
using Protos;

namespace Game.Metagame.TrophyRoad;

/// <summary>The features that the player has unlocked.</summary>
public sealed class MetagameUnlockedFeaturesCache(MetagameCacheCollection caches) : MetagameCache<MetagameUnlockedFeaturesCache, DataUnlockedFeatures>(caches)
{
    /// <summary>The number of unlocked features.</summary>
    public int Count => Data.Features.Count(static feature => feature.Value);

    /// <param name="trophiesRequiredToUnlock">The trophies at which the trophy road unlocks
    /// the feature; -1 if it does not, or if the feature needs no unlocking.</param>
    public bool IsFeatureEnabled(string? featureName, out int trophiesRequiredToUnlock)
    {
        trophiesRequiredToUnlock = featureName != null && Data.Features.ContainsKey(featureName) ? FeatureRules.GetRequiredTrophies(Account, featureName) : -1;
        return IsFeatureEnabled(featureName);
    }

    public bool IsFeatureEnabled(string? featureName) => FeatureRules.IsUnlocked(Account, featureName);

    public void UnlockFeature(string featureName) => FeatureRules.Unlock(Account, featureName);
}
