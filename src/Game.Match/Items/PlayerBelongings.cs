using Game.Account.Items;
using Game.Account.Prestige;
using Game.Match.Players;

namespace Game.Match.Items;

/// <summary>Gives players their items, weapon upgrades and the handicap of their prestige at the start of a match.</summary>
public sealed partial class PlayerBelongings
{
    [Dependency] private partial MetagameItemConfig ItemConfig { get; }
    [Dependency] private partial MetagamePrestigeConfig PrestigeConfig { get; }

    /// <summary>Called on the server and on each client. Only the first call for a player has an effect.</summary>
    public void Give(PlayerController player)
    {
        if (player.Profile is not { } profile)
            return;

        new GameplayAttributesFactory(ItemConfig).Inject(profile.Items, player.SceneObject);
        new GameplayPrestigeFactory(PrestigeConfig).Inject(profile.PrestigeTitle, player.SceneObject);
    }
}
