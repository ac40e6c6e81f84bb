using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Generators.Analyzers;

/// <summary>
/// Finds components that lack the attribute Reusable although their base class has it. A single one on a template prevents the reuse of all
/// its copies.
/// </summary>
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

    /// <summary>
    /// Checks a class. Abstract base classes such as Behaviour carry the attribute only to allow it, and do not require it of derived
    /// classes.
    /// </summary>
    private static void Check(SymbolAnalysisContext context)
    {
        var type = (INamedTypeSymbol)context.Symbol;
        var speaksForItself = type.FindAttribute(Reusable) != null || type.GetMembers("IsReusable").Length > 0;
        if (!speaksForItself && type.BaseType is { IsAbstract: false } above && above.OriginalDefinition.FindAttribute(Reusable) != null && type.DerivesFrom("Engine.Component"))
            context.ReportDiagnostic(Diagnostic.Create(Rule, type.Locations.FirstOrDefault(), type.Name, above.Name));
    }
}
