using System.Collections.Generic;
using System.Linq;
using Engine.Generators.Ui;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Fields;

/// <summary>What makes a type one that content sets and copies take over.</summary>
internal static class ContentFacts
{
    public const string Field = "Engine.FieldAttribute";
    public const string Handler = "Engine.HandlerAttribute";
    public const string Presentation = "Engine.PresentationAttribute";
    public const string EngineObject = "Engine.EngineObject";
    public const string Record = "Engine.IContentRecord";

    /// <summary>The nested class that generated code puts into every content type.</summary>
    public const string Facts = "ContentFacts__";

    public static IEnumerable<ISymbol> MarkedFields(this INamedTypeSymbol type) =>
        type.GetMembers().Where(static member => member is IFieldSymbol or IPropertySymbol && (member.FindAttribute(Field) != null || member.IsSetByTemplate()));

    public static bool HasMarkedFields(this INamedTypeSymbol type) => type.MarkedFields().Any();

    /// <summary>Scene objects are put together by the engine itself; components and assets are what content configures.</summary>
    public static bool IsEngineObject(this ITypeSymbol type) => type.DerivesFrom(EngineObject);

    public static bool IsRecord(this ITypeSymbol type) =>
        type.TypeKind is TypeKind.Class or TypeKind.Interface
        && (type.Is(Record) || type.AllInterfaces.Any(static candidate => candidate.Is(Record))
            || (!type.IsEngineObject() && type.BasesAndSelf().Any(static level => level.HasMarkedFields())));

    /// <summary>The nearest class above that has generated facts of its own.</summary>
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

    /// <summary>True when the generator writes members into the type.</summary>
    public static bool IsGenerated(this INamedTypeSymbol type) =>
        type.TypeKind is TypeKind.Class or TypeKind.Struct
        && type.IsPartial()
        && !type.IsHandWritten()
        && (type.HasMarkedFields() || (type.TypeKind == TypeKind.Class && (IsConfigurable(type) || type.IsRecord())));

    /// <summary>A record that implements its copies itself.</summary>
    public static bool IsHandWritten(this INamedTypeSymbol type) =>
        !type.IsEngineObject() && type.GetMembers().Any(static member => member is IMethodSymbol && member.Name.EndsWith("CreateSame", System.StringComparison.Ordinal));

    private static bool IsConfigurable(INamedTypeSymbol type) => type.DerivesFrom("Engine.Component") || type.DerivesFrom("Engine.DataAsset");
}
