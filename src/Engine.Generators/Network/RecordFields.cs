using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Engine.Generators.Network;

/// <summary>One field of a record that is sent.</summary>
internal readonly record struct RecordField(string Name, ITypeSymbol Type, WireOptions Options);

/// <summary>Finds the fields of a record in the order of their declaration.</summary>
internal static class RecordFields
{
    /// <summary>The fields that are sent.</summary>
    public static IEnumerable<RecordField> Of(INamedTypeSymbol record) =>
        All(record).Where(static field => field.Options.Form != WireFormChoice.None);

    public static IEnumerable<RecordField> All(INamedTypeSymbol record) =>
        record is { IsRecord: true, TypeKind: TypeKind.Class } ? OfConstructor(record) : OfMembers(record);

    /// <summary>The parameters of the primary constructor, which include the sent fields of base records.</summary>
    private static IEnumerable<RecordField> OfConstructor(INamedTypeSymbol record) =>
        record.InstanceConstructors
            .First(static made => made.DeclaringSyntaxReferences.Any(static reference => reference.GetSyntax() is RecordDeclarationSyntax))
            .Parameters.Select(parameter => new RecordField(parameter.Name, parameter.Type, WireOptions.Of(parameter, record)));

    private static IEnumerable<RecordField> OfMembers(INamedTypeSymbol record) =>
        record.GetMembers().OfType<IFieldSymbol>()
            .Where(static field => !field.IsStatic && !field.IsConst)
            .Select(static field => field.AssociatedSymbol is IPropertySymbol property
                ? (Symbol: (ISymbol)property, property.Type)
                : (Symbol: field, field.Type))
            .OrderBy(static member => member.Symbol.Locations[0].SourceTree?.FilePath, System.StringComparer.Ordinal)
            .ThenBy(static member => member.Symbol.Locations[0].SourceSpan.Start)
            .Select(member => new RecordField(member.Symbol.Name, member.Type, WireOptions.Of(member.Symbol, record)));
}
