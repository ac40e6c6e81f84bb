using Game.Account.Characters;
using Game.Metagame.Characters;
using Player = Game.Metagame.Players.Player;

namespace Game.Metagame.Tutorials;

/// <summary>Buys the upgrades of the tutorial again on the player's first real server, with the gold that was refunded for them.</summary>
public sealed partial class TutorialUpgrades
{
    [Dependency] private partial Player Player { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameInventoryClient Client { get; }

    public async Task Redeem()
    {
        if (!Player.HasServerAccount || LocalTutorialPlayer.Find(Player) is not { BoughtUpgrades: { Length: > 0 } bought } tutorial)
            return;

        // Clear the list first, so that nothing is bought twice if the program ends in between.
        tutorial.BoughtUpgrades = [];
        LocalTutorialPlayer.SaveLocalPlayer(Player, tutorial);
        foreach (var name in bought)
        {
            if (Caches.Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(name) is { } level && UpgradeRules.CanBuy(Caches.Account, tutorial.SelectedCharId, level, Caches.Clock.Now()))
                await Client.UpgradeCharacterLevel(tutorial.SelectedCharId, level);
        }
    }
}
