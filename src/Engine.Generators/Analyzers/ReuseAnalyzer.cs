using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Generators.Analyzers;

/// <summary>Finds components that forgot to be reusable. One of them on a template keeps all of its copies from being used again.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class ReuseAnalyzer : DiagnosticAnalyzer
{
    private const string Reusable = "Engine.ReusableAttribute";

    private static readonly DiagnosticDescriptor Rule = new(
        "ENG041", "What derives from a reusable component is reusable as well", "{0} derives from {1}, which is reusable: mark it with [Reusable], too, or override IsReusable", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSymbolAction(Check, SymbolKind.NamedType);
    }

    /// <summary>Abstract classes such as Behaviour are marked so that others can be, and demand nothing.</summary>
    private static void Check(SymbolAnalysisContext context)
    {
        var type = (INamedTypeSymbol)context.Symbol;
        var speaksForItself = type.FindAttribute(Reusable) != null || type.GetMembers("IsReusable").Length > 0;
        if (!speaksForItself && type.BaseType is { IsAbstract: false } above && above.OriginalDefinition.FindAttribute(Reusable) != null && type.DerivesFrom("Engine.Component"))
            context.ReportDiagnostic(Diagnostic.Create(Rule, type.Locations.FirstOrDefault(), type.Name, above.Name));
    }
}
