using System.Linq;
using Engine.Generators.Fields;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Analyzers;

/// <summary>Tells expressions that can hold a destroyed object.</summary>
internal static class EngineObjects
{
    /// <summary>The type, or what a type parameter stands for, is one that the engine creates and destroys.</summary>
    public static bool CanBeDestroyed(this ITypeSymbol? type) => type switch
    {
        ITypeParameterSymbol parameter => parameter.ConstraintTypes.Any(static constraint => constraint.CanBeDestroyed()),
        { TypeKind: TypeKind.Class } => type.IsEngineObject(),
        _ => false,
    };
}
