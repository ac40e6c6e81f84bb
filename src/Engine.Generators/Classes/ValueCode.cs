/*
 * Renders attribute arguments as C# source text that constructs the same attribute again. The
 * attribute overload writes the constructor call and passes the arguments to the constant
 * overload, which calls itself for the items of an array.
 */
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Engine.Generators.Classes;

/// <summary>Converts attribute arguments to code that creates the same values.</summary>
internal static class ValueCode
{
    public static string Of(AttributeData attribute)
    {
        var named = string.Join(", ", attribute.NamedArguments.Select(static pair => $"{pair.Key} = {Of(pair.Value)}"));
        return $"new {attribute.AttributeClass!.Code()}({string.Join(", ", attribute.ConstructorArguments.Select(Of))})" + (named.Length > 0 ? $" {{ {named} }}" : "");
    }

    public static string Of(TypedConstant value)
    {
        // Null is ruled out first, because a null array constant has no items: Values would be a
        // default array, which throws when it is enumerated.
        if (value.IsNull)
            return "null";

        return value.Kind switch
        {
            TypedConstantKind.Array => $"new {value.Type!.Code()} {{ {string.Join(", ", value.Values.Select(Of))} }}",
            TypedConstantKind.Type => $"typeof({((ITypeSymbol)value.Value!).Code()})",
            _ when value.Value is string text => TypeFacts.Quote(text),
            _ => $"({value.Type!.Code()})({SymbolDisplay.FormatPrimitive(value.Value!, quoteStrings: true, useHexadecimalNumbers: false)})",
        };
    }
}
