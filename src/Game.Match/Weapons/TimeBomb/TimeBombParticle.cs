using System.Numerics;
using Engine.Particles;
using Game.Match.Arena;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Items;
using Game.Match.Network;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Platform.Geometry;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>A bomb that goes off: what all see, hear and feel of it.</summary>
public sealed partial class TimeBombParticle : Behaviour
{
    /// <summary>A bomb that does more goes off with the larger cloud.</summary>
    private const int SmallDamage = 200;

    /// <summary>So near things of the arena shake.</summary>
    private const float ShakenRadius = 4.5f;

    /// <summary>For so wide a push its effect is drawn.</summary>
    private const float KnockbackRadius = 2.1f;

    /// <summary>Burnt ground, which water has not.</summary>
    private const string Scorch = "P_ScorchFloor";

    [Field] private ParticleSystem _smallBombRootParticle = null!;
    [Field] private ParticleSystem _bigBombRootParticle = null!;
    [Field] private ParticleSystem _waterParticle = null!;

    /// <summary>Comes with the bombs of who has made them push harder.</summary>
    [Field] private ParticleSystem _knockbackParticle = null!;

    [Field] private OrderedDictionary<VisualEffectWeapon, ParticleSystem> _statusParticles = [];

    [Field] private WeaponSoundBehaviour? _usualSounds;

    /// <param name="place">Where it lies.</param>
    /// <param name="damage">What it does to each.</param>
    /// <param name="radius">How far it reaches.</param>
    /// <param name="ownerNetId">Whose it is.</param>
    /// <param name="isUnique">It comes from a unique weapon.</param>
    /// <param name="statuses">What it brings besides.</param>
    public void Explode(Vector3 place, int damage, float radius, uint ownerNetId, bool isUnique, VisualEffectWeapon[]? statuses)
    {
        Transform.Position = place with { Y = 0 };
        var isOnWater = ArenaRoot.FloorAt(place.ToVector2()).IsWater();
        var cloud = Play(damage > SmallDamage ? _bigBombRootParticle : _smallBombRootParticle);

        // Clouds come from a pool and remember where they went off before.
        if (cloud.Exists() && cloud.Transform.Find(Scorch) is { } scorch && scorch.Exists())
            scorch.SceneObject.SetActive(!isOnWater);
        if (isOnWater)
            Play(_waterParticle);

        var owner = GameNetworkHelper.GetObjectFromNetIdValue(ownerNetId);
        if (owner.Exists() && ItemKey.HasKnockbackBombUpgrade(owner))
            Play(_knockbackParticle, radius / KnockbackRadius);

        foreach (var status in statuses ?? [])
            Play(_statusParticles.GetValueOrDefault(status));

        if (isOnWater)
            AttackSound.Play(ownerNetId, SkillCategory.Bomb, isUnique ? SoundType.SkillActivateWaterUnique : SoundType.SkillBombWaterActivate, SceneObject, _usualSounds);

        AttackSound.Play(ownerNetId, SkillCategory.Bomb, isUnique ? SoundType.SkillActivateUnique : SoundType.SkillActivate, SceneObject, _usualSounds);
        if (owner.Exists() && ItemKey.HasKnockbackBombItem(owner))
            SoundsManager.Play(SoundType.ItemKnockbackBombSpecial, SceneObject);

        ArenaInteractableController.TriggerAround(place, ShakenRadius);
        var camera = GameplayCameraController.Main;
        if (camera.Exists())
            camera.OnExplosion(place, damage);
    }

    private ParticleSystem? Play(ParticleSystem? effect, float size = 1)
    {
        if (!effect.Exists())
            return null;

        var player = new SceneObject(effect.Name, SceneObject).AddComponent<PooledParticleSystem>();
        player.Transform.LocalScale = new Vector3(size);
        player.Template = effect;
        player.Play();
        return player.GetComponentInChildren<ParticleSystem>(includeInactive: true);
    }
}
