/*
 * Reports ENG010 where a null comparison, a null or empty property pattern, "??", "??=" or "?." is
 * applied to a value that may be a destroyed object. Check gets the tested operand from
 * FindTested, looks at its static type, and then considers the exception for lookups:
 * MayFollowLookup judges the form of the test, IsLookup the operand, and both have to agree. The
 * relevant interfaces are gathered in one EngineInterfaces per compilation, which the node
 * callbacks share.
 */
using System;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Generators.Analyzers;

/// <summary>Rejects null checks that would treat a destroyed engine object as existing.</summary>
/// <remarks>
/// "is { } found", "?." and "??" are allowed directly after one of the engine's lookups, which never return destroyed objects.
/// They are not allowed on a stored result, even in a local variable, because the object may have been destroyed since.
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
        // The compilation start action gives each compilation its own EngineInterfaces. Created
        // per node, it would search the assemblies again for each check of an interface.
        context.RegisterCompilationStartAction(static start =>
        {
            var interfaces = new EngineInterfaces(start.Compilation);
            start.RegisterSyntaxNodeAction(
                node => Check(node, interfaces),
                SyntaxKind.EqualsExpression,
                SyntaxKind.NotEqualsExpression,
                SyntaxKind.CoalesceExpression,
                SyntaxKind.CoalesceAssignmentExpression,
                SyntaxKind.ConditionalAccessExpression,
                SyntaxKind.IsPatternExpression);
        });
    }

    private static void Check(SyntaxNodeAnalysisContext context, EngineInterfaces interfaces)
    {
        if (FindTested(context.Node) is not { } tested)
            return;

        // Parentheses have to go first, because both the test for "as" and IsLookup match on the
        // kind of the outermost expression.
        while (tested is ParenthesizedExpressionSyntax parenthesized)
            tested = parenthesized.Expression;

        // A null check after "as" tests the type, not whether the object exists.
        if (tested is BinaryExpressionSyntax { RawKind: (int)SyntaxKind.AsExpression })
            return;

        // This is the type before any conversion; it is null if the expression has none. Both
        // checks below answer false for null, so type is set by the time its name is read.
        var type = context.SemanticModel.GetTypeInfo(tested, context.CancellationToken).Type;
        if ((type.CanBeDestroyed() || interfaces.Contains(type)) && !(MayFollowLookup(context.Node) && IsLookup(context, tested)))
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Node.GetLocation(), type!.Name));
    }

    /// <summary>The expression that is checked for null, if the node is such a check.</summary>
    private static ExpressionSyntax? FindTested(SyntaxNode node) => node switch
    {
        BinaryExpressionSyntax { RawKind: (int)SyntaxKind.CoalesceExpression } coalescing => coalescing.Left,
        BinaryExpressionSyntax comparison => IsNull(comparison.Right) ? comparison.Left : IsNull(comparison.Left) ? comparison.Right : null,
        AssignmentExpressionSyntax assignment => assignment.Left,
        ConditionalAccessExpressionSyntax access => access.Expression,
        IsPatternExpressionSyntax test when IsNullPattern(Positive(test)) || IsMerePresence(Positive(test)) => test.Expression,
        _ => null,
    };

    /// <summary>
    /// "==", "!=", "is null" and "is not null" stay forbidden even directly after a lookup. "Find()
    /// is { } found" and "Find() ?? other" may pass, and so may "is not { } found", since Positive
    /// removes the "not" before the pattern is judged.
    /// </summary>
    private static bool MayFollowLookup(SyntaxNode node) => node switch
    {
        BinaryExpressionSyntax => node.IsKind(SyntaxKind.CoalesceExpression),
        IsPatternExpressionSyntax test => !IsNullPattern(Positive(test)),
        _ => true,
    };

    /// <summary>
    /// Removes one "not", so that "is not null" and "is null" are recognised by the same test.
    /// </summary>
    private static PatternSyntax Positive(IsPatternExpressionSyntax test) =>
        test.Pattern is UnaryPatternSyntax negated ? negated.Pattern : test.Pattern;

    private static bool IsNullPattern(PatternSyntax pattern) => pattern is ConstantPatternSyntax constant && IsNull(constant.Expression);

    /// <summary>
    /// Matches "{ }" with or without a variable name. A pattern with a type or with subpatterns,
    /// such as "{ Length: 0 }", asks for more than presence and is not matched.
    /// </summary>
    private static bool IsMerePresence(PatternSyntax pattern) =>
        pattern is RecursivePatternSyntax { Type: null, PositionalPatternClause: null, PropertyPatternClause.Subpatterns.Count: 0 };

    /// <summary>
    /// The dot is added so that the namespace Engine itself and those below it match, but a name
    /// such as EngineTools does not. An awaited call is judged by the call, and "a?.Find()" by the
    /// part after the "?.", which yields the value.
    /// </summary>
    private static bool IsLookup(SyntaxNodeAnalysisContext context, ExpressionSyntax expression) => expression switch
    {
        InvocationExpressionSyntax => context.SemanticModel.GetSymbolInfo(expression, context.CancellationToken).Symbol is IMethodSymbol method
            && (method.ContainingNamespace.ToDisplayString() + ".").StartsWith("Engine.", StringComparison.Ordinal),
        AwaitExpressionSyntax waiting => IsLookup(context, waiting.Expression),
        ConditionalAccessExpressionSyntax access => IsLookup(context, access.WhenNotNull),
        _ => false,
    };

    private static bool IsNull(ExpressionSyntax expression) => expression.IsKind(SyntaxKind.NullLiteralExpression);
}
