using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Engine.Generators.Analyzers;

/// <summary>Rejects clocks in game code whose changes bindings cannot observe and that tests cannot control.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class ClockAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Rule = new(
        "ENG012", "Game code asks clocks that can be followed", "Nothing on screen follows {0}, and no test can move it: ask SafeClock, AppDateTime or Runtime.Current.Time; rules get the time as an argument",
        "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterOperationAction(Check, OperationKind.PropertyReference);
    }

    private static void Check(OperationAnalysisContext context)
    {
        var property = ((IPropertyReferenceOperation)context.Operation).Property;
        if (property.Name is "Now" or "UtcNow" or "Today"
            && property.ContainingType.ToDisplayString() is "System.DateTime" or "System.DateTimeOffset" or "Engine.IRealClock"
            && context.ContainingSymbol.IsGameCode())
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Operation.Syntax.GetLocation(), $"{property.ContainingType.Name}.{property.Name}"));
    }
}
