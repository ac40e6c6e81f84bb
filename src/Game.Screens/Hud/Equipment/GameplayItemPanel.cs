using Engine.Ui;
using Game.Account.Characters;
using Game.Screens.Widgets;

namespace Game.Screens.Hud;

/// <summary>The items that a player carries, and the free and locked slots for more.</summary>
public sealed partial class GameplayItemPanel : UiBehaviour
{
    /// <summary>The number of shown slots, including locked ones.</summary>
    [Field] private int _places = 4;

    [Bind] public partial ItemsData Items { get; set; }

    [Bind]
    public IReadOnlyList<ItemSlot> Slots
    {
        get
        {
            var items = Items.Items ?? [];
            var slots = new ItemSlot[Math.Max(_places, items.Count)];
            for (var i = 0; i < slots.Length; i++)
                slots[i] = i < items.Count ? new ItemSlot(items[i], IsLocked: false) : new ItemSlot(default, i >= Items.AvailableSlots);

            return slots;
        }
    }
}

/// <summary>A slot for an item. It is empty if the item's level is 0.</summary>
public readonly record struct ItemSlot(ItemInfo Item, bool IsLocked);

/// <summary>Shows one place of a player's equipment.</summary>
public sealed partial class GameplayItemCell : UiBehaviour
{
    [Dependency] private partial RewardPictures Pictures { get; }

    [Bind] public partial ItemSlot Slot { get; set; }

    [Bind] public PanelLook Look => Pictures.FindLook(Slot.IsLocked ? MetagameRarityType.None : Slot.Item.Rarity);
}
