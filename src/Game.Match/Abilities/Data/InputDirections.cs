using System.Numerics;
using Game.Match.Input;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Reads where players aim with what they use.</summary>
internal static class InputDirections
{
    /// <summary>On the ground, as long as the player pulled the stick; false for input without a direction.</summary>
    public static bool TryGetDirection(this InventorySlotGameInput? input, out Vector2 direction)
    {
        direction = input switch
        {
            SpecialGameInput special => special.MoveDir,
            ConsumableGameInput consumable => consumable.AimDir,
            ShootGameInput shot => shot.ShootDir,
            _ => default,
        };
        return input is SpecialGameInput or ConsumableGameInput or ShootGameInput;
    }

    /// <summary>Where the run's input points; without a direction, where its player looks.</summary>
    public static Vector3 GetAimedDirection(this IAbilityInstance abilityInstance) =>
        abilityInstance.GameInput.TryGetDirection(out var direction) ? direction.ToVector3() : abilityInstance.AbilitySystemObject.Transform.Forward;
}
