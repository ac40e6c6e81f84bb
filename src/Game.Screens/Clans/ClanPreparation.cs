using Game.Metagame;
using Game.Screens.Navigation;

namespace Game.Screens.Clans;

/// <summary>Makes the player's clan ready, or those that he could join.</summary>
[InMenus]
internal sealed partial class ClanPreparation() : Preparation(quiet: 8)
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    protected override IReadOnlyList<string> Templates => [Caches.ClanCache.HasClan ? "ClanScreenView" : "ClanSearchScreenView"];
}
