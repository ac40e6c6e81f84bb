/*
 * Answers for one compilation whether an interface is implemented by a class whose objects can be
 * destroyed. Contains triggers Find on the first interface it is asked about, and the resulting
 * set then serves later questions. Find goes through the types of this assembly and of the
 * referenced Engine and Game assemblies, nested types included.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Analyzers;

/// <summary>The interfaces that engine objects implement, so that a reference of that type may hold a destroyed object.</summary>
internal sealed class EngineInterfaces
{
    /// <summary>
    /// Lazy runs Find once even if concurrent callbacks ask at the same time.
    /// </summary>
    private readonly Lazy<HashSet<ISymbol>> _all;

    public EngineInterfaces(Compilation compilation) => _all = new Lazy<HashSet<ISymbol>>(() => Find(compilation));

    /// <summary>
    /// Both the set and the question use original definitions, so a constructed IHolder&lt;int&gt;
    /// matches the entry IHolder&lt;T&gt;.
    /// </summary>
    public bool Contains(ITypeSymbol? type) =>
        type is { TypeKind: TypeKind.Interface } && _all.Value.Contains(type.OriginalDefinition);

    private static HashSet<ISymbol> Find(Compilation compilation)
    {
        var assemblies = compilation.SourceModule.ReferencedAssemblySymbols
            .Where(static assembly => assembly.Name.Split('.')[0] is "Engine" or "Game")
            .Append(compilation.Assembly)
            .ToArray();
        // Interfaces from other assemblies are dropped. Otherwise a destroyable class that
        // implements IDisposable would make each IDisposable reference suspect.
        return new HashSet<ISymbol>(
            assemblies
                .SelectMany(static assembly => TypesIn(assembly.GlobalNamespace))
                .Where(static type => type.CanBeDestroyed())
                .SelectMany(static type => type.AllInterfaces)
                .Where(implemented => assemblies.Contains(implemented.ContainingAssembly, SymbolEqualityComparer.Default))
                .Select(static implemented => implemented.OriginalDefinition),
            SymbolEqualityComparer.Default);
    }

    private static IEnumerable<INamedTypeSymbol> TypesIn(INamespaceOrTypeSymbol container) =>
        container.GetMembers().OfType<INamespaceOrTypeSymbol>().SelectMany(static member =>
            member is INamedTypeSymbol type ? TypesIn(type).Prepend(type) : TypesIn(member));
}
