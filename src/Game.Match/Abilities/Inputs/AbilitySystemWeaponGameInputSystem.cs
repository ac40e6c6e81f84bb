using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>Fires a weapon whose shots are ability graphs. Each graph runs once in each process.</summary>
public sealed class AbilitySystemWeaponGameInputSystem : ShootGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer)
            Run();
    }

    public override void ExecutePosNotify()
    {
        base.ExecutePosNotify();
        if (!IsServer)
            Run();
    }

    /// <summary>Every shot gets its own copy of the numbers, so that later changes to the weapon do not affect it.</summary>
    private void Run()
    {
        if (Skill is not { } skill)
            return;

        var abilities = PlayerObject.GetComponent<AbilitySystem>()!;
        var data = abilities.LendData(skill.SkillData);
        if (data.TryGet(NetworkDataType.Range, out float range))
            data.Set(range + Inventory.RangeWeaponModifier, NetworkDataType.Range);

        data.Set(ProjectileId, NetworkDataType.ProjectileId);
        BendShot(skill);
        AbilityInput input = Shoot;
        abilities.RunAbility(skill.AbilityGraphId, input with { Direction = ShootDir }, data);
    }
}
