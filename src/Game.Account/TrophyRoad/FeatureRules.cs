using Game.Account.AbTests;
using Protos;

namespace Game.Account.TrophyRoad;

/// <summary>Unlocks features of the game as players progress.</summary>
public static class FeatureRules
{
    /// <summary>True if the player has the feature. Features that the account does not list are open to everybody.</summary>
    public static bool IsUnlocked(PlayerAccount account, string? feature) => IsUnlocked(account.UnlockedFeatures.Data.Features, feature);

    /// <summary>True if a player with this list has the feature.</summary>
    /// <param name="features">The features that must be unlocked, and whether they are.</param>
    public static bool IsUnlocked(IDictionary<string, bool> features, string? feature) =>
        string.IsNullOrEmpty(feature) || !features.TryGetValue(feature, out var isUnlocked) || isUnlocked;

    /// <summary>The trophies at which the player's trophy road unlocks a feature; -1 if it does not.</summary>
    public static int GetRequiredTrophies(PlayerAccount account, string feature) =>
        account.Config.TrophyRoadConfig.GetUnlockedFeatureItem(feature, account.GetTrophyRoadRevampGroup())?.Trophies ?? -1;

    /// <summary>Unlocks a feature that is locked.</summary>
    public static void Unlock(PlayerAccount account, string feature)
    {
        if (!account.UnlockedFeatures.Data.Features.TryGetValue(feature, out var isUnlocked) || isUnlocked)
            return;

        account.UnlockedFeatures.Data.Features[feature] = true;
        account.UnlockedFeatures.Touch();
    }

    /// <summary>Unlocks the features of the player's league. On the new trophy road, its rewards unlock them instead.</summary>
    public static void UnlockByLeague(PlayerAccount account)
    {
        if (account.GetTrophyRoadRevampGroup() != "group_a")
            return;

        foreach (var feature in account.Config.TrophyRoadConfig.Features)
        {
            if (GetMinLeague(account, feature) is { } league && account.Player.Data.League >= league)
                Unlock(account, feature.Type);
        }
    }

    /// <summary>Adds all features that must be unlocked to the account, so that the client knows which ones are locked.</summary>
    public static void ListAll(PlayerAccount account)
    {
        var features = account.UnlockedFeatures.Data.Features;
        foreach (var type in account.Config.TrophyRoadConfig.Features.Select(static feature => feature.Type).Where(type => !features.ContainsKey(type)))
        {
            features.Add(type, GetRequiredTrophies(account, type) is >= 0 and var trophies && trophies <= account.Player.Data.TrophyRoadClaimed);
            account.UnlockedFeatures.Touch();
        }

        UnlockByLeague(account);
    }

    private static long? GetMinLeague(PlayerAccount account, ConfigTrophyRoadFeature feature)
    {
        var config = account.Config;
        return (feature.Category, feature.Type) switch
        {
            (MetagameTrophyRoadConfig.MetagameFeatureCategory, MetagameTrophyRoadConfig.ClanFeatureType) =>
                config.Source.ConfigClan is { } clan ? Math.Min(clan.MinLeagueToCreate, clan.MinPlayerLeague) : 0,
            (MetagameTrophyRoadConfig.MetagameFeatureCategory, MetagameTrophyRoadConfig.EventsFeatureType or MetagameTrophyRoadConfig.SagaMapFeatureType) => config.Source.ConfigEvents?.MinPlayerLeague ?? 0,
            (MetagameTrophyRoadConfig.GameModeFeatureCategory, var key) =>
                config.GameModeConfig.GetSlots(account.GetGameSlotsAbGroup()).FirstOrDefault(slot => slot.Key == key)?.Requirements?.MinLeague,
            _ => null,
        };
    }
}
