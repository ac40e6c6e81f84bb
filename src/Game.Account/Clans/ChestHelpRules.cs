using Game.Account.Chests;
using Game.Account.Events;
using Game.Account.Rewards;
using Game.Account.Routes;
using Protos;

namespace Game.Account.Clans;

/// <summary>Lets clan members shorten the unlocking of each other's chests.</summary>
public static class ChestHelpRules
{
    /// <summary>The id of the player's own request in the account. In the clan it has another id.</summary>
    public const string OwnRequest = "optimisticSelfChestRequest";

    /// <summary>The player's open request; null without one, or once the chest is unlocked.</summary>
    public static ChestHelpRequest? FindOwn(PlayerAccount account, long now) =>
        account.Player.Data.ActiveChestHelpRequest is { } wish && (ulong)now < wish.ExpiresAt && ChestRules.Find(account, ChestType.MatchChest, wish.Slot)?.IsUnlocking(now) == true ? wish : null;

    public static bool CanAsk(PlayerAccount account, int slot, long now) =>
        ClanRules.HasClan(account)
        && FindOwn(account, now) == null
        && ChestRules.Find(account, ChestType.MatchChest, slot) is { } chest && chest.IsUnlocking(now) && account.Config.ClanConfig.GetMaxHelps(chest.Type) > 0;

    /// <exception cref="RequestException">The chest is not unlocking, or the player already has an open request.</exception>
    public static void Ask(PlayerAccount account, int slot, long now)
    {
        if (!CanAsk(account, slot, now))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"Nobody can help with chest {slot}.");

        var chest = ChestRules.Find(account, ChestType.MatchChest, slot)!;
        account.Player.Data.ActiveChestHelpRequest = new ChestHelpRequest { Id = OwnRequest, PlayerId = account.Player.Data.Id, ChestType = chest.Type, ExpiresAt = chest.Data.UnlockTimestamp, Slot = slot };
        account.Player.Touch();
    }

    /// <summary>Shortens the unlocking of the player's chest after a clan member has helped.</summary>
    public static void Receive(PlayerAccount account, long now)
    {
        if (FindOwn(account, now) is not { } wish)
            return;

        using var _ = account.Hold();
        ChestRules.SpeedUp(account, account.Config.ClanConfig.GetTimeReducedPerHelp(wish.ChestType), now);
        wish.HelpsReceived++;
        account.Player.Touch();
        EventRules.HelpChest(account, "receive_help", 1, now);
    }

    /// <summary>Rewards the player for helping another clan member.</summary>
    public static void Give(PlayerAccount account, string chestType, long now)
    {
        using var _ = account.Hold();
        RewardRules.Earn(account, account.Config.ClanConfig.GetRewardsForSpeedUpHelp(chestType), now);
        EventRules.HelpChest(account, "send_help", 1, now);
    }
}
