/*
 * Shows a bomb from the synced properties of the controller on the same object. AwakeCallback
 * fetches that controller and leaves initialization to its start handler, because the properties
 * are read there to draw the throw from origin to target. Bounces then only play sounds, while the
 * explosion creates a separate particle effect at the bomb's position.
 */
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Shows a thrown bomb on clients.</summary>
[Shows<TimeBombInflictDamageController>(FadingSeconds = 2.5f)]
[Reusable]
public sealed partial class TimeBombRendererController : ThrownRendererController
{
    private const float ClusterSize = 0.85f;

    private TimeBombInflictDamageController _bomb = null!;

    protected override bool IsUnique => (SkillRarity)_bomb.TimeBombProperties.Rarity == SkillRarity.Unique;

    public override void OnExplode()
    {
        base.OnExplode();
        // Without a renderer there is no particle effect either, though the base class has already
        // handled the explosion.
        if (!Renderer.Exists())
            return;

        var bomb = _bomb.TimeBombProperties;
        Core.SceneObjectFactory.Instantiate<TimeBombParticle>(Transform).Explode(Transform.Position, bomb.Damage, bomb.Radius, bomb.PlayerNetId, IsUnique, bomb.VisualEffectWeapons);
    }

    public override void OnBounce(int number, bool isOnWater)
    {
        var owner = _bomb.TimeBombProperties.PlayerNetId;
        // The timer sound starts with the first touch of the ground only, in addition to the
        // bounce sound.
        if (number == 0)
            AttackSound.Play(owner, SkillCategory.Bomb, SoundType.SkillTimer, SceneObject);

        AttackSound.Play(owner, SkillCategory.Bomb, isOnWater ? SoundType.SkillBombWaterBounce : SoundType.SkillBombBounce, SceneObject);
    }

    protected override void AwakeCallback()
    {
        _bomb = GetComponent<TimeBombInflictDamageController>()!;
        _bomb.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        var bomb = _bomb.TimeBombProperties;
        Show(_bomb.RendererTemplate, bomb.PlayerNetId, bomb.Origin, bomb.Target, bomb.Target, bomb.Radius, bomb.SpawnTick, bomb.ExplosionTick, bomb.Damage, GameplayHelper.ObstacleMask);
        // Lava bombs get a launch sound instead of being dressed by rarity and size.
        if (_bomb is LavaBombController)
            AttackSound.Play(bomb.PlayerNetId, SkillCategory.Bomb, SoundType.SkillUse, SceneObject);
        else
            Renderer!.Dress(bomb.PlayerNetId, SkillCategory.Bomb, (SkillRarity)bomb.Rarity, bomb.IsCluster ? ClusterSize : 1);
    }
}
