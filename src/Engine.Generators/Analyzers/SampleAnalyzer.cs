/*
 * Reports ENG015 for methods that carry the sample attribute but have an unsuitable signature.
 * Check selects the methods by attribute, and IsFit accepts two forms: one without parameters that
 * returns something, and one that takes the account and returns nothing. For the second form,
 * FindFirstThatFurnishes makes sure that a class has only one.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Generators.Analyzers;

/// <summary>Rejects sample methods with which a screen cannot be opened.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class SampleAnalyzer : DiagnosticAnalyzer
{
    /// <summary>
    /// Both names are compared as text, so if one of these types is renamed or moved, its constant
    /// has to change with it.
    /// </summary>
    private const string Attribute = "Engine.Ui.SampleAttribute";
    private const string Account = "Game.Account.PlayerAccount";

    private static readonly DiagnosticDescriptor Rule = new(
        "ENG015", "Samples can be used to open a screen",
        "{0} gives no sample: write \"static T Sample()\" for what the screen shows, and at most one \"static void Sample(PlayerAccount account)\", which furnishes its player",
        "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSymbolAction(Check, SymbolKind.Method);
    }

    private static void Check(SymbolAnalysisContext context)
    {
        var method = (IMethodSymbol)context.Symbol;
        if (method.FindAttribute(Attribute) != null && !IsFit(method))
            context.ReportDiagnostic(Diagnostic.Create(Rule, method.Locations[0], $"{method.ContainingType.Name}.{method.Name}"));
    }

    /// <summary>
    /// A class may have several samples without parameters. Of two methods that take the account,
    /// the one that comes first among the members is fit and the other is reported.
    /// </summary>
    private static bool IsFit(IMethodSymbol method) => method is { IsStatic: true, IsGenericMethod: false } && method.Parameters.Length switch
    {
        0 => !method.ReturnsVoid,
        1 => method.ReturnsVoid && method.Parameters[0].Type.ToDisplayString() == Account && SymbolEqualityComparer.Default.Equals(method, FindFirstThatFurnishes(method.ContainingType)),
        _ => false,
    };

    /// <summary>
    /// First finds a match here, because IsFit calls this only for a method with one parameter,
    /// after Check has seen its attribute.
    /// </summary>
    private static IMethodSymbol FindFirstThatFurnishes(INamedTypeSymbol type) =>
        type.GetMembers().OfType<IMethodSymbol>().First(static method => method.Parameters.Length > 0 && method.FindAttribute(Attribute) != null);
}
