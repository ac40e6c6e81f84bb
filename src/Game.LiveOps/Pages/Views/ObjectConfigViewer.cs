/*
 * Keeps a readable copy of the values an element was built from on its scene object. SetConfig
 * fills everything in one call; positions and sizes stay the raw style sheet text, not resolved
 * numbers.
 */
namespace Game.LiveOps.Pages;

/// <summary>Stores the page's data with a scene object, for debugging.</summary>
public sealed class ObjectConfigViewer : Behaviour
{
    public string? TagName { get; private set; }
    public IReadOnlyList<string> Components { get; private set; } = [];
    public (string? X, string? Y) Position { get; private set; }
    public (string? Width, string? Height) Size { get; private set; }
    public string? VerticalAlign { get; private set; }
    public string? HorizontalAlign { get; private set; }

    public void SetConfig(ObjectConfig config)
    {
        TagName = config.TagName;
        // Only the type names are copied, into a new list, so components added later do not
        // appear.
        Components = [.. config.Components.Select(static component => component.Type)];
        Position = (config.Position.X, config.Position.Y);
        Size = (config.Size.Width, config.Size.Height);
        (VerticalAlign, HorizontalAlign) = (config.VerticalAlign, config.HorizontalAlign);
    }
}
