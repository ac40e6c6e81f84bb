using System.Collections.Generic;
using System.Linq;
using Engine.Generators.Ui;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Fields;

/// <summary>Decides whether a type has fields that content can set and that are copied with it.</summary>
internal static class ContentFacts
{
    public const string Field = "Engine.FieldAttribute";
    public const string Handler = "Engine.HandlerAttribute";
    public const string Presentation = "Engine.PresentationAttribute";
    public const string EngineObject = "Engine.EngineObject";
    public const string Record = "Engine.IContentRecord";

    /// <summary>The name of the nested class that is generated in every content type.</summary>
    public const string Facts = "ContentFacts__";

    public static IEnumerable<ISymbol> MarkedFields(this INamedTypeSymbol type) =>
        type.GetMembers().Where(static member => member is IFieldSymbol or IPropertySymbol && (member.FindAttribute(Field) != null || member.IsSetByTemplate()));

    public static bool HasMarkedFields(this INamedTypeSymbol type) => type.MarkedFields().Any();

    /// <summary>Whether the type is a component or an asset, which content configures.</summary>
    public static bool IsEngineObject(this ITypeSymbol type) => type.DerivesFrom(EngineObject);

    public static bool IsRecord(this ITypeSymbol type) =>
        type.TypeKind is TypeKind.Class or TypeKind.Interface
        && (type.Is(Record) || type.AllInterfaces.Any(static candidate => candidate.Is(Record))
            || (!type.IsEngineObject() && type.BasesAndSelf().Any(static level => level.HasMarkedFields())));

    /// <summary>The nearest base class with generated facts.</summary>
    public static INamedTypeSymbol? ContentBase(this INamedTypeSymbol type)
    {
        for (var level = type.BaseType; level != null && level.SpecialType != SpecialType.System_Object; level = level.BaseType)
        {
            var isOurs = SymbolEqualityComparer.Default.Equals(level.ContainingAssembly, type.ContainingAssembly);
            if (isOurs ? level.IsGenerated() : level.OriginalDefinition.GetTypeMembers(Facts).Length > 0)
                return level;
        }

        return null;
    }

    /// <summary>Whether members are generated for the type.</summary>
    public static bool IsGenerated(this INamedTypeSymbol type) =>
        type.TypeKind is TypeKind.Class or TypeKind.Struct
        && type.IsPartial()
        && !type.IsHandWritten()
        && (type.HasMarkedFields() || (type.TypeKind == TypeKind.Class && (IsConfigurable(type) || type.IsRecord())));

    /// <summary>Whether a record implements its copying itself.</summary>
    public static bool IsHandWritten(this INamedTypeSymbol type) =>
        !type.IsEngineObject() && type.GetMembers().Any(static member => member is IMethodSymbol && member.Name.EndsWith("CreateSame", System.StringComparison.Ordinal));

    private static bool IsConfigurable(INamedTypeSymbol type) => type.DerivesFrom("Engine.Component") || type.DerivesFrom("Engine.DataAsset");
}
