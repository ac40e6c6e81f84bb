/*
 * Reports ENG011 for static fields, properties and events of game code that can change after
 * initialisation. Check filters by static and game code, then HoldsState decides by the kind of
 * member. Readonly fields need a closer look: BeginsEmpty reads their initializer, and
 * IsCollection tells whether the declared type is one that can be filled later.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Generators.Analyzers;

/// <summary>Rejects mutable static state in game code, which all runtimes of a process would share.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class MutableStaticAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Rule = new(
        "ENG011", "Game code has no mutable static fields", "{0} would be shared by every runtime of the process: keep it in a service of Runtime.Current", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSymbolAction(Check, SymbolKind.Field, SymbolKind.Property, SymbolKind.Event);
    }

    private static void Check(SymbolAnalysisContext context)
    {
        if (context.Symbol.IsStatic && context.Symbol.IsGameCode() && HoldsState(context.Symbol))
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Symbol.Locations.FirstOrDefault(), context.Symbol.Name));
    }

    /// <summary>
    /// A property with a setter counts only if a field of the type belongs to it: "static int Count
    /// { get; set; }" has such a backing field, while a property that merely forwards to something
    /// else has none. An event counts as well if its add accessor is implicitly declared, which
    /// means that the compiler stores its handlers. The arm for properties without a setter has to
    /// stand before the general one, because get-only properties have backing fields too.
    /// </summary>
    private static bool HoldsState(ISymbol member) => member switch
    {
        IFieldSymbol field => !field.IsConst && (!field.IsReadOnly || BeginsEmpty(field)),
        IPropertySymbol { SetMethod: null } => false,
        _ => member.ContainingType.GetMembers().Any(field =>
            field is IFieldSymbol { AssociatedSymbol: { } owner } && SymbolEqualityComparer.Default.Equals(owner, member))
            || member is IEventSymbol { AddMethod.IsImplicitlyDeclared: true },
    };

    /// <summary>
    /// Whether a collection is initially empty and therefore meant to be filled later; constant tables are complete from the start.
    /// </summary>
    private static bool BeginsEmpty(IFieldSymbol field) =>
        field.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is VariableDeclaratorSyntax { Initializer.Value: { } value }
        && value switch
        {
            ArrayCreationExpressionSyntax array => array.Initializer == null,
            BaseObjectCreationExpressionSyntax creation => creation is { Initializer: null, ArgumentList: null or { Arguments.Count: 0 } } && IsCollection(field.Type),
            CollectionExpressionSyntax collection => collection.Elements.Count == 0 && IsCollection(field.Type),
            _ => false,
        };

    /// <summary>
    /// Only classes of these two namespaces pass. So "static readonly List&lt;int&gt; Seen = new()"
    /// is reported, but the same field with "new() { 1, 2 }" is taken for a constant table, and a
    /// plain "new object()" used as a lock is left alone.
    /// </summary>
    private static bool IsCollection(ITypeSymbol type) =>
        type.TypeKind == TypeKind.Class
        && type.ContainingNamespace?.ToDisplayString() is "System.Collections.Generic" or "System.Collections.Concurrent";
}
