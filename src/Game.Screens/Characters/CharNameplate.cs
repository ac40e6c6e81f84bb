using Engine.Ui;
using Game.Metagame;

namespace Game.Screens.Characters;

/// <summary>
/// An animal's equipment for the next match: its level, its instinct and its items. <c>&lt;CharNameplate character="{Animal}"
/// onItems="ShowItems"/&gt;</c>
/// </summary>
public sealed partial class CharNameplate : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Bind] public partial ShownCharacter? Character { get; set; }

    /// <summary>Whether the animal's player leads the team.</summary>
    [Bind] public partial bool IsLeader { get; set; }

    [Bind] public string Id => Character?.Id ?? "";

    /// <summary>Whether a place for an item or for the instinct is open. Without one, newcomers would only see locks.</summary>
    [Bind]
    public bool HasPlaces =>
        Caches.InventoryCache.GetMetagameCharacter(Id) is { LoadoutSize: > 0 } || Caches.InventoryCache.GetCharacterUpgrade(Id) is { PrimalInstinctUnlocked: true };

    /// <summary>Raised when the player taps the animal's items.</summary>
    [Field] public ObjectEvent OnItems { get; private set; } = new();

    /// <summary>Whether a tap on the level opens the animal's upgrades.</summary>
    [Bind] public partial bool IsWay { get; set; }

    /// <summary>
    /// Whether to mark the level because the player can afford an upgrade. Without the mark, players do not look for upgrades behind a number.
    /// </summary>
    [Bind] public bool CanGrow => IsWay && Character is { CanGrow: true };

    [Field] public ObjectEvent OnLevel { get; private set; } = new();

    [Handler] private void ShowItems() => OnItems.Invoke();
    [Handler] private void ShowLevel() => OnLevel.Invoke();
}
