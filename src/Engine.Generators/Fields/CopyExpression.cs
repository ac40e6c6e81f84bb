using System.Linq;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Fields;

/// <summary>Generates the expression that copies a value of a type.</summary>
internal static class CopyExpression
{
    public static string Of(ITypeSymbol type, string value) => Call(type) is { } call ? string.Format(call, value) : value;

    /// <summary>The record type in a field's type: the field itself, the items of a list or the values of a map.</summary>
    public static INamedTypeSymbol? RecordIn(ITypeSymbol type) => type switch
    {
        IArrayTypeSymbol array => RecordIn(array.ElementType),
        INamedTypeSymbol { TypeArguments.Length: > 0 } generic when IsCollection(generic) => RecordIn(generic.TypeArguments.Last()),
        INamedTypeSymbol named when named.IsGenerated() || named.GetTypeMembers(ContentFacts.Facts).Length > 0 => named.IsEngineObject() ? null : named,
        _ => null,
    };

    /// <summary>The copying call with a placeholder for the value; null if an assignment is enough.</summary>
    private static string? Call(ITypeSymbol type)
    {
        switch (type)
        {
            case IArrayTypeSymbol array:
                return Collection("Array", array.ElementType);
            case INamedTypeSymbol { Name: "List", TypeArguments.Length: 1 } list when IsCollection(list):
                return Collection("List", list.TypeArguments[0]);
            case INamedTypeSymbol { Name: "HashSet", TypeArguments.Length: 1 } set when IsCollection(set):
                return "copy.Set({0})";
            case INamedTypeSymbol { Name: "Dictionary" or "OrderedDictionary" } map when IsCollection(map):
                return Collection("Map", map.TypeArguments[1]);
        }

        if (type.SpecialType is not (SpecialType.None or SpecialType.System_Object) || type.TypeKind is TypeKind.Enum or TypeKind.Delegate)
            return null;

        if (type.IsEngineObject())
            return "copy.Reference({0})";

        if (type.TypeKind == TypeKind.Struct)
            return type is INamedTypeSymbol named && NeedsDeepCopy(named) ? "copy.Value({0})" : null;

        if (type.TypeKind == TypeKind.Class && type.IsRecord())
            return "copy.Record({0})";

        return type.IsSealed ? null : "copy.Any({0})";
    }

    /// <summary>Whether a value type contains lists, records or references, so that an assignment is not enough.</summary>
    public static bool NeedsDeepCopy(INamedTypeSymbol type) =>
        type.TypeKind == TypeKind.Struct
        && (type.AllInterfaces.Any(static candidate => candidate.Name == "IContentValue")
            || type.MarkedFields().Any(static member => Call(TypeOf(member)) != null));

    public static ITypeSymbol TypeOf(ISymbol member) => member is IFieldSymbol field ? field.Type : ((IPropertySymbol)member).Type;

    private static bool IsCollection(INamedTypeSymbol type) =>
        type.Name is "List" or "HashSet" or "Dictionary" or "OrderedDictionary" && type.ContainingNamespace.ToDisplayString() == "System.Collections.Generic";

    private static string Collection(string method, ITypeSymbol item) =>
        Call(item) is { } call
            ? "copy." + method + "({0}, static (item, copy) => " + string.Format(call, "item") + ")"
            : "copy." + method + "({0})";
}
