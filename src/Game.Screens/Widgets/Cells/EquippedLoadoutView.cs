using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Metagame;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>A slot in which an animal carries an item.</summary>
/// <param name="Item">The player's item; null for an empty slot, and for another player's animal.</param>
/// <param name="UnlockLevel">The level that unlocks the slot, counted from 1.</param>
public sealed record LoadoutPlace(int Index, string Key, MetagameItem? Item, ItemCellState State, int UnlockLevel);

/// <summary>
/// The items of an animal: <c>&lt;EquippedLoadoutView animal="{Character.Key}"/&gt;</c> for the player's
/// own, <c>loadout</c> and <c>openPlaces</c> for others.
/// </summary>
public sealed partial class EquippedLoadoutView : UiBehaviour
{
    private const float Pause = 0.12f;

    [Dependency] private static partial MetagameCacheCollection? Caches { get; }

    [Part] private RectTransform _cells = null!;

    /// <summary>The total number of slots, including locked ones.</summary>
    [Field] private int _places = 4;

    [Bind] public partial string Animal { get; set; } = "";
    [Bind] public partial DataLoadout? Loadout { get; set; }

    /// <summary>The number of unlocked slots, for another player's animal.</summary>
    [Bind] public partial int OpenPlaces { get; set; }

    [Bind] public partial bool ShowsLevels { get; set; }
    [Bind] public partial bool ShowsBars { get; set; }
    [Bind] public partial bool CanAdd { get; set; }

    /// <summary>Marks items that have no effect in the selected game mode.</summary>
    [Bind] public partial bool ShowsForbidden { get; set; } = true;

    /// <summary>Raised with the slot that the player taps.</summary>
    [Field] public ObjectEvent<LoadoutPlace> OnPlace { get; private set; } = new();

    public IEnumerable<ItemCell> Cells => _cells.Children.Select(static child => child.GetComponent<ItemCell>()).OfType<ItemCell>();

    [Bind]
    public IReadOnlyList<LoadoutPlace> Places
    {
        get
        {
            var own = Loadout == null ? Caches : null;
            var keys = (Loadout ?? own?.LoadoutCache.GetLoadoutByChar(Animal))?.ItemKeys ?? [];
            var size = own?.InventoryCache.GetMetagameCharacter(Animal)?.LoadoutSize ?? OpenPlaces;
            return [.. Enumerable.Range(0, Math.Max(_places, keys.Count)).Select(index => MakePlace(index, keys.ElementAtOrDefault(index) ?? "", size))];
        }
    }

    /// <summary>Lets the items nod, one after the other.</summary>
    public void AnimateAllCells() => StartRoutine(Animate(Cells, static cell => cell.AnimPunchScale(2)));

    /// <summary>Lets the items in the given slots shake, since they are not available.</summary>
    public void AnimateUnavailableCells(IReadOnlyList<int> places) => StartRoutine(Animate([.. places.Select(place => Cells.ElementAt(place))], static cell => cell.AnimForbiddenAction()));

    private static IEnumerator<Wait> Animate(IEnumerable<ItemCell> cells, Action<ItemCell> move)
    {
        foreach (var cell in cells.ToArray())
        {
            if (!cell.Exists())
                yield break;

            move(cell);
            yield return Wait.Seconds(Pause);
        }
    }

    private LoadoutPlace MakePlace(int index, string key, int size)
    {
        var config = Caches?.Account.Config.ItemConfig;
        var state = key.Length == 0 ? index >= size ? ItemCellState.Locked : ItemCellState.Default
            : config?.HasItemConfig(key) == false ? ItemCellState.ComingSoon
            : ShowsForbidden && Caches?.ItemCache.IsItemAllowedInCurrentGameMode(key) == false ? ItemCellState.Forbidden
            : ItemCellState.Default;
        return new LoadoutPlace(index, key, ShowsLevels && Loadout == null ? Caches?.ItemCache.GetItem(key, Animal) : null, state, config?.GetLoadoutUnlockLevel(index) ?? 0);
    }

    [Handler] private void Tap(LoadoutPlace place) => OnPlace.Invoke(place);
}

/// <summary>Describes the item in a slot, or says why the slot is empty: <c>&lt;LoadoutItemDescriptor place="{this}"/&gt;</c>.</summary>
public sealed partial class LoadoutItemDescriptor : CellView
{
    private const int LevelSize = 40;

    [Dependency] private partial RewardPictures Pictures { get; }
    [Dependency] private static partial MetagameCacheCollection? Caches { get; }

    [Bind] public partial LoadoutPlace? Place { get; set; }

    /// <summary>Fades the description while another slot is selected.</summary>
    [Bind] public partial bool IsFaded { get; set; }

    [Bind] public float Opacity => IsFaded ? 0.4f : 1;

    [Bind] public bool HasItem => Place is { State: not ItemCellState.Locked, Key.Length: > 0 };
    [Bind] public PanelLook Look => Pictures.FindLook(Place?.Item?.Rarity ?? Caches?.Account.Config.ItemConfig.GetRarity(Place?.Key ?? "") ?? MetagameRarityType.None);

    [Bind]
    public string Text => Place switch
    {
        null => "",
        { State: ItemCellState.Forbidden } => ItemCell.NoUseInMode.ToUpperInvariant(),
        { State: ItemCellState.Locked } => Localize("unlock_slot_at", Place.UnlockLevel, "#ffb52e", LevelSize),
        { Key: "" } => Localize("empty_slot"),
        _ => Localize(MetagameItem.LocKeyName(Place.Key)),
    };
}
