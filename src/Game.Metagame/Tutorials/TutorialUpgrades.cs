using Game.Account.Characters;
using Game.Metagame.Characters;
using Player = Game.Metagame.Players.Player;

namespace Game.Metagame.Tutorials;

/// <summary>What the player has bought for his animal before he had an account, he buys again on his first server, which has taken over the gold for it.</summary>
public sealed partial class TutorialUpgrades
{
    [Dependency] private partial Player Player { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameInventoryClient Client { get; }

    public async Task Redeem()
    {
        if (!Player.HasServerAccount || LocalTutorialPlayer.Find(Player) is not { BoughtUpgrades: { Length: > 0 } bought } tutorial)
            return;

        // Whatever comes in between, nobody pays twice.
        tutorial.BoughtUpgrades = [];
        LocalTutorialPlayer.SaveLocalPlayer(Player, tutorial);
        foreach (var name in bought)
        {
            if (Caches.Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(name) is { } level && UpgradeRules.CanBuy(Caches.Account, tutorial.SelectedCharId, level, Caches.Clock.Now()))
                await Client.UpgradeCharacterLevel(tutorial.SelectedCharId, level);
        }
    }
}
