using Engine.Ui;
using Game.Screens.Characters;
using Game.Screens.Widgets;

namespace Game.Screens.Loadouts;

/// <summary>The animal's places for items above the list of all items, with copies that fly between them.</summary>
public sealed partial class LoadoutView : CharacterPageView
{
    [Part] private List _items = null!;
    [Part] private EquippedLoadoutView _worn = null!;
    [Part] private SelectedItemCell _details = null!;
    [Part] private LoadoutSelectionView _selection = null!;

    /// <summary>The item that is shown on the panel.</summary>
    public ShownItem? Lifted { get; private set; }

    /// <summary>Whether the panel shows an item.</summary>
    public bool IsLifting => _details.SceneObject.ActiveSelf;

    /// <param name="reason">Says why the item cannot be equipped; empty if nothing prevents it.</param>
    public void Lift(ShownItem item, bool canEquip, string reason)
    {
        Lifted = item;
        if (FindCell(item) is var cell && cell.Exists())
            _details.SetItemCell(cell, canEquip, reason: reason);
    }

    public void PutBack() => _details.Clear();

    /// <summary>Lets an item fly to an empty place.</summary>
    public void Fly(ShownItem item, int place)
    {
        if (FindCell(item) is var cell && cell.Exists())
            _selection.FillEmptySlot(cell, _worn.Cells.ElementAt(place));
    }

    /// <summary>Lets an item wait in the middle until the player has chosen one of the places, which tremble.</summary>
    public void StartSwap(ShownItem item, int places)
    {
        var cell = FindCell(item);
        if (!cell.Exists())
            return;

        _selection.StartSwapItemsState(cell);
        foreach (var worn in _worn.Cells.Take(places))
            worn.SetShakeAnimation(true);
    }

    public void EndSwap(int place)
    {
        StopShaking();
        _selection.SwapItems(_worn.Cells.ElementAt(place));
    }

    public void CancelSwap()
    {
        StopShaking();
        _selection.CancelSwapItems();
    }

    private void StopShaking()
    {
        foreach (var worn in _worn.Cells)
            worn.SetShakeAnimation(false);
    }

    public ItemCell? FindCell(ShownItem item) => Array.Find(_items.GetComponentsInChildren<ItemCell>(), cell => cell.Key == item.Key);
}
