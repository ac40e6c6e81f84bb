/*
 * Writes StartOver methods that put a used object back into its initial state by comparing it with
 * an unused one, named "same" in the generated code. Write first asks FindProblem whether the type
 * can be extended at all, then lets WriteMembers go through its members, where WriteMember picks
 * those that hold state and WriteValue chooses how to reset them. A reason returned by any of
 * these steps travels back as text and becomes an error instead of a source file. Components
 * override the methods of their base, while other classes get a public StartOver that their owner
 * calls.
 */
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Engine.Generators.Classes;
using Engine.Generators.Fields;
using Engine.Generators.Network;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Engine.Generators.Reuse;

/// <summary>
/// Generates the code that resets a reusable component, or an object that is a part of one. <see cref="ContentTypeWriter"/> does the same
/// for content records.
/// </summary>
[Generator]
public sealed class ReuseGenerator : IIncrementalGenerator
{
    private const string Component = "Engine.Component";
    private const string Reusable = "Engine.ReusableAttribute";
    private const string Kept = "Engine.KeptAttribute";

    /// <summary>
    /// The reasons that are returned as text must complete this sentence, as in "Enemy is reusable,
    /// but not partial".
    /// </summary>
    private static readonly DiagnosticDescriptor Unfit = new(
        "ENG040", "Reusable components can be made new", "{0} is reusable, but {1}", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var found = context.SyntaxProvider
            .ForAttributeWithMetadataName(Reusable, static (_, _) => true, static (match, _) => (Type: (INamedTypeSymbol)match.TargetSymbol, Node: match.TargetNode))
            .Where(static match => match.Type.DerivesFrom(Component) || !match.Type.IsRecord())
            .Select(static (match, _) => Write(match.Type, match.Node));
        context.RegisterSourceOutput(found, static (output, type) =>
        {
            if (type.Problem != null)
                output.ReportDiagnostic(Diagnostic.Create(Unfit, type.Place.ToLocation(), type.Name, type.Problem));
            else
                output.AddSource(type.File, type.Code);
        });
    }

    private static (string Name, string File, string Code, string? Problem, Place Place) Write(INamedTypeSymbol type, SyntaxNode node)
    {
        var self = type.Code();
        var code = new StringBuilder();
        // Members are only looked at if the type itself is fit. WriteMembers may have filled the
        // builder in part before it finds a problem, so the code is thrown away in that case.
        var problem = FindProblem(type) ?? WriteMembers(code, type);
        if (problem != null)
            return (type.Name, "", "", problem, Place.Of(node));

        if (!type.DerivesFrom(Component))
        {
            // GetMembers does not return inherited members, so those of a reusable base must be
            // reset by its own StartOver. Any other base has none that was generated here, and the
            // call is left out.
            var above = IsPart(type.BaseType!) ? "base.StartOver(same);\n" : "";
            return (type.Name, type.FileName("Reuse"), PartialWriter.Wrap(type, $"public void StartOver({self} same)\n{{\n{above}{code}}}\n"), null, Place.Of(node));
        }

        // C# wants an override of a protected internal member to repeat both words within the
        // assembly that declares it, but to say only protected where internals of that assembly
        // are not visible.
        var isOwn = type.ContainingAssembly.Name == "Engine";
        var head = $"{(isOwn ? "protected internal" : "protected")} override ";
        // The exact comparison matters for subclasses. If Boss derives from Enemy and only Enemy
        // is marked, Boss inherits this property and gets false, because nothing would reset the
        // members that Boss adds. Abstract types and those that declare IsReusable themselves are
        // left out.
        var whole = type.IsAbstract || type.GetMembers("IsReusable").Length > 0 ? "" : $"{head}bool IsReusable => GetType() == typeof({self});\n";
        whole += $"{head}void StartOver(global::Engine.Component fresh)\n{{\nbase.StartOver(fresh);\nvar same = ({self})fresh;\n{code}}}\n";
        return (type.Name, type.FileName("Reuse"), PartialWriter.Wrap(type, whole), null, Place.Of(node));
    }

    /// <summary>Whether the record or one of its base types is marked as reusable.</summary>
    public static bool IsReusableRecord(INamedTypeSymbol type) => type.BasesAndSelf().Any(static level => level.OriginalDefinition.FindAttribute(Reusable) != null);

    /// <summary>
    /// Generates the code that resets the members of a type to the values of an unused object named "same"; returns the reason if that is
    /// impossible.
    /// </summary>
    public static string? WriteMembers(StringBuilder code, INamedTypeSymbol type)
    {
        string? problem = null;
        // Once a reason is found, ??= no longer calls WriteMember, so the first unfit member in
        // the list is the one reported.
        foreach (var member in type.GetMembers().Where(static member => !member.IsStatic && member.FindAttribute(Kept) == null))
            problem ??= WriteMember(code, member);

        return problem;
    }

    private static string? FindProblem(INamedTypeSymbol type)
    {
        if (!type.IsWhollyPartial())
            return "not partial";

        if (!type.DerivesFrom(Component))
            return null;

        // Looks for the nearest base below Component that is not marked, since its members would
        // not be reset. With C : B : Component and only C marked, the result is "B is not".
        // OriginalDefinition is used because the attribute of a generic base stands on its
        // definition.
        return type.BaseType!.BasesAndSelf().TakeWhile(static level => !level.Is(Component)).FirstOrDefault(static level => level.OriginalDefinition.FindAttribute(Reusable) == null) is { } other
            ? $"{other.Name} is not"
            : null;
    }

    /// <summary>
    /// Resets one member to its initial value. Members that content sets are skipped, because they are copied from the template anyway.
    /// </summary>
    private static string? WriteMember(StringBuilder code, ISymbol member)
    {
        switch (member)
        {
            // Only events without written accessors have a field that can be set to null, which
            // drops all subscribers.
            case IEventSymbol { AddMethod.IsImplicitlyDeclared: true }:
                code.Append($"{member.Name} = null;\n");
                return null;
            // Implicit fields are left out here because the backing field of a property is reset
            // through the property, in a case below.
            case IFieldSymbol { IsConst: false, IsImplicitlyDeclared: false } field when field.FindAttribute(ContentFacts.Field) == null:
                return WriteValue(code, field, field.Type, !field.IsReadOnly);
            // Must come before the case for stored properties, so that a sync property is assigned
            // between these two calls and does not go through WriteValue.
            case IPropertySymbol property when property.IsSync():
                code.Append($"BeginStore();\n{property.Name} = same.{property.Name};\nEndStore();\n");
                return null;
            // An init accessor counts as not writable, because StartOver runs long after the
            // object was constructed.
            case IPropertySymbol property when IsStored(property) && property.FindAttribute(ContentFacts.Field) == null:
                return SetsMore(property) ? $"setting {property.Name} does more than keep the value" : WriteValue(code, property, property.Type, property.SetMethod is { IsInitOnly: false });
            default:
                return null;
        }
    }

    /// <summary>
    /// A backing field names its property as the associated symbol. Computed properties have no
    /// such field and hold nothing to reset.
    /// </summary>
    private static bool IsStored(IPropertySymbol property) =>
        property.ContainingType.GetMembers().Any(member => member is IFieldSymbol field && SymbolEqualityComparer.Default.Equals(field.AssociatedSymbol, property));

    /// <summary>
    /// Resets a value. Collections are cleared and keep their capacity; other objects are not copied from the unused object, because both
    /// would then share them.
    /// </summary>
    private static string? WriteValue(StringBuilder code, ISymbol member, ITypeSymbol type, bool isWritable)
    {
        var name = member.Name;
        // A part that cannot be replaced is reset in place, against the matching part of the
        // unused object. A writable one goes on to the general rules below.
        if (IsPart(type) && !isWritable)
        {
            code.Append($"{name}.StartOver(same.{name});\n");
            return null;
        }

        // Arrays must be excluded, because they implement IList and would be found to have a
        // Clear() that cannot be called on them directly. Value types are assigned whole instead.
        var canClear = !type.IsValueType && type is not IArrayTypeSymbol && CanClear(type);
        // The order of the branches decides. What can be cleared keeps its own object, and becomes
        // null only if it is null in the unused one. A writable array such as new int[4] is cloned
        // so that the two objects do not share it, while null or an empty array can be assigned as
        // it is. A read-only array is overwritten element by element.
        if (canClear && isWritable)
            code.Append($"if (same.{name} == null)\n{name} = null;\nelse\n{name}.Clear();\n");
        else if (canClear)
            code.Append($"{name}.Clear();\n");
        else if (isWritable && BeginsWithOwn(member, type))
            return $"{name} begins with an object that has no Clear()";
        else if (isWritable)
            code.Append(type is IArrayTypeSymbol ? $"{name} = same.{name} is {{ Length: > 0 }} ? ({type.Code()})same.{name}.Clone() : same.{name};\n" : $"{name} = same.{name};\n");
        else if (type is IArrayTypeSymbol)
            code.Append($"same.{name}.CopyTo({name}, 0);\n");
        else if (!type.IsValueType && type.SpecialType != SpecialType.System_String && type.TypeKind != TypeKind.Delegate && !type.IsEngineObject())
            return $"{name} has neither Clear() nor a setter";

        // Also reached with nothing written: read-only value types, strings, delegates and engine
        // objects keep what they have.
        return null;
    }

    /// <summary>Whether the type is a reusable object that a component creates and that is reset together with it.</summary>
    private static bool IsPart(ITypeSymbol type) =>
        type is INamedTypeSymbol { TypeKind: TypeKind.Class } && type.OriginalDefinition.FindAttribute(Reusable) != null && !type.DerivesFrom(Component) && !type.IsRecord();

    /// <summary>
    /// Judges by the initializer in the source alone, so "= new Foo()" and "= new()" count, but an
    /// object assigned in a constructor does not. Array creations are another kind of syntax and do
    /// not count either.
    /// </summary>
    private static bool BeginsWithOwn(ISymbol member, ITypeSymbol type)
    {
        var value = SyntaxOf(member) switch
        {
            VariableDeclaratorSyntax field => field.Initializer?.Value,
            PropertyDeclarationSyntax property => property.Initializer?.Value,
            _ => null,
        };
        return value is BaseObjectCreationExpressionSyntax && type is { IsValueType: false, TypeKind: not TypeKind.Delegate };
    }

    /// <summary>
    /// Finds a set accessor with a body, whose other effects would run on each reset. "set;" has no
    /// body, and init has another keyword.
    /// </summary>
    private static bool SetsMore(IPropertySymbol property) =>
        SyntaxOf(property) is PropertyDeclarationSyntax { AccessorList.Accessors: var accessors }
        && accessors.Any(static accessor => accessor.Keyword.ValueText == "set" && (accessor.Body != null || accessor.ExpressionBody != null));

    private static SyntaxNode? SyntaxOf(ISymbol member) => member.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax();

    /// <summary>
    /// Interfaces are searched as well, because a member typed IList&lt;int&gt; gets its Clear()
    /// from ICollection&lt;int&gt;.
    /// </summary>
    private static bool CanClear(ITypeSymbol type) =>
        type.BasesAndSelf().Cast<ITypeSymbol>().Concat(type.AllInterfaces).Any(static level => level.GetMembers("Clear").Any(static member => member is IMethodSymbol { Parameters.Length: 0, IsStatic: false, DeclaredAccessibility: Accessibility.Public or Accessibility.Internal }));
}
