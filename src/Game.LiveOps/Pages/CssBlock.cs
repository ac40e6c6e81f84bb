namespace Game.LiveOps.Pages;

/// <summary>A rule of a style sheet for one selector.</summary>
/// <param name="Class">The last part of the selector in lower case: "p", ".class", "p.class", "#id" or "*".</param>
/// <param name="Selectors">The required ancestors, the nearest first.</param>
/// <param name="Hover">True for ":hover" rules. They never apply, as pages here have no mouse pointer.</param>
public sealed record CssBlock(string Class, IReadOnlyDictionary<CssProperty, string> Properties, IReadOnlyList<CssBlockSelectorItem> Selectors, bool Hover)
{
    /// <summary>Distinguishes rules of the same <see cref="Class"/>.</summary>
    internal string Condition { get; } = string.Concat(Selectors) + (Hover ? ":hover" : "");

    /// <summary>Combines two rules. The values of the other rule take precedence.</summary>
    public CssBlock Merge(CssBlock other)
    {
        if (other.Properties.Count == 0)
            return this;

        var properties = new Dictionary<CssProperty, string>(Properties);
        foreach (var (property, value) in other.Properties)
            properties[property] = value;

        return this with { Properties = properties };
    }
}

/// <summary>A required ancestor of the elements to which a rule applies.</summary>
/// <param name="DirectParent">True if it must be the direct parent.</param>
public readonly record struct CssBlockSelectorItem(string Class, bool DirectParent)
{
    public override string ToString() => DirectParent ? Class + " > " : Class + " ";
}
