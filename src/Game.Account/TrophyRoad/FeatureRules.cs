using Game.Account.AbTests;
using Protos;

namespace Game.Account.TrophyRoad;

/// <summary>Opens parts of the game to players as they get on.</summary>
public static class FeatureRules
{
    /// <summary>What no account lists is open to everybody.</summary>
    public static bool IsUnlocked(PlayerAccount account, string? feature) => IsUnlocked(account.UnlockedFeatures.Data.Features, feature);

    /// <summary>The same for somebody else.</summary>
    /// <param name="features">Those that he has to earn, and whether he has.</param>
    public static bool IsUnlocked(IDictionary<string, bool> features, string? feature) =>
        string.IsNullOrEmpty(feature) || !features.TryGetValue(feature, out var isUnlocked) || isUnlocked;

    /// <summary>The trophies at which the player's trophy road opens a feature; -1 when it does not.</summary>
    public static int GetRequiredTrophies(PlayerAccount account, string feature) =>
        account.Config.TrophyRoadConfig.GetUnlockedFeatureItem(feature, account.GetTrophyRoadRevampGroup())?.Trophies ?? -1;

    /// <summary>Opens a feature that is closed.</summary>
    public static void Unlock(PlayerAccount account, string feature)
    {
        if (!account.UnlockedFeatures.Data.Features.TryGetValue(feature, out var isUnlocked) || isUnlocked)
            return;

        account.UnlockedFeatures.Data.Features[feature] = true;
        account.UnlockedFeatures.Touch();
    }

    /// <summary>Opens what the player's league opens. On the newer trophy road, its rewards do that.</summary>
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

    /// <summary>Lists the features that have to be earned, so that the player's program knows what is closed.</summary>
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
