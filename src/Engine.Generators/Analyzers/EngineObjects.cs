using Microsoft.CodeAnalysis;

namespace Engine.Generators.Analyzers;

/// <summary>Tells expressions that can hold a destroyed object.</summary>
internal static class EngineObjects
{
    private const string Base = "Engine.EngineObject";

    /// <summary>The type, or what a type parameter stands for, is one that the engine creates and destroys.</summary>
    public static bool IsEngineObject(this ITypeSymbol? type)
    {
        if (type is ITypeParameterSymbol parameter)
        {
            foreach (var constraint in parameter.ConstraintTypes)
            {
                if (constraint.IsEngineObject())
                    return true;
            }

            return false;
        }

        return type is { TypeKind: TypeKind.Class } && type.DerivesFrom(Base);
    }
}
