using Engine.Ui;
using Game.Metagame;
using Game.Screens.Characters;
using Game.Screens.Widgets;

namespace Game.Screens.Leagues;

/// <summary>The abilities of an animal, compared with those of the player's own one. A tap beside it closes it.</summary>
public sealed partial class CharStatsTooltipView : UiBehaviour
{
    [Bind] public partial ShownCharacter? Character { get; set; }

    /// <summary>The level of the animal, or a note that the player lacks it.</summary>
    [Bind] public string Level => Character is { IsOwned: true } own ? Localize("level_n", own.Level) : Localize("not_found_char");
}

/// <summary>Explains an item.</summary>
public sealed partial class ItemInfoTooltipView : UiBehaviour
{
    [Bind] public partial string Key { get; set; } = "";
    [Bind] public partial string Title { get; set; } = "";
    [Bind] public partial string Description { get; set; } = "";
}

/// <summary>Lists the possible contents of a chest.</summary>
public sealed partial class ChestChanceInfoTooltipView : UiBehaviour
{
    [Bind] public partial LeagueChest? Chest { get; set; }
}

/// <summary>
/// An animal that a league unlocks. A tap shows its abilities: <c>&lt;LeagueAnimalCell character="{this}" onGetEarly="GetEarly"/&gt;</c>.
/// </summary>
public sealed partial class LeagueAnimalCell : Button
{
    [Bind] public partial ShownCharacter? Character { get; set; }

    /// <summary>Raised when the player taps the offer of an animal in early access.</summary>
    [Field] public ObjectEvent OnGetEarly { get; private set; } = new();

    [Handler] private void RaiseGetEarly() => OnGetEarly.Invoke();

    protected override void Act()
    {
        base.Act();
        if (Character is { } character)
            TooltipView.Explain<CharStatsTooltipView>(RectTransform, tooltip => tooltip.Character = character, AnchorType.Right, autoClose: false);
    }
}

/// <summary>A small "i" button that shows the abilities of an animal: <c>&lt;CharInfoButton character="{Character}"/&gt;</c>.</summary>
public sealed partial class CharInfoButton : Button
{
    [Bind] public partial ShownCharacter? Character { get; set; }

    protected override void Act()
    {
        base.Act();
        if (Character is { } character)
            TooltipView.Explain<CharStatsTooltipView>(RectTransform, tooltip => tooltip.Character = character, autoClose: false);
    }
}

/// <summary>An item that a league unlocks. A tap explains it: <c>&lt;LeagueItemCell item="{this}"/&gt;</c>.</summary>
public sealed partial class LeagueItemCell : Button
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Bind] public partial LeagueItem? Item { get; set; }

    protected override void Act()
    {
        base.Act();
        if (Item is not { } item)
            return;

        // The item belongs to no animal here, so its numbers are those for the selected one.
        var description = ItemTexts.ItemDescription(Caches.Account.Config.ItemConfig, item.Key, level: 0, Caches.InventoryCache.GetSelectedCharacter()?.Level ?? 0);
        TooltipView.Explain<ItemInfoTooltipView>(RectTransform, tooltip => (tooltip.Key, tooltip.Title, tooltip.Description) = (item.Key, Localize($"item_{item.Key}"), description), AnchorType.Top, autoClose: false);
    }
}

/// <summary>
/// A chest with the gold that it contains in a league. A tap lists all possible contents: <c>&lt;LeagueChestInfoCell chest="{this}"/&gt;</c>.
/// </summary>
public sealed partial class LeagueChestInfoCell : Button
{
    /// <summary>Space above and below the list, which shows that it scrolls. In design units.</summary>
    private const float Room = 90;

    [Bind] public partial LeagueChest? Chest { get; set; }

    protected override void Act()
    {
        base.Act();
        if (Chest is { } chest)
            GetComponentInParent<List>()!.Reveal(RectTransform, Room, () => TooltipView.Explain<ChestChanceInfoTooltipView>(RectTransform, tooltip => tooltip.Chest = chest, AnchorType.Left, autoClose: false));
    }
}
