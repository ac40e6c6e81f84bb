using System.Numerics;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Modes;
using Game.Metagame;
using Game.Platform.Texts;

namespace Game.Screens.Widgets;

/// <summary>The state of an item or a slot.</summary>
public enum ItemCellState
{
    Default,

    /// <summary>The player does not have the item yet.</summary>
    NotFound,

    UnlocksAtLeague,

    /// <summary>The animal cannot carry the item.</summary>
    NotUsable,

    /// <summary>The item is available only in offers and the season's rewards for now.</summary>
    EarlyAccess,

    /// <summary>The item has no effect in the selected game mode.</summary>
    Forbidden,

    /// <summary>The slot is unlocked by a later level.</summary>
    Locked,

    /// <summary>This version of the game does not know the item.</summary>
    ComingSoon,
}

/// <summary>
/// An item or an empty slot: <c>&lt;ItemCell key="{this}"/&gt;</c>, or <c>item="{this}"</c> with its level and tokens. The style <c>named</c> shows the
/// name below.
/// </summary>
public sealed partial class ItemCell : CellView
{
    private static readonly Color Pale = new(0.55f, 0.55f, 0.62f);

    [Dependency] private partial RewardPictures Pictures { get; }
    [Dependency] private static partial MetagameCacheCollection? Caches { get; }

    private Tween _trembling;

    /// <summary>Says of an item that it has no effect in the chosen game mode.</summary>
    public static string NoUseInMode => Localize("forbidden_in_game_mode", Localize((Caches?.TeamCache.SelectedGameModeType ?? GameModeType.Solo).GetNameKey()));

    /// <summary>The item's key; empty for a slot without an item.</summary>
    [Bind] public partial string Key { get; set; } = "";

    /// <summary>An item that the player has. It also sets the key.</summary>
    [Bind] public partial MetagameItem? Item { get; set; }

    [Bind] public partial ItemCellState State { get; set; }

    /// <summary>The league that unlocks the item.</summary>
    [Bind] public partial int League { get; set; }

    /// <summary>Replaces the level of the player's own item; 0 for none.</summary>
    [Bind] public partial int Level { get; set; }

    /// <summary>Shows the tokens with the number that the next level needs.</summary>
    [Bind] public partial bool ShowsBar { get; set; }

    /// <summary>Shows a plus sign in an empty slot.</summary>
    [Bind] public partial bool CanAdd { get; set; }

    [Bind] public partial bool IsNew { get; set; }

    [Bind] public string ShownKey => Item?.Key ?? Key;
    [Bind] public Sprite? Picture => Pictures.Find(ShownKey);
    [Bind] public bool HasItem => ShownKey.Length > 0 && State is not (ItemCellState.Locked or ItemCellState.ComingSoon);
    [Bind] public bool IsFree => !HasItem && State == ItemCellState.Default;
    [Bind] public bool InvitesToAdd => IsFree && CanAdd;
    [Bind] public bool IsLocked => State == ItemCellState.Locked;
    [Bind] public bool IsForbidden => State is ItemCellState.Forbidden or ItemCellState.NotUsable;
    [Bind] public bool IsPale => State is not (ItemCellState.Default or ItemCellState.Locked or ItemCellState.ComingSoon);
    [Bind] public Color Tint => IsPale ? Pale : Color.White;
    [Bind] public PanelLook FrameLook => Pictures.FindLook(Rarity);
    [Bind] public Sprite? Crest => HasItem ? Pictures.FindCrest(Rarity) : null;

    [Bind] public int ShownLevel => State == ItemCellState.Default || IsForbidden ? Level > 0 ? Level : Item?.Level ?? 0 : 0;
    [Bind] public bool HasLevelAlone => ShownLevel > 0 && !HasBar;
    [Bind] public bool HasBar => ShowsBar && Item != null && ShownLevel > 0;
    [Bind] public int Tokens => Item?.CurrentAmountOfTokens ?? 0;
    [Bind] public int TokensNeeded => Item?.AmountOfTokensToUpgrade ?? 0;
    [Bind] public string BarText => Item is { ReachedMaxLevel: true } ? Localize("max", TextProcessingMode.AllUpperCase) : "";

    /// <summary>Whether there are enough tokens for the next level.</summary>
    [Bind] public bool CanUpgrade => Item is { ReachedMaxLevel: false } && Tokens >= TokensNeeded;

    [Bind] public string Title => ShownKey.Length > 0 ? Localize(MetagameItem.LocKeyName(ShownKey)) : "";

    /// <summary>Says why the item is not available. Empty for items that only have to be found, which are just pale.</summary>
    [Bind]
    public string Reason => State switch
    {
        ItemCellState.UnlocksAtLeague => Localize("loadout_cell_unlocks_at", League, "#ffe14a"),
        ItemCellState.EarlyAccess => Localize("scheduled_early_access_item"),
        ItemCellState.ComingSoon => Localize("coming_soon"),
        _ => "",
    };

    private MetagameRarityType Rarity => HasItem ? Item?.Rarity ?? Caches?.Account.Config.ItemConfig.GetRarity(Key) ?? MetagameRarityType.None : MetagameRarityType.None;

    /// <summary>Lets the cell shake, since the player's action is not possible.</summary>
    public void AnimForbiddenAction()
    {
        if (!_trembling.IsAlive)
            _trembling = RectTransform.ShakePosition(new Vector3(10, 0, 0), 0.5f, vibrations: 10, randomness: 1, fadeOut: false).For(this);
    }
}
