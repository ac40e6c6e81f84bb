using System.Linq;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Network;

/// <summary>The attribute settings for the serialisation of one value.</summary>
internal readonly record struct WireOptions(WireFormChoice Form, int Limit)
{
    /// <summary>The settings of a field, or those that its record sets for all fields.</summary>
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
