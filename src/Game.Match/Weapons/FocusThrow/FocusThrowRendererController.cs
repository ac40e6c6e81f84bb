using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Shows a thrown spear to players, and the circle in which it comes down somewhere.</summary>
[Shows<FocusThrowController>(FadingSeconds = 1)]
[Reusable]
public sealed partial class FocusThrowRendererController : ThrownRendererController
{
    private FocusThrowController _spear = null!;

    protected override bool IsUnique => _spear.Properties.Rarity == SkillRarity.Unique;

    public override void OnExplode()
    {
        base.OnExplode();
        AttackSound.Play(_spear.Properties.PlayerNetId, SkillCategory.Spear, SoundType.SkillProjectileHit, SceneObject);
    }

    protected override void AwakeCallback()
    {
        _spear = GetComponent<FocusThrowController>()!;
        _spear.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        var spear = _spear.Properties;
        Show(
            "FocusThrowRenderer",
            spear.PlayerNetId,
            spear.Origin.ToVector2(),
            Transform.Position.ToVector2(),
            spear.Center.ToVector2(),
            spear.Radius,
            spear.SpawnTick,
            spear.SpawnTick + spear.DamageDelayTicks,
            spear.Damage);
        Renderer!.Dress(spear.PlayerNetId, SkillCategory.Spear, spear.Rarity, size: 1);
    }
}
