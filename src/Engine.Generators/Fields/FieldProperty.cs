using System.Linq;
using System.Text;
using Engine.Generators.Ui;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Fields;

/// <summary>
/// Generates partial properties that report their changes, and access to their fields for content and copies, which must not report any.
/// </summary>
internal static class FieldProperty
{
    private const string AnyHook = "OnFieldChanged";
    private const string Sync = "Engine.Network.SyncAttribute";

    /// <summary>Whether this generator implements the property; synchronised properties belong to the network generator.</summary>
    public static bool IsWritten(ISymbol member) =>
        member is IPropertySymbol { IsPartialDefinition: true, ContainingType.TypeKind: TypeKind.Class } && member.FindAttribute(Sync) == null;

    /// <summary>Whether the property of an asset or record refers to other assets, which are then loaded at its first use.</summary>
    public static bool IsLate(ISymbol member) =>
        IsWritten(member) && !member.ContainingType.DerivesFrom("Engine.Component") && member.FindAttribute(UiFacts.Bind) == null && HoldsAssets(((IPropertySymbol)member).Type);

    public static string LateName(ISymbol member) => $"_late{member.Name}";

    /// <summary>
    /// The target of assignments by content and copies. They bypass the setter, because the object is not in use yet and must not report
    /// changes.
    /// </summary>
    public static string Target(ISymbol member, string owner) =>
        IsWritten(member) ? $"{ContentFacts.Facts}.ValueOf{member.Name}({owner})" : owner + "." + member.Name;

    public static void WriteImplementation(StringBuilder code, IPropertySymbol property)
    {
        var type = property.Type.AnnotatedCode();
        var hook = $"On{property.Name}Changed";
        var changes = property.FindAttribute(UiFacts.Bind) == null ? null : $"_{char.ToLowerInvariant(property.Name[0])}{property.Name.Substring(1)}Changes";
        var late = IsLate(property) ? "this." + LateName(property) : null;
        code.Append(changes == null ? "" : $"private global::Engine.Changes {changes};\n");
        code.Append(late == null ? "" : $"private global::Engine.LateReference {LateName(property)};\n");
        code.Append($"{Declarations.ModifiersOf(property)} {type} {property.Name}\n{{\n{Declarations.AccessorModifiersOf(property.GetMethod!)}get\n{{\n");
        code.Append(changes == null ? "" : $"global::Engine.Changes.Read(ref this.{changes});\n");
        code.Append(late == null ? "" : $"global::Engine.LateReference.Follow(ref {late}, this);\n");
        code.Append(CanBeDestroyed(property) ? "return global::Engine.Existence.Exists(field) ? field : null;\n}\n" : "return field;\n}\n");
        code.Append($"{Declarations.AccessorModifiersOf(property.SetMethod!)}set\n{{\n");
        code.Append(late == null ? "" : $"{late} = null;\n");
        if (IsComparable(property.Type))
            code.Append($"if (global::System.Collections.Generic.EqualityComparer<{type}>.Default.Equals(field, value))\nreturn;\n");

        code.Append($"field = value;\n{hook}();\n").Append(HearsAll(property.ContainingType) ? AnyHook + "();\n" : "");
        code.Append(changes == null ? "" : $"this.{changes}?.Raise();\n").Append("}\n}\n");
        code.Append($"partial void {hook}();\n");
    }

    public static void WriteAccessor(StringBuilder code, ISymbol member, string self) =>
        code.Append($"[global::System.Runtime.CompilerServices.UnsafeAccessor(global::System.Runtime.CompilerServices.UnsafeAccessorKind.Field, Name = \"<{member.Name}>k__BackingField\")]\n")
            .Append($"internal static extern ref {CopyExpression.TypeOf(member).AnnotatedCode()} ValueOf{member.Name}({self} owner);\n");

    private static bool HoldsAssets(ITypeSymbol type) => type switch
    {
        IArrayTypeSymbol array => array.ElementType.IsEngineObject(),
        INamedTypeSymbol { Name: "List" } list => list.TypeArguments[0].IsEngineObject(),
        _ => type.IsEngineObject(),
    };

    private static bool CanBeDestroyed(IPropertySymbol property) =>
        property.Type.NullableAnnotation == NullableAnnotation.Annotated && property.Type.IsEngineObject();

    /// <summary>Whether a setter can compare values; for other value types, the comparison would allocate.</summary>
    private static bool IsComparable(ITypeSymbol type) =>
        type.IsReferenceType || type.TypeKind == TypeKind.Enum || type.OriginalDefinition.SpecialType != SpecialType.None
        || type.AllInterfaces.Any(static candidate => candidate.Name == "IEquatable");

    private static bool HearsAll(INamedTypeSymbol type) => type.BasesAndSelf().Any(level =>
        level.GetMembers(AnyHook).Any(member => member is IMethodSymbol { Parameters.Length: 0 } && IsVisible(member, type)));

    private static bool IsVisible(ISymbol member, INamedTypeSymbol from) => member.DeclaredAccessibility switch
    {
        Accessibility.Private => SymbolEqualityComparer.Default.Equals(member.ContainingType, from),
        Accessibility.Internal or Accessibility.ProtectedAndInternal => SymbolEqualityComparer.Default.Equals(member.ContainingAssembly, from.ContainingAssembly),
        _ => true,
    };
}
