using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>
/// Lifts an item out of its list, with buttons for it:
/// <c>&lt;SelectedItemCell id="details" onInfo="Explain" onEquip="Equip"/&gt;</c>. Call <see cref="SetItemCell"/>.
/// </summary>
public sealed partial class SelectedItemCell : SelectedCell
{
    [Field] public ObjectEvent OnInfo { get; private set; } = new();
    [Field] public ObjectEvent OnEquip { get; private set; } = new();

    /// <summary>The text below the item.</summary>
    [Bind] public partial string Title { get; set; } = "";

    [Bind] public partial bool ShowsInfo { get; set; }

    /// <summary>Whether there are enough tokens for the next level. The info button then leads to the upgrade.</summary>
    [Bind] public partial bool CanUpgrade { get; set; }

    [Bind] public partial bool ShowsEquip { get; set; }

    /// <summary>Says why the item cannot be equipped; empty if nothing prevents it.</summary>
    [Bind] public partial string Reason { get; set; } = "";

    [Bind] public bool ShowsPlainInfo => ShowsInfo && !CanUpgrade;
    [Bind] public bool ShowsUpgrade => ShowsInfo && CanUpgrade;

    /// <returns>The copy on the panel.</returns>
    public SceneObject SetItemCell(ItemCell cell, bool showEquip, bool showInfo = true, string reason = "")
    {
        (Title, CanUpgrade, ShowsInfo, ShowsEquip, Reason) = (cell.Title, cell.CanUpgrade, showInfo, showEquip, reason);
        return SetCell(cell.SceneObject);
    }

    [Handler] private void Inform() => OnInfo.Invoke();
    [Handler] private void Equip() => OnEquip.Invoke();
}
