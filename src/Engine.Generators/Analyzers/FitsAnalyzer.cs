using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Engine.Generators.Analyzers;

/// <summary>
/// Checks arguments marked with FitsAttribute, whose type depends on the method's type argument in a way that no constraint can express.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FitsAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Rule = new(
        "ENG013", "Arguments fit the type for which a method is called", "{0} needs {1} here, not {2}", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterOperationAction(Check, OperationKind.Invocation);
    }

    private static void Check(OperationAnalysisContext context)
    {
        var call = (IInvocationOperation)context.Operation;
        if (call.TargetMethod.TypeArguments.FirstOrDefault() is not INamedTypeSymbol subject)
            return;

        foreach (var argument in call.Arguments)
        {
            if (argument.Parameter?.FindAttribute("Engine.FitsAttribute")?.ConstructorArguments[0].Value is not INamedTypeSymbol about)
                continue;

            var needed = subject.AllInterfaces.FirstOrDefault(level => SymbolEqualityComparer.Default.Equals(level.ConstructedFrom, about.ConstructedFrom))?.TypeArguments[0];
            var given = TypeOf(argument);
            if (!Fits(needed, given, context.Compilation))
                context.ReportDiagnostic(Diagnostic.Create(Rule, call.Syntax.GetLocation(), subject.Name, Name(needed), Name(given)));
        }
    }

    /// <summary>The argument's type before its conversion to object; null for an omitted argument or a null literal.</summary>
    private static ITypeSymbol? TypeOf(IArgumentOperation argument)
    {
        if (argument.ArgumentKind == ArgumentKind.DefaultValue)
            return null;

        var value = argument.Value;
        while (value is IConversionOperation { IsImplicit: true } conversion)
            value = conversion.Operand;

        return value.Type;
    }

    /// <summary>Whether a type converts without change. Numbers must have exactly the needed type, because they are passed as object.</summary>
    private static bool Fits(ITypeSymbol? needed, ITypeSymbol? given, Compilation compilation)
    {
        if (needed == null || given == null)
            return needed == null && given == null;

        var conversion = ((CSharpCompilation)compilation).ClassifyConversion(given, needed);
        return conversion.IsIdentity || (conversion.IsImplicit && (conversion.IsReference || conversion.IsBoxing));
    }

    private static string Name(ITypeSymbol? type) => type?.ToDisplayString(SymbolDisplayFormat.MinimallyQualifiedFormat) ?? "nothing";
}
