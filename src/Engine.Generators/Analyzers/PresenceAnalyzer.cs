using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Generators.Analyzers;

/// <summary>Rejects tests that take a destroyed engine object for a present one.</summary>
/// <remarks>
/// A pattern such as "is { } found" is allowed directly on a call: lookups never return what is destroyed.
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
        Check(context, context.Node is BinaryExpressionSyntax binary ? binary.Left : ((AssignmentExpressionSyntax)context.Node).Left);

    private static void CheckAccess(SyntaxNodeAnalysisContext context) =>
        Check(context, ((ConditionalAccessExpressionSyntax)context.Node).Expression);

    private static void CheckPattern(SyntaxNodeAnalysisContext context)
    {
        var test = (IsPatternExpressionSyntax)context.Node;
        var pattern = test.Pattern is UnaryPatternSyntax negated ? negated.Pattern : test.Pattern;
        if (pattern is ConstantPatternSyntax constant ? IsNull(constant.Expression) : IsMerePresence(pattern) && !IsCall(test.Expression))
            Check(context, test.Expression);
    }

    private static bool IsMerePresence(PatternSyntax pattern) =>
        pattern is RecursivePatternSyntax { Type: null, PositionalPatternClause: null, PropertyPatternClause.Subpatterns.Count: 0 };

    private static bool IsCall(ExpressionSyntax expression) => expression switch
    {
        InvocationExpressionSyntax => true,
        ConditionalAccessExpressionSyntax access => IsCall(access.WhenNotNull),
        _ => false,
    };

    private static bool IsNull(ExpressionSyntax expression) => expression.IsKind(SyntaxKind.NullLiteralExpression);

    private static void Check(SyntaxNodeAnalysisContext context, ExpressionSyntax tested)
    {
        var type = context.SemanticModel.GetTypeInfo(tested, context.CancellationToken).Type;
        if (type.IsEngineObject())
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Node.GetLocation(), type!.Name));
    }
}
