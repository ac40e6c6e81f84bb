using System.Linq;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Network;

/// <summary>What an attribute says about one value's form.</summary>
internal readonly record struct WireOptions(WireFormChoice Form, int Limit)
{
    /// <summary>A field's own form, or the one that its record has for all.</summary>
    public static WireOptions Of(ISymbol field, INamedTypeSymbol record) =>
        field.FindAttribute(NetworkFacts.Wire) != null ? Of(field) : Of(record) with { Limit = 0 };

    public static WireOptions Of(ISymbol symbol)
    {
        if (symbol.FindAttribute(NetworkFacts.Wire) is not { } attribute)
            return default;

        var form = attribute.ConstructorArguments.Length > 0 ? (WireFormChoice)(int)attribute.ConstructorArguments[0].Value! : default;
        var limit = attribute.NamedArguments.FirstOrDefault(static pair => pair.Key == "Limit").Value.Value as int? ?? 0;
        return new WireOptions(form, limit);
    }
}
