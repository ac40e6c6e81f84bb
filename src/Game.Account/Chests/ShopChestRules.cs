using Protos;

namespace Game.Account.Chests;

/// <summary>Stores chests that players have bought or received until they open them.</summary>
public static class ShopChestRules
{
    /// <summary>The limit for one reward. A larger number can only be a mistake in the configuration.</summary>
    private const int MaxChestsOfReward = 100;

    /// <summary>Adds chests of the player's league.</summary>
    public static void Add(PlayerAccount account, string type, int count)
    {
        for (var i = 0; i < Math.Min(count, MaxChestsOfReward); i++)
            account.Chests.Data.ShopChests.Add(new DataChest { Type = type, League = account.Player.Data.League, IsNew = true });

        account.Chests.Touch();
    }
}
