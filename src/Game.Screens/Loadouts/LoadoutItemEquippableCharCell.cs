using Engine.Ui;

namespace Game.Screens.Loadouts;

/// <summary>An animal that can use an item. The cell of the player's current animal is highlighted.</summary>
public sealed partial class LoadoutItemEquippableCharCell : UiBehaviour
{
    [Bind] public partial Sprite? Picture { get; set; }
    [Bind] public partial bool IsCurrentChar { get; set; }
}
