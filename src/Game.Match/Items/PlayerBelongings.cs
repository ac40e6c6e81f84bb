using Game.Account.Items;
using Game.Account.Prestige;
using Game.Match.Players;

namespace Game.Match.Items;

/// <summary>Gives players what they bring into a match: their items, weapon upgrades and the handicap of their prestige.</summary>
public sealed partial class PlayerBelongings
{
    [Dependency] private partial MetagameItemConfig ItemConfig { get; }
    [Dependency] private partial MetagamePrestigeConfig PrestigeConfig { get; }

    /// <summary>The server and each client do this; only the first time counts.</summary>
    public void Give(PlayerController player)
    {
        if (player.Profile is not { } profile)
            return;

        new GameplayAttributesFactory(ItemConfig).Inject(profile.Items, player.SceneObject);
        new GameplayPrestigeFactory(PrestigeConfig).Inject(profile.PrestigeTitle, player.SceneObject);
    }
}
