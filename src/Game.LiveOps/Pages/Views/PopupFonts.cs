using Engine.Ui;

namespace Game.LiveOps.Pages;

/// <summary>The lettering that pages can name.</summary>
public sealed partial class PopupFonts : DataAsset
{
    [Field] public Dictionary<string, TextLook> Looks { get; private set; } = [];
}
