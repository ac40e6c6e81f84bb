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

/// <summary>Shows the explosion of a bomb, with its sound and the shaking of the camera.</summary>
public sealed partial class TimeBombParticle : Behaviour
{
    /// <summary>Damage above which the larger cloud is shown.</summary>
    private const int SmallDamage = 200;

    /// <summary>Radius in world units within which objects of the arena shake.</summary>
    private const float ShakenRadius = 4.5f;

    /// <summary>The radius in world units for which the knock-back's effect was drawn.</summary>
    private const float KnockbackRadius = 2.1f;

    /// <summary>The name of the burnt ground in the effect, which is hidden on water.</summary>
    private const string Scorch = "P_ScorchFloor";

    [Field] private ParticleSystem _smallBombRootParticle = null!;
    [Field] private ParticleSystem _bigBombRootParticle = null!;
    [Field] private ParticleSystem _waterParticle = null!;

    /// <summary>The effect of bombs with an upgraded knock-back.</summary>
    [Field] private ParticleSystem _knockbackParticle = null!;

    [Field] private OrderedDictionary<VisualEffectWeapon, ParticleSystem> _statusParticles = [];

    [Field] private WeaponSoundBehaviour? _usualSounds;

    /// <param name="place">The position of the bomb.</param>
    /// <param name="damage">The damage for each victim.</param>
    /// <param name="radius">The radius in world units.</param>
    /// <param name="ownerNetId">The network id of the bomb's owner.</param>
    /// <param name="isUnique">Whether the weapon is unique.</param>
    /// <param name="statuses">The effects of the statuses that the bomb carries.</param>
    public void Explode(Vector3 place, int damage, float radius, uint ownerNetId, bool isUnique, VisualEffectWeapon[]? statuses)
    {
        Transform.Position = place with { Y = 0 };
        var isOnWater = ArenaRoot.FloorAt(place.ToVector2()).IsWater();
        var cloud = Play(damage > SmallDamage ? _bigBombRootParticle : _smallBombRootParticle);

        // Set each time, because the cloud comes from a pool and may have been on other ground before.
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
