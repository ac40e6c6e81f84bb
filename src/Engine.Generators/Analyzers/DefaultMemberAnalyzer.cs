/*
 * Reports ENG017 for a class method that matches an interface method with a body in name and
 * parameter types, while calls through the interface still end elsewhere. Check runs for named
 * types, takes the interfaces from the base class, and uses IsLike to find the method that seems
 * meant as the implementation. No state is kept between callbacks, so they can run concurrently.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Generators.Analyzers;

/// <summary>
/// Finds methods that look like the implementation of an interface method with a default body, but are never called through the interface.
/// This happens if only a base class names the interface.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DefaultMemberAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Rule = new(
        "ENG017", "Methods replace the default methods of interfaces", "{0} is not called for {1}, whose default method is: declare it in {2} as well, and override it here",
        "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSymbolAction(Check, SymbolKind.NamedType);
    }

    private static void Check(SymbolAnalysisContext context)
    {
        var type = (INamedTypeSymbol)context.Symbol;
        if (type is not { TypeKind: TypeKind.Class, BaseType: { } above })
            return;

        // AllInterfaces is transitive, so interfaces that come from further up count too.
        // Accessors are method symbols as well, so properties with a body are covered.
        foreach (var expected in above.AllInterfaces.SelectMany(static known => known.GetMembers()).OfType<IMethodSymbol>().Where(static method => method is { IsAbstract: false, IsStatic: false }))
        {
            if (type.GetMembers(expected.Name).OfType<IMethodSymbol>().FirstOrDefault(own => IsLike(own, expected)) is { } own
                && type.FindImplementationForInterfaceMember(expected) is not { ContainingType.TypeKind: TypeKind.Class })
                context.ReportDiagnostic(Diagnostic.Create(Rule, own.Locations.FirstOrDefault(), own.Name, expected.ContainingType.Name, above.Name));
        }
    }

    private static bool IsLike(IMethodSymbol own, IMethodSymbol expected) =>
        !own.IsStatic && own.Parameters.Select(static parameter => parameter.Type).SequenceEqual(expected.Parameters.Select(static parameter => parameter.Type), SymbolEqualityComparer.Default);
}
