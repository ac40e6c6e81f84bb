/*
 * Reports ENG014 where game code reads Random.Shared or creates its own generator. Initialize
 * registers Check, which the compiler calls for each property reference and object creation. These
 * calls may run in parallel, so Check works only with its context and the immutable rule.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Engine.Generators.Analyzers;

/// <summary>Rejects random numbers in game code that cannot be repeated with a seed.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class ChanceAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Rule = new(
        "ENG014", "Game code draws from sources that can be repeated", "No seed repeats this: draw from GameCore.GameRandom in matches, else from Runtime.Current.Random or a branch of it",
        "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterOperationAction(Check, OperationKind.PropertyReference, OperationKind.ObjectCreation);
    }

    private static void Check(OperationAnalysisContext context)
    {
        // A System.Random is rejected even with a seed, as in new Random(5). An
        // Engine.RandomSource is rejected only if its constructor call has no arguments.
        var isOwn = context.Operation switch
        {
            IPropertyReferenceOperation { Property: { Name: "Shared" } property } => property.ContainingType.Is("System.Random"),
            IObjectCreationOperation made => made.Type.Is("System.Random") || (made.Arguments.IsEmpty && made.Type.Is("Engine.RandomSource")),
            _ => false,
        };
        // The same operation outside game code is not reported.
        if (isOwn && context.ContainingSymbol.IsGameCode())
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Operation.Syntax.GetLocation()));
    }
}
