using System.Numerics;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Reads the directions in which players aim.</summary>
internal static class InputDirections
{
    /// <summary>Direction of the run's input, or the direction in which the player looks if there was no input.</summary>
    public static Vector3 GetAimedDirection(this IAbilityInstance abilityInstance) =>
        abilityInstance.GameInput is { } input ? input.Direction.ToVector3() : abilityInstance.AbilitySystemObject.Transform.Forward;
}
