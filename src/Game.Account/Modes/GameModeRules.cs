using Game.Account.AbTests;
using Game.Account.Routes;
using Game.Account.TrophyRoad;
using Protos;

namespace Game.Account.Modes;

/// <summary>Says what a player may play.</summary>
public static class GameModeRules
{
    /// <summary>The player's best league and what he has unlocked open a slot to him.</summary>
    public static bool IsOpen(PlayerAccount account, MetagameGameModeSlot slot)
    {
        var player = account.Player.Data;
        return !slot.IsLocked(account.Config.LeagueConfig.GetLeagueForScore((int)Math.Max(player.Trophies, player.MaxTrophies)), FeatureRules.IsUnlocked(account, slot.Requirements?.FeatureUnlocked));
    }

    /// <summary>A mode among those that the player is offered.</summary>
    /// <exception cref="RequestException">There is no such mode, or it is still closed to him.</exception>
    public static DataGameMode Find(PlayerAccount account, string modeKey)
    {
        var slot = account.Config.GameModeConfig.GetSlots(account.GetGameSlotsAbGroup()).FirstOrDefault(slot => slot.FindGameMode(modeKey) != null)
            ?? throw new RequestException(QuenzaCodes.NotFound, $"There is no game mode {modeKey}.");
        return IsOpen(account, slot) ? slot.FindGameMode(modeKey)! : throw new RequestException(QuenzaCodes.PreconditionFailed, $"The player may not play {modeKey} yet.");
    }
}
