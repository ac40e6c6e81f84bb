using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>One line of the kill feed.</summary>
public sealed partial class FeedItem : UiBehaviour
{
    [Part] public CanvasGroup Group { get; private set; } = null!;

    [Bind] public partial FeedItemStruct ItemStruct { get; set; }

    /// <summary>Whether to show a weapon. The fire is killer and weapon at the same time, and is shown only once.</summary>
    [Bind] public bool ShowsWeapon => ItemStruct.KillerWeapon != ItemStruct.KillerChar;
}
