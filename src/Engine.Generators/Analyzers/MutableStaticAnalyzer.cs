using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Generators.Analyzers;

/// <summary>Keeps game code free of state that all runtimes of a process would share.</summary>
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
        context.RegisterSymbolAction(Check, SymbolKind.Field, SymbolKind.Event);
    }

    private static void Check(SymbolAnalysisContext context)
    {
        if (!IsGameCode(context.Symbol) || !context.Symbol.IsStatic)
            return;

        var isMutable = context.Symbol is not IFieldSymbol field || (!field.IsConst && !field.IsReadOnly);
        // The event itself is reported, not the field behind it.
        var named = context.Symbol is IFieldSymbol { AssociatedSymbol: { } property } ? property : context.Symbol;
        if (isMutable && !(context.Symbol is IFieldSymbol && named is IEventSymbol))
            context.ReportDiagnostic(Diagnostic.Create(Rule, named.Locations.FirstOrDefault(), named.Name));
    }

    private static bool IsGameCode(ISymbol symbol)
    {
        var level = symbol.ContainingNamespace;
        while (level is { ContainingNamespace.IsGlobalNamespace: false })
            level = level.ContainingNamespace;

        return level?.Name == "Game";
    }
}
