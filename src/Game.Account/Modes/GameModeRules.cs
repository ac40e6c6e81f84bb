using Game.Account.AbTests;
using Game.Account.Routes;
using Game.Account.TrophyRoad;
using Protos;

namespace Game.Account.Modes;

/// <summary>Determines which game modes a player may play.</summary>
public static class GameModeRules
{
    /// <summary>Seconds before and after its time during which a mode is accepted, because requests take a while and clocks differ.</summary>
    private const int Tolerance = 30;

    /// <summary>True if the player's highest league and unlocked features allow a slot.</summary>
    public static bool IsOpen(PlayerAccount account, MetagameGameModeSlot slot)
    {
        var player = account.Player.Data;
        return !slot.IsLocked(account.Config.LeagueConfig.GetLeagueForScore((int)Math.Max(player.Trophies, player.MaxTrophies)), FeatureRules.IsUnlocked(account, slot.Requirements?.FeatureUnlocked));
    }

    /// <summary>Finds a mode that the player may play now.</summary>
    /// <exception cref="RequestException">The mode does not exist, is locked for the player, or is not active now.</exception>
    public static DataGameMode Find(PlayerAccount account, string modeKey, long now) =>
        FindOpen(account, modeKey, now) ?? throw (FindSlot(account, modeKey) == null
            ? new RequestException(QuenzaCodes.NotFound, $"There is no game mode {modeKey}.")
            : new RequestException(QuenzaCodes.PreconditionFailed, $"The player may not play {modeKey} now."));

    /// <returns>The mode; null if the player may not play it now.</returns>
    public static DataGameMode? FindOpen(PlayerAccount account, string modeKey, long now)
    {
        if (FindSlot(account, modeKey) is not { } slot || !IsOpen(account, slot))
            return null;

        var mode = slot.FindGameMode(modeKey);
        return IsActive(now) || IsActive(now - Tolerance) || IsActive(now + Tolerance) ? mode : null;

        bool IsActive(long time) => slot.GetActiveGameMode(time)?.Spec == mode;
    }

    /// <summary>False for a mode that all players have from the start, so that it never needs a mark as new.</summary>
    public static bool IsEverNew(PlayerAccount account, string modeKey, long now) => FindSlot(account, modeKey)?.IsEverNew(now) == true;

    private static MetagameGameModeSlot? FindSlot(PlayerAccount account, string modeKey) =>
        account.Config.GameModeConfig.GetSlots(account.GetGameSlotsAbGroup()).FirstOrDefault(slot => slot.FindGameMode(modeKey) != null);
}
