using Engine.Ui;
using Game.Metagame;
using Game.Screens.Characters;
using Game.Screens.Loadouts;
using Game.Screens.Widgets;

namespace Game.Screens.Leagues;

/// <summary>What an animal can do, compared with what its player has made of it; a tap beside it closes it.</summary>
public sealed partial class CharStatsTooltipView : UiBehaviour
{
    [Bind] public partial ShownCharacter? Character { get; set; }

    /// <summary>Whom the player lacks has none.</summary>
    [Bind] public string Level => Character is { IsOwned: true } own ? Localize("level_n", own.Level) : Localize("not_found_char");
}

/// <summary>What an item does.</summary>
public sealed partial class ItemInfoTooltipView : UiBehaviour
{
    [Bind] public partial string Key { get; set; } = "";
    [Bind] public partial string Title { get; set; } = "";
    [Bind] public partial string Description { get; set; } = "";
}

/// <summary>What can be in a chest.</summary>
public sealed partial class ChestChanceInfoTooltipView : UiBehaviour
{
    [Bind] public partial LeagueChest? Chest { get; set; }
}

/// <summary>An animal that a league opens; a tap tells what it can do: <c>&lt;LeagueAnimalCell character="{this}" onGetEarly="GetEarly"/&gt;</c>.</summary>
public sealed partial class LeagueAnimalCell : Button
{
    [Bind] public partial ShownCharacter? Character { get; set; }

    /// <summary>Raised when the player wants an animal that one can have before others.</summary>
    [Field] public ObjectEvent OnGetEarly { get; private set; } = new();

    [Handler] private void RaiseGetEarly() => OnGetEarly.Invoke();

    public override void Click()
    {
        base.Click();
        if (Character is { } character)
            TooltipView.Explain<CharStatsTooltipView>(RectTransform, tooltip => tooltip.Character = character, AnchorType.Right, autoClose: false);
    }
}

/// <summary>An item that a league opens; a tap tells what it does: <c>&lt;LeagueItemCell item="{this}"/&gt;</c>.</summary>
public sealed partial class LeagueItemCell : Button
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Bind] public partial LeagueItem? Item { get; set; }

    public override void Click()
    {
        base.Click();
        if (Item is { } item)
            TooltipView.Explain<ItemInfoTooltipView>(RectTransform, tooltip => (tooltip.Key, tooltip.Title, tooltip.Description) = (item.Key, Localize($"item_{item.Key}"), ItemTexts.ItemDescription(Caches.Account.Config.ItemConfig, item.Key, 0)), AnchorType.Top, autoClose: false);
    }
}

/// <summary>A chest with the gold that it holds in a league; a tap tells all that can be in it: <c>&lt;LeagueChestInfoCell chest="{this}"/&gt;</c>.</summary>
public sealed partial class LeagueChestInfoCell : Button
{
    /// <summary>Shows that there is more above and below.</summary>
    private const float Room = 90;

    [Bind] public partial LeagueChest? Chest { get; set; }

    public override void Click()
    {
        base.Click();
        if (Chest is { } chest)
            GetComponentInParent<List>()!.Reveal(RectTransform, Room, () => TooltipView.Explain<ChestChanceInfoTooltipView>(RectTransform, tooltip => tooltip.Chest = chest, AnchorType.Left, autoClose: false));
    }
}
