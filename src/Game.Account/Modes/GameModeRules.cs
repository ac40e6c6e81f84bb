using Game.Account.AbTests;
using Game.Account.Routes;
using Game.Account.TrophyRoad;
using Protos;

namespace Game.Account.Modes;

/// <summary>Says what a player may play.</summary>
public static class GameModeRules
{
    /// <summary>A mode may be asked for so many seconds around its turn: requests take a while, and clocks differ.</summary>
    private const int Tolerance = 30;

    /// <summary>The player's best league and what he has unlocked open a slot to him.</summary>
    public static bool IsOpen(PlayerAccount account, MetagameGameModeSlot slot)
    {
        var player = account.Player.Data;
        return !slot.IsLocked(account.Config.LeagueConfig.GetLeagueForScore((int)Math.Max(player.Trophies, player.MaxTrophies)), FeatureRules.IsUnlocked(account, slot.Requirements?.FeatureUnlocked));
    }

    /// <summary>A mode among those that the player is offered now.</summary>
    /// <exception cref="RequestException">There is no such mode, it is still closed to him, or others have their turn.</exception>
    public static DataGameMode Find(PlayerAccount account, string modeKey, long now) =>
        FindOpen(account, modeKey, now) ?? throw (FindSlot(account, modeKey) == null
            ? new RequestException(QuenzaCodes.NotFound, $"There is no game mode {modeKey}.")
            : new RequestException(QuenzaCodes.PreconditionFailed, $"The player may not play {modeKey} now."));

    /// <returns>None unless the player may play it now.</returns>
    public static DataGameMode? FindOpen(PlayerAccount account, string modeKey, long now)
    {
        if (FindSlot(account, modeKey) is not { } slot || !IsOpen(account, slot))
            return null;

        var mode = slot.FindGameMode(modeKey);
        return IsActive(now) || IsActive(now - Tolerance) || IsActive(now + Tolerance) ? mode : null;

        bool IsActive(long time) => slot.GetActiveGameMode(time)?.Spec == mode;
    }

    /// <summary>False for a mode that everybody plays from the first day on.</summary>
    public static bool IsEverNew(PlayerAccount account, string modeKey, long now) => FindSlot(account, modeKey)?.IsEverNew(now) == true;

    private static MetagameGameModeSlot? FindSlot(PlayerAccount account, string modeKey) =>
        account.Config.GameModeConfig.GetSlots(account.GetGameSlotsAbGroup()).FirstOrDefault(slot => slot.FindGameMode(modeKey) != null);
}
