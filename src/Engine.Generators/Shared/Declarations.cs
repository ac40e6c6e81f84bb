/*
 * Turns symbols and their syntax into text, so that generated code can repeat a type or a member's
 * modifiers, and messages can show a method's signature.
 */
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Engine.Generators;

/// <summary>Repeats the declaration of a partial member, which its implementation has to match.</summary>
internal static class Declarations
{
    private static readonly SymbolDisplayFormat Annotated = SymbolDisplayFormat.FullyQualifiedFormat
        .AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier);

    /// <summary>
    /// Without the option for special types, this format writes System.Int32 where Annotated writes
    /// int. It also leaves out "global::", so its text suits messages and not generated code.
    /// </summary>
    private static readonly SymbolDisplayFormat MetadataNames = new(
        typeQualificationStyle: SymbolDisplayTypeQualificationStyle.NameAndContainingTypesAndNamespaces,
        genericsOptions: SymbolDisplayGenericsOptions.IncludeTypeParameters);

    public static string AnnotatedCode(this ITypeSymbol type) => type.ToDisplayString(Annotated);

    /// <summary>
    /// Reads the first declaration only. The member must be declared in source and have a member
    /// declaration as its syntax: a symbol from metadata has no reference to index, and a field
    /// fails the cast because its syntax is a variable declarator.
    /// </summary>
    public static string ModifiersOf(ISymbol member) =>
        ((MemberDeclarationSyntax)member.DeclaringSyntaxReferences[0].GetSyntax()).Modifiers.ToString();

    /// <summary>The modifiers of an accessor, as in "private set".</summary>
    public static string AccessorModifiersOf(IMethodSymbol accessor) =>
        accessor.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is AccessorDeclarationSyntax { Modifiers.Count: > 0 } declaration
            ? declaration.Modifiers + " "
            : "";

    /// <summary>The method's full signature, as compiler warnings show it.</summary>
    public static string SignatureOf(IMethodSymbol method) =>
        method.ReturnType.ToDisplayString(MetadataNames) + " " + method.ContainingType.ToDisplayString(MetadataNames) + "::" + method.Name
        + "(" + string.Join(",", method.Parameters.Select(static parameter => parameter.Type.ToDisplayString(MetadataNames))) + ")";
}
