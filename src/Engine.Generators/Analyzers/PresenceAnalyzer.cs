using System;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Generators.Analyzers;

/// <summary>Rejects tests that take a destroyed engine object for a present one.</summary>
/// <remarks>
/// "is { } found", "?." and "??" may follow one of the engine's lookups directly, since these never return what is
/// destroyed. Once the result is kept anywhere, also in a local variable, it may be.
/// </remarks>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class PresenceAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Rule = new(
        "ENG010", "Engine objects are tested with Exists()", "A destroyed {0} is not null: test it with Exists()", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSyntaxNodeAction(
            CheckComparison, SyntaxKind.EqualsExpression, SyntaxKind.NotEqualsExpression);
        context.RegisterSyntaxNodeAction(
            CheckCoalescing, SyntaxKind.CoalesceExpression, SyntaxKind.CoalesceAssignmentExpression);
        context.RegisterSyntaxNodeAction(CheckAccess, SyntaxKind.ConditionalAccessExpression);
        context.RegisterSyntaxNodeAction(CheckPattern, SyntaxKind.IsPatternExpression);
    }

    private static void CheckComparison(SyntaxNodeAnalysisContext context)
    {
        var comparison = (BinaryExpressionSyntax)context.Node;
        if (IsNull(comparison.Right))
            Check(context, comparison.Left);
        else if (IsNull(comparison.Left))
            Check(context, comparison.Right);
    }

    private static void CheckCoalescing(SyntaxNodeAnalysisContext context) =>
        Check(context, context.Node is BinaryExpressionSyntax binary ? binary.Left : ((AssignmentExpressionSyntax)context.Node).Left, mayFollowLookup: true);

    private static void CheckAccess(SyntaxNodeAnalysisContext context) =>
        Check(context, ((ConditionalAccessExpressionSyntax)context.Node).Expression, mayFollowLookup: true);

    private static void CheckPattern(SyntaxNodeAnalysisContext context)
    {
        var test = (IsPatternExpressionSyntax)context.Node;
        var pattern = test.Pattern is UnaryPatternSyntax negated ? negated.Pattern : test.Pattern;
        if (pattern is ConstantPatternSyntax constant ? IsNull(constant.Expression) : IsMerePresence(pattern))
            Check(context, test.Expression, mayFollowLookup: pattern is not ConstantPatternSyntax);
    }

    private static bool IsMerePresence(PatternSyntax pattern) =>
        pattern is RecursivePatternSyntax { Type: null, PositionalPatternClause: null, PropertyPatternClause.Subpatterns.Count: 0 };

    private static bool IsLookup(SyntaxNodeAnalysisContext context, ExpressionSyntax expression) => expression switch
    {
        InvocationExpressionSyntax => context.SemanticModel.GetSymbolInfo(expression, context.CancellationToken).Symbol is IMethodSymbol method
            && (method.ContainingNamespace.ToDisplayString() + ".").StartsWith("Engine.", StringComparison.Ordinal),
        AwaitExpressionSyntax waiting => IsLookup(context, waiting.Expression),
        ConditionalAccessExpressionSyntax access => IsLookup(context, access.WhenNotNull),
        _ => false,
    };

    private static bool IsNull(ExpressionSyntax expression) => expression.IsKind(SyntaxKind.NullLiteralExpression);

    private static void Check(SyntaxNodeAnalysisContext context, ExpressionSyntax tested, bool mayFollowLookup = false)
    {
        while (tested is ParenthesizedExpressionSyntax parenthesized)
            tested = parenthesized.Expression;

        // What follows a cast asks for the type, not for presence.
        if (tested is BinaryExpressionSyntax { RawKind: (int)SyntaxKind.AsExpression })
            return;

        var type = context.SemanticModel.GetTypeInfo(tested, context.CancellationToken).Type;
        if (type.CanBeDestroyed() && !(mayFollowLookup && IsLookup(context, tested)))
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Node.GetLocation(), type!.Name));
    }
}
