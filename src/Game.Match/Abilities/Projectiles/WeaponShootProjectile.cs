using System.Numerics;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>On the server, fires the weapon's projectiles in a fan, as many as fit side by side at the end of its range.</summary>
public sealed partial class WeaponShootProjectile : SingleExecutionAbilityNode
{
    /// <summary>Direction of the fan's middle.</summary>
    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.IsServer || abilityInstance.GameInput is not { } input || !abilitySystem.InventoryController.Exists()
            || abilitySystem.InventoryController.GetSkillInSlot(input.SlotType) is not { } skill)
            return;

        var aim = (abilityInstance.GetData(Direction) with { Y = 0 }).ToDirection().ToVector2();
        new ProjectileLauncher(abilitySystem.SceneObject, abilitySystem.NetId, abilityInstance.ProjectileId, skill, abilityInstance.Data ?? skill.SkillData).SendFan(aim);
    }
}
