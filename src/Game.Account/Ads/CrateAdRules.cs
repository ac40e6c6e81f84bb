using System.Text.Json;
using Game.Account.Chests;
using Game.Account.Routes;

namespace Game.Account.Ads;

/// <summary>Lets players shorten the unlocking of chests by watching ads.</summary>
public static class CrateAdRules
{
    private const string Settings = "ads_speed_up_crate";
    private const int Minute = 60;

    /// <summary>The number of ads that can shorten the unlocking of a new chest.</summary>
    public static int GetMaxAds(PlayerAccount account, string chestType) => Math.Max(0, Read(account, "MaxAdsPerCrate", chestType));

    /// <summary>The minutes by which each ad shortens it.</summary>
    public static int GetMinutes(PlayerAccount account, string chestType) => Math.Max(0, Read(account, "Minutes", chestType));

    /// <summary>Shortens the chest that is unlocking, and the one queued behind it,
    /// by one ad. Does nothing if the chest has been unlocked meanwhile.</summary>
    /// <exception cref="RequestException">The chest is not unlocking, or its ads are used up.</exception>
    public static void SpeedUp(PlayerAccount account, int slot, long now)
    {
        if (ChestRules.Find(account, ChestType.MatchChest, slot)?.IsUnlocked(now) == true)
            return;

        if (ChestRules.FindUnlocking(account, now) is not { AdsLeft: > 0 } chest || chest.Slot != slot)
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"No ad shortens the unlocking of chest {slot}.");

        chest.Data.AdsLeft--;
        ChestRules.SpeedUp(account, GetMinutes(account, chest.Type) * Minute, now);
    }

    /// <summary>Reads a setting. The settings are JSON, stored as the name of the player's A/B group; a missing one is 0.</summary>
    private static int Read(PlayerAccount account, string list, string chestType)
    {
        try
        {
            using var settings = JsonDocument.Parse(account.GetAbTestGroupByKey(Settings));
            var found = settings.RootElement;
            foreach (var name in (string[])[list, $"{AdsRules.GetSegment(account)}", ChestNames.GetChestName(chestType)])
            {
                if (found.ValueKind != JsonValueKind.Object || !found.TryGetProperty(name, out found))
                    return 0;
            }

            return found.ValueKind == JsonValueKind.Number && found.TryGetInt32(out var number) ? number : 0;
        }
        catch (JsonException)
        {
            return 0;
        }
    }
}
