using Engine.Ui;
using Game.Account.Characters;
using Game.Screens.Widgets;

namespace Game.Screens.Hud;

/// <summary>The items that a player wears, and the places where he could wear more.</summary>
public sealed partial class GameplayItemPanel : UiBehaviour
{
    /// <summary>How many places there are, also for those who may not use all of them yet.</summary>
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

/// <summary>A place for an item; empty without a level.</summary>
public readonly record struct ItemSlot(ItemInfo Item, bool IsLocked);

/// <summary>Shows one place of a player's equipment.</summary>
public sealed partial class GameplayItemCell : UiBehaviour
{
    [Dependency] private partial RewardPictures Pictures { get; }

    [Bind] public partial ItemSlot Slot { get; set; }

    [Bind] public PanelLook Look => Pictures.FindLook(Slot.IsLocked ? MetagameRarityType.None : Slot.Item.Rarity);
}
