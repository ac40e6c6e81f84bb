using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Engine.Generators;

/// <summary>Type checks that several generators share.</summary>
internal static class TypeFacts
{
    private static readonly SymbolDisplayFormat Qualified = SymbolDisplayFormat.FullyQualifiedFormat;

    /// <summary>The fully qualified name of the type, valid anywhere in generated code.</summary>
    public static string Code(this ITypeSymbol type) => type.ToDisplayString(Qualified);

    public static bool Is(this ITypeSymbol? type, string fullName) =>
        type is INamedTypeSymbol named && named.Name == fullName.Substring(fullName.LastIndexOf('.') + 1) && named.WithNullableAnnotation(NullableAnnotation.None).ToDisplayString() == fullName;

    public static IEnumerable<INamedTypeSymbol> BasesAndSelf(this ITypeSymbol type)
    {
        for (var level = type as INamedTypeSymbol; level != null; level = level.BaseType)
            yield return level;
    }

    public static bool DerivesFrom(this ITypeSymbol type, string fullName) => type.BasesAndSelf().Any(level => level.Is(fullName));

    public static AttributeData? FindAttribute(this ISymbol symbol, string fullName)
    {
        foreach (var attribute in symbol.GetAttributes())
        {
            if (attribute.AttributeClass.Is(fullName))
                return attribute;
        }

        return null;
    }

    public static string? Text(this AttributeData attribute, string argument) =>
        attribute.NamedArguments.FirstOrDefault(pair => pair.Key == argument).Value.Value as string;

    public static bool IsPartial(this INamedTypeSymbol type) => type.DeclaringSyntaxReferences.Any(static reference =>
        reference.GetSyntax() is TypeDeclarationSyntax declaration && declaration.Modifiers.Any(SyntaxKind.PartialKeyword));

    /// <summary>Whether the type and all types around it are partial, so that members can be generated.</summary>
    public static bool IsWhollyPartial(this INamedTypeSymbol type)
    {
        for (var level = type; level != null; level = level.ContainingType)
        {
            if (!level.IsPartial())
                return false;
        }

        return true;
    }

    /// <summary>Whether code at the top level of the assembly can access the type.</summary>
    public static bool IsReachable(this INamedTypeSymbol type)
    {
        for (var level = type; level != null; level = level.ContainingType)
        {
            if (level.IsFileLocal || level.DeclaredAccessibility is not (Accessibility.Public or Accessibility.Internal or Accessibility.ProtectedOrInternal))
                return false;
        }

        return true;
    }

    /// <summary>Whether the symbol is in a namespace of the game and not of the engine.</summary>
    public static bool IsGameCode(this ISymbol symbol)
    {
        var level = symbol.ContainingNamespace;
        while (level is { ContainingNamespace.IsGlobalNamespace: false })
            level = level.ContainingNamespace;

        return level?.Name == "Game";
    }

    /// <summary>A unique file name for code generated for the type.</summary>
    public static string FileName(this INamedTypeSymbol type, string suffix) =>
        type.ToDisplayString().Replace('<', '{').Replace('>', '}').Replace(" ", "") + "." + suffix + ".g.cs";

    public static string Quote(string? text) => text == null ? "null" : SymbolDisplay.FormatLiteral(text, quote: true);
}
