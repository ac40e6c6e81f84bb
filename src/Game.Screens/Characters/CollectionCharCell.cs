using Engine.Ui;
using Game.Match.Animals;
using Game.Match.WorldHud;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Characters;

/// <summary>How much is known about an animal in a player's collection.</summary>
public enum CollectionState
{
    Owned,

    /// <summary>In the game, but the player lacks it.</summary>
    Disabled,

    /// <summary>Announced, and not in the game yet.</summary>
    Future,

    /// <summary>Unknown to this version of the game.</summary>
    Unknown,
}

/// <summary>
/// An animal with its player's progress: <c>&lt;CollectionCharCell character="{Character}" data="{Data}" loadout="{Loadout}"/&gt;</c>. With
/// <c>style="portrait"</c> it is a picture alone.
/// </summary>
public sealed partial class CollectionCharCell : CellView
{
    private static readonly Color Pale = new(0.45f, 0.45f, 0.52f);

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial PrestigeConfigObject PrestigeLooks { get; }

    [Part] private EquippedLoadoutView? _loadoutView;

    /// <summary>The animal; none if this version of the game does not know it.</summary>
    [Bind] public partial CharacterObject? Character { get; set; }

    /// <summary>The player's progress with the animal; none if the player lacks the animal.</summary>
    [Bind] public partial DataCharacter? Data { get; set; }

    [Bind] public partial DataLoadout? Loadout { get; set; }

    /// <summary>Whether the animal has reached the level at which it can awaken its primal instinct.</summary>
    [Bind] public partial bool HasInstinctSlot { get; set; }

    /// <summary>The icon of the animal's instinct; none until the instinct has awoken.</summary>
    [Bind] public partial Sprite? Instinct { get; set; }

    /// <summary>Whether the animal is announced and not in the game yet.</summary>
    [Bind] public partial bool IsFuture { get; set; }

    [Bind] public partial bool Selected { get; set; }

    [Bind] public CollectionState State => !Character.Exists() ? CollectionState.Unknown : Data != null ? CollectionState.Owned : IsFuture ? CollectionState.Future : CollectionState.Disabled;
    [Bind] public Sprite? Photo => Character.Exists() ? Character.CharPhoto : null;
    [Bind] public Color Tint => State == CollectionState.Disabled ? Pale : Color.White;
    [Bind] public bool IsOwned => State == CollectionState.Owned;
    [Bind] public bool IsUnknown => State == CollectionState.Unknown;
    [Bind] public bool IsComing => State is CollectionState.Future or CollectionState.Unknown;
    [Bind] public string Title => Character.Exists() ? Localize(Character.NameKey) : "";

    /// <summary>The level as players see it, counted from 1.</summary>
    [Bind] public int Level => (int)(Data?.Level ?? 0) + 1;

    [Bind] public int Trophies => (int)(Data?.Trophies ?? 0);
    [Bind] public int Rank => Caches.Account.Config.TrophyRoadConfig.GetCharacterRank(Trophies);
    [Bind] public bool IsPlain => Prestige == PrestigeTitle.None;
    [Bind] public Sprite? Background => PrestigeLooks[Prestige].Background;
    [Bind] public Sprite? Foreground => PrestigeLooks[Prestige].Foreground;
    [Bind] public int LoadoutSize => (int)(Data?.LoadoutSize ?? 0);

    private PrestigeTitle Prestige => Data?.PrestigeTitle ?? PrestigeTitle.None;

    public override void SetSelected(bool selected) => Selected = selected;

    /// <summary>Shakes the items that cannot be copied.</summary>
    public void ShowUnavailableItemsAnim(IReadOnlyList<int> places)
    {
        if (_loadoutView.Exists())
            _loadoutView.AnimateUnavailableCells(places);
    }

    public void AnimateAllLoadOutCells()
    {
        if (_loadoutView.Exists())
            _loadoutView.AnimateAllCells();
    }
}

/// <summary>
/// Shows whether an animal can have a primal instinct, and which one it has: <c>&lt;PrimalInstinctSlot hasSlot="{IsOpen}" icon="{Instinct}"/&gt;</c>.
/// </summary>
public sealed partial class PrimalInstinctSlot : UiBehaviour
{
    [Bind] public partial bool HasSlot { get; set; }
    [Bind] public partial Sprite? Icon { get; set; }

    [Bind] public bool IsEquipped => HasSlot && Icon.Exists();
    [Bind] public bool IsAvailable => HasSlot && !Icon.Exists();
}
