using System.Linq;
using Engine.Generators.Fields;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Analyzers;

/// <summary>Finds expressions whose value can be a destroyed object.</summary>
internal static class EngineObjects
{
    /// <summary>Whether the type, or the constraint of a type parameter, is a type that the engine creates and destroys.</summary>
    public static bool CanBeDestroyed(this ITypeSymbol? type) => type switch
    {
        ITypeParameterSymbol parameter => parameter.ConstraintTypes.Any(static constraint => constraint.CanBeDestroyed()),
        { TypeKind: TypeKind.Class } => type.IsEngineObject(),
        _ => false,
    };
}
