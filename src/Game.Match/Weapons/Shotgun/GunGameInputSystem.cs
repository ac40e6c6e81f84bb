using System.Numerics;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Skills;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Shoots a fan of pellets, as many as fit side by side at the end of its range.</summary>
[Fires(SkillCategory.Gun)]
public sealed class GunGameInputSystem : ProjectileGameInputSystem
{
    private const float RangeJitter = 0.4f;
    private const float TurnJitter = 0.05f;

    protected override void Fire(SkillProfile skill)
    {
        BendShot(skill);
        var data = skill.SkillData;
        var range = data.Get<float>(NetworkDataType.Range);
        var angle = data.Get<short>(NetworkDataType.Angle) * MathF.PI / 180;
        var pellets = (int)MathF.Round(range * angle / (2 * data.Get<float>(NetworkDataType.Radius)));
        var direction = Turn(Normalize(ShootDir), angle / 2);
        var shared = Describe(skill, direction, Tick, range);
        for (var i = 0; i < pellets; i++)
        {
            Spawn(shared with
            {
                Dir = direction,
                SpawnTick = Tick + Random.Range(1, 3),
                MaxDistance = range + (Random.NextFloat() - 0.5f) * RangeJitter,
            });
            direction = Turn(direction, (Random.NextFloat() - 0.5f) * TurnJitter - angle / pellets);
        }
    }

    private static Vector2 Turn(Vector2 direction, float angle) => Vector2.Transform(direction, Matrix3x2.CreateRotation(angle));
}
