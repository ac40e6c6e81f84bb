/*
 * Checks how code reads clocks, with two independent rules. Check looks at property references and
 * reports ENG012 for clock properties read in game code. CheckPrecision looks at conversions and
 * reports ENG016 for engine times turned directly into a float. Both may run in parallel and keep
 * no state between calls.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Engine.Generators.Analyzers;

/// <summary>
/// Rejects clocks in game code whose changes bindings cannot observe and that tests cannot control, and everywhere the time since the start as
/// a float: after some days, it has the same value in several frames.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class ClockAnalyzer : DiagnosticAnalyzer
{
    /// <summary>
    /// Check fills the placeholder with type and property, such as DateTime.UtcNow.
    /// </summary>
    private static readonly DiagnosticDescriptor Rule = new(
        "ENG012", "Game code asks clocks that can be followed", "Nothing on screen follows {0}, and no test can move it: ask SafeClock, AppDateTime or Runtime.Current.Time; rules get the time as an argument",
        "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    private static readonly DiagnosticDescriptor PrecisionRule = new(
        "ENG016", "Times since the start are no floats", "After some days, a float stands still for several frames: calculate with Time.{0} itself, and convert the result",
        "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    /// <summary>
    /// Each rule that a callback reports must be listed here, because Roslyn rejects diagnostics
    /// with an undeclared ID.
    /// </summary>
    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule, PrecisionRule];

    public override void Initialize(AnalysisContext context)
    {
        // Generated code is neither analysed nor reported, which holds for both rules.
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterOperationAction(Check, OperationKind.PropertyReference);
        context.RegisterOperationAction(CheckPrecision, OperationKind.Conversion);
    }

    private static void Check(OperationAnalysisContext context)
    {
        var property = ((IPropertyReferenceOperation)context.Operation).Property;
        // Name and containing type must both match, so a property called Now on another type
        // passes.
        if (property.Name is "Now" or "UtcNow" or "Today"
            && property.ContainingType.ToDisplayString() is "System.DateTime" or "System.DateTimeOffset" or "Engine.IRealClock"
            && context.ContainingSymbol.IsGameCode())
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Operation.Syntax.GetLocation(), $"{property.ContainingType.Name}.{property.Name}"));
    }

    /// <summary>
    /// Unlike Check, this does not ask for game code, so the rule also holds in the engine itself.
    /// </summary>
    private static void CheckPrecision(OperationAnalysisContext context)
    {
        var conversion = (IConversionOperation)context.Operation;
        // Only a time that is itself the operand matches: (float)time.Now is reported, but
        // (float)(time.Now - start) passes, because its operand is a subtraction.
        if (conversion.Type?.SpecialType == SpecialType.System_Single
            && conversion.Operand is IPropertyReferenceOperation { Property: { Name: "Now" or "UnscaledNow" or "FixedNow" } property }
            && property.ContainingType.ToDisplayString() == "Engine.Time")
            context.ReportDiagnostic(Diagnostic.Create(PrecisionRule, conversion.Syntax.GetLocation(), property.Name));
    }
}
