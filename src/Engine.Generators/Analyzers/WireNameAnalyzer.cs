/*
 * Reports ENG025 when two types of a compilation have wire names with the same hash. Each
 * compilation gets its own dictionary from hash to type, which the concurrent calls of Check fill
 * as they go. The first type to arrive takes the entry, and later ones with the same hash are
 * reported against it.
 */
using System.Collections.Concurrent;
using System.Collections.Immutable;
using System.Linq;
using Engine.Generators.Network;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Generators.Analyzers;

/// <summary>Rejects two types with the same name on the wire.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class WireNameAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Equal = new(
        "ENG025", "Names on the wire differ", "{0} and {1} ({2}) have the same name on the wire, where namespaces do not count: rename one",
        "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Equal];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            // The key is the 32-bit hash, not the name, so two different names whose hashes
            // collide are reported as well.
            var names = new ConcurrentDictionary<uint, INamedTypeSymbol>();
            start.RegisterSymbolAction(context => Check(context, names), SymbolKind.NamedType);
        });
    }

    private static void Check(SymbolAnalysisContext context, ConcurrentDictionary<uint, INamedTypeSymbol> names)
    {
        var type = (INamedTypeSymbol)context.Symbol;
        if (!type.HasWireName())
            return;

        // GetOrAdd adds and looks up in one atomic step, so of two types checked at the same time,
        // one sees the other. Which of them gets the report depends on the order of the callbacks.
        var other = names.GetOrAdd(NetworkFacts.Hash(type.WireName()), type);
        if (SymbolEqualityComparer.Default.Equals(other, type))
            return;

        var place = other.Locations.First();
        context.ReportDiagnostic(Diagnostic.Create(
            Equal, type.Locations.First(), [place], type.ToDisplayString(), other.ToDisplayString(), place.GetLineSpan()));
    }
}
