/*
 * Hands the scene object of the row's last child to the details once, at the start, so the row
 * needs at least one cell.
 */
using Engine.Ui;
using Game.Screens.Widgets;

namespace Thicket.Views;

/// <summary>Selects the last cell of a row.</summary>
internal sealed partial class DetailSheet : UiBehaviour
{
    [Part] private RectTransform _cells = null!;
    [Part] private SelectedCell _details = null!;

    protected override void Start() => _details.SetCell(_cells.GetChild(_cells.ChildCount - 1).SceneObject);
}
