using Engine.Ui;
using Game.Account.Clans;
using Game.Account.Shop;
using Game.Metagame;
using Game.Platform.Clock;

namespace Game.Screens.Shop;

/// <summary>The tickets that the player's clan gets with a purchase: <c>&lt;ClanTicketBonus product="{Product}"/&gt;</c>. Empty if there are none.</summary>
public sealed partial class ClanTicketBonus : UiBehaviour
{
    [Dependency] private partial SafeClock Clock { get; }
    [Dependency] private static partial MetagameCacheCollection? Caches { get; }

    [Bind] public partial ShopProduct? Product { get; set; }

    [Bind] public string Tickets => Product is { Sku: { } sku } && Caches is { } caches && ClanPackageRules.GetTicketBonus(caches.Account, sku, Clock.Now()) is > 0 and var tickets ? $"+{tickets}" : "";
}
