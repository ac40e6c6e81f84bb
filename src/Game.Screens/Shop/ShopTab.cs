/*
 * Describes one sidebar button by deriving its text key, icon and badge from the section type and
 * the free-item flag, while the selection follows an observable that ShopViewController shares
 * among its tabs.
 */
using Game.Platform.Texts;

namespace Game.Screens.Shop;

/// <summary>A section's entry in the sidebar of the shop.</summary>
public sealed partial record ShopTab(ShopSectionType Type, bool HasFreeItem, Observable<ShopSectionType> Current)
{
    [Bind, TextKey] public string Key => Type.GetKey();
    /// <summary>
    /// Resources has no case of its own and gets the gem through the default, as would a newly
    /// added section type.
    /// </summary>
    [Bind]
    public string Icon => Type switch
    {
        ShopSectionType.SpecialOffers => "star",
        ShopSectionType.PremiumPass => "premium_pass",
        ShopSectionType.Events => "events",
        ShopSectionType.DailyDeals => "gift",
        ShopSectionType.Skins => "random_skin",
        ShopSectionType.Crates => "chest",
        _ => "gem",
    };

    /// <summary>
    /// Read from the shared observable, so a change of section moves the selection without new
    /// tabs.
    /// </summary>
    [Bind] public bool IsSelected => Current.Value == Type;
    [Bind] public string News => HasFreeItem ? "!" : "";
}
