namespace Game.LiveOps.Pages;

/// <summary>A start tag with its attributes.</summary>
/// <param name="Name">In lower case.</param>
/// <param name="IsSingle">It has no content: "img", or written as "&lt;x/&gt;".</param>
/// <param name="Attributes">Values with their entities decoded, by names in lower case.</param>
public sealed record HtmlTag(string Name, bool IsSingle, IReadOnlyDictionary<string, string> Attributes)
{
    public static IReadOnlyDictionary<string, string> NoAttributes { get; } = new Dictionary<string, string>();

    public override string ToString() => $"<{Name}>";
}
