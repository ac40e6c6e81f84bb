using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Shoots one bullet of a burst in a random direction within its spread.</summary>
[Fires(SkillCategory.MachineGun)]
public sealed class MachineGunGameInputSystem : ProjectileGameInputSystem
{
    /// <summary>Not on the owner's client, where the burst itself has shown the shot.</summary>
    public override void ExecutePosNotify()
    {
        if (!Inventory.IsLocalPlayer)
            base.ExecutePosNotify();
    }

    public override int MaxInputPerTick()
    {
        if (Skill is not { } skill || Inventory.GetWeaponBehaviourByCategory(skill.Category) is not MachineGunSkillBehaviour gun)
            return base.MaxInputPerTick();

        return (int)gun.GetDurationInSecondsFromRarity(skill.Rarity) * 1000 * gun.GetBulletsPerMsFromRarity(skill.Rarity);
    }

    protected override void Fire(SkillProfile skill)
    {
        var direction = GeometryUtils.RandomAngle(skill.SkillData.Get<short>(NetworkDataType.Angle), Normalize(ShootDir), Random);
        Spawn(Describe(skill, direction, Tick, skill.SkillData.Get<float>(NetworkDataType.Range)));
    }
}
