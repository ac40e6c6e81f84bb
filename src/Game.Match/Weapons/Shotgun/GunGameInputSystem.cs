using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Skills;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Shoots a fan of pellets, as many as fit side by side at the end of the range.</summary>
[Fires(SkillCategory.Gun)]
public sealed class GunGameInputSystem : ProjectileGameInputSystem
{
    protected override void Fire(SkillProfile skill)
    {
        BendShot(skill);
        Launcher(skill).SendFan(Normalize(ShootDir));
    }
}
