using System.Numerics;
using Game.Match.Health;

namespace Game.Match.Abilities;

/// <summary>Describes the blows of abilities to those who change or receive them.</summary>
internal static class AbilityHits
{
    /// <summary>No receiver counts them.</summary>
    private const int NotCounted = -1;

    /// <summary>A blow of the run's player with the skill that runs.</summary>
    public static HitData CreateHit(this IAbilityInstance abilityInstance, int damage, bool isCritical, float knockBack = 0, Vector3 direction = default, Vector3 hitPoint = default)
    {
        var abilitySystem = abilityInstance.AbilitySystemObject;
        var skill = abilityInstance.GameInput is { } input && abilitySystem.InventoryController.Exists()
            ? abilitySystem.InventoryController.GetSkillInSlot(input.SlotType)
            : null;
        return new HitData(
            abilitySystem.NetId, NotCounted, damage, knockBack, direction, hitPoint, 0, skill?.Category ?? default, skill?.SubCategory ?? default, isCritical, []);
    }
}
