using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>One line of the kill feed.</summary>
public sealed partial class FeedItem : UiBehaviour
{
    [Part] public CanvasGroup Group { get; private set; } = null!;

    [Bind] public partial FeedItemStruct ItemStruct { get; set; }

    /// <summary>The fire is its own weapon, and one picture of it is enough.</summary>
    [Bind] public bool ShowsWeapon => ItemStruct.KillerWeapon != ItemStruct.KillerChar;
}
