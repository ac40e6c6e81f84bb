using System.Numerics;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Reads where players aim with what they use.</summary>
internal static class InputDirections
{
    /// <summary>Where the run's input points; without input, where its player looks.</summary>
    public static Vector3 GetAimedDirection(this IAbilityInstance abilityInstance) =>
        abilityInstance.GameInput is { } input ? input.Direction.ToVector3() : abilityInstance.AbilitySystemObject.Transform.Forward;
}
