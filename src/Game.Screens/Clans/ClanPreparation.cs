using Game.Metagame;
using Game.Screens.Navigation;

namespace Game.Screens.Clans;

/// <summary>Creates the screen of the player's clan in advance, or the search for a clan.</summary>
[InMenus]
internal sealed partial class ClanPreparation() : Preparation(quiet: 8)
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    protected override IReadOnlyList<string> Templates => [Caches.ClanCache.HasClan ? "ClanScreenView" : "ClanSearchScreenView"];
}
