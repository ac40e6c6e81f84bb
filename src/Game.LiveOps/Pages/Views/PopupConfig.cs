namespace Game.LiveOps.Pages;

/// <summary>A page as its renderer builds it: elements in elements, with places and sizes as the style sheet writes them.</summary>
public sealed class PopupConfig
{
    public List<ObjectConfig> Objects { get; } = [];
}
