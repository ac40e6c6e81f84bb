namespace Game.LiveOps.Pages;

/// <summary>A page as a tree of elements for the renderer. Positions and sizes are written as in the style sheet.</summary>
public sealed class PopupConfig
{
    public List<ObjectConfig> Objects { get; } = [];
}
