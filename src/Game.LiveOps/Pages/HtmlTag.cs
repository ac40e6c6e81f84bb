namespace Game.LiveOps.Pages;

/// <summary>A start tag with its attributes.</summary>
/// <param name="Name">The name in lower case.</param>
/// <param name="IsSingle">True if the element has no content, like "img" or "&lt;x/&gt;".</param>
/// <param name="Attributes">The attributes by name in lower case. Entities in the values are decoded.</param>
public sealed record HtmlTag(string Name, bool IsSingle, IReadOnlyDictionary<string, string> Attributes)
{
    public static IReadOnlyDictionary<string, string> NoAttributes { get; } = new Dictionary<string, string>();

    public override string ToString() => $"<{Name}>";
}
