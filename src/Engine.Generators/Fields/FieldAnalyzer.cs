/*
 * Reports marked members and types for which no code is generated, so that the gap shows as a
 * diagnostic and not as a value missing from a copy. CheckType applies the same FieldRules checks
 * with which ContentTypeWriter leaves out fields and handlers, then tests whether a type that
 * needs code is partial throughout.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Generators.Fields;

/// <summary>Rejects marked members for which no code can be generated.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FieldAnalyzer : DiagnosticAnalyzer
{
    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } =
        ImmutableArray.Create(FieldRules.Partial, FieldRules.Writable, FieldRules.Handler);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterSymbolAction(CheckType, SymbolKind.NamedType);
    }

    private static void CheckType(SymbolAnalysisContext context)
    {
        var type = (INamedTypeSymbol)context.Symbol;
        if (type.TypeKind is not (TypeKind.Class or TypeKind.Struct))
            return;

        var fields = type.MarkedFields().ToArray();
        foreach (var field in fields.Where(static field => !FieldRules.IsWritable(field)))
            Report(context, FieldRules.Writable, field);

        var handlers = type.GetMembers().OfType<IMethodSymbol>().Where(static method => method.FindAttribute(ContentFacts.Handler) != null).ToArray();
        foreach (var handler in handlers.Where(static method => !FieldRules.IsCallable(method)))
            Report(context, FieldRules.Handler, handler);

        // A record needs code even without marked members, for example when it only implements
        // IContentRecord, unless its CreateSame is written by hand or the facts class already
        // exists.
        var needsCode = fields.Length > 0 || handlers.Length > 0 || (type.TypeKind == TypeKind.Class && type.IsRecord() && !IsWritten(type));
        if (!needsCode)
            return;

        // A generated part of a nested type must repeat the enclosing types, so these must be
        // partial too. The first one that is not ends the search, and the report names the inner
        // type.
        for (var level = type; level != null; level = level.ContainingType)
        {
            if (level.IsPartial())
                continue;

            Report(context, FieldRules.Partial, type);
            return;
        }
    }

    /// <summary>Whether the record has copying code, written by hand or generated.</summary>
    private static bool IsWritten(INamedTypeSymbol type) => type.IsHandWritten() || type.GetTypeMembers(ContentFacts.Facts).Length > 0;

    private static void Report(SymbolAnalysisContext context, DiagnosticDescriptor rule, ISymbol symbol) =>
        context.ReportDiagnostic(Diagnostic.Create(rule, symbol.Locations.FirstOrDefault(), symbol.Name));
}
