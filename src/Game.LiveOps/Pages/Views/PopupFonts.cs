using Engine.Ui;

namespace Game.LiveOps.Pages;

/// <summary>The fonts that pages can use by name.</summary>
public sealed partial class PopupFonts : DataAsset
{
    [Field] public Dictionary<string, TextLook> Looks { get; private set; } = [];
}
