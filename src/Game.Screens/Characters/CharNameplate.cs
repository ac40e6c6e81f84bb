using Engine.Ui;
using Game.Metagame;

namespace Game.Screens.Characters;

/// <summary>What an animal takes into the next match: its level, its instinct and its items. <c>&lt;CharNameplate character="{Animal}" onItems="ShowItems"/&gt;</c></summary>
public sealed partial class CharNameplate : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Bind] public partial ShownCharacter? Character { get; set; }

    /// <summary>It leads the player's team.</summary>
    [Bind] public partial bool IsLeader { get; set; }

    [Bind] public string Id => Character?.Id ?? "";

    /// <summary>A place is open, be it for an item or the instinct. Before that, newcomers would only see locks.</summary>
    [Bind]
    public bool HasPlaces =>
        Caches.InventoryCache.GetMetagameCharacter(Id) is { LoadoutSize: > 0 } || Caches.InventoryCache.GetCharacterUpgrade(Id) is { PrimalInstinctUnlocked: true };

    /// <summary>The player has tapped its items.</summary>
    [Field] public ObjectEvent OnItems { get; private set; } = new();

    /// <summary>A tap on the level leads to what makes the animal stronger.</summary>
    [Bind] public partial bool IsWay { get; set; }

    /// <summary>The player can afford to make it stronger, which nobody looks for behind a number.</summary>
    [Bind] public bool CanGrow => IsWay && Character is { CanGrow: true };

    [Field] public ObjectEvent OnLevel { get; private set; } = new();

    [Handler] private void ShowItems() => OnItems.Invoke();
    [Handler] private void ShowLevel() => OnLevel.Invoke();
}
