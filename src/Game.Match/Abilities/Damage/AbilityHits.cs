using System.Numerics;
using Game.Match.Health;

namespace Game.Match.Abilities;

/// <summary>Creates the hit data of abilities, for the components that modify or receive hits.</summary>
internal static class AbilityHits
{
    /// <summary>Shot number of hits that belong to no counted shot.</summary>
    private const int NotCounted = -1;

    /// <summary>Creates a hit by the run's player, with the skill that started the run.</summary>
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
