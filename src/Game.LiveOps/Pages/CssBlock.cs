namespace Game.LiveOps.Pages;

/// <summary>A rule of a style sheet for one selector.</summary>
/// <param name="Class">Whom it is for, in lower case: "p", ".class", "p.class", "#id" or "*".</param>
/// <param name="Selectors">Which elements must stand around it, the nearest first.</param>
/// <param name="Hover">It waits for a pointer, which pages here never get.</param>
public sealed record CssBlock(string Class, IReadOnlyDictionary<CssProperty, string> Properties, IReadOnlyList<CssBlockSelectorItem> Selectors, bool Hover)
{
    /// <summary>What tells rules of the same <see cref="Class"/> apart.</summary>
    internal string Condition { get; } = string.Concat(Selectors) + (Hover ? ":hover" : "");

    /// <summary>Both rules in one, in which the other's values count.</summary>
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

/// <summary>An element that must stand around those that a rule is for.</summary>
/// <param name="DirectParent">It must be the very next one.</param>
public readonly record struct CssBlockSelectorItem(string Class, bool DirectParent)
{
    public override string ToString() => DirectParent ? Class + " > " : Class + " ";
}
