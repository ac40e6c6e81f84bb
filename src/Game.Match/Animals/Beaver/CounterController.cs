using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Sends back what is shot at its log, as fast and as far as it came.</summary>
public sealed partial class CounterController : GameNetworkBehaviour, IPlayerOwner, IHit
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial AnswerCount Answers { get; }

    private const float ShortestWay = 1e-5f;
    private const float DistanceToLog = 0.25f;

    /// <summary>Of the answer, where the attacker's own weapon does not tell.</summary>
    [Field] private float _range = 40;
    [Field] private short _damage = 250;
    [Field] private float _speed = 30;

    [Field] private float _radius = 0.7f;
    [Field] private float _knockback = 25;

    /// <summary>Seconds between two answers.</summary>
    [Field] private float _counterCooldown = 0.1f;

    private int _nextAvailableTick;
    private uint _ownerId;

    public uint GetOwnerId() => _ownerId;

    public void SetOwnerId(uint ownerID) => _ownerId = ownerID;

    public void OnReceiveHit(HitData hit)
    {
        if (!Enabled || !IsServer || Tick < _nextAvailableTick || !IsShot(hit)
            || Core.RefereeHolder.IsSameTeam(_ownerId != 0 ? _ownerId : NetId, hit.AttackerId, strongOnly: false))
            return;

        _nextAvailableTick = Tick + ToTicksFromSeconds(_counterCooldown);
        var attacker = GameNetworkHelper.GetObjectFromNetIdValue(hit.AttackerId);
        if (attacker.Exists())
            Answer(hit, attacker);
    }

    [ClientCall] private partial void RpcSendEffect();

    private void OnRpcSendEffect()
    {
        foreach (var shown in SceneObject.GetComponentsInChildren<IPrimalRenderer>())
            shown.EffectUpdate();
    }

    /// <summary>Blows, bombs and what rains down do not bounce off.</summary>
    private static bool IsShot(HitData hit) =>
        hit.SkillSubCategory is not (SkillSubCategory.RoundMelee or SkillSubCategory.FocusThrow or SkillSubCategory.BowArrowRain)
        && (hit.SkillCategory is SkillCategory.Bow or SkillCategory.Gun or SkillCategory.MachineGun or SkillCategory.Spear
                or SkillCategory.WeaponBow or SkillCategory.WeaponGun or SkillCategory.WeaponSpear
            || hit is { SkillCategory: SkillCategory.Special, SkillSubCategory: SkillSubCategory.BeeTurretProjectile });

    private void Answer(HitData hit, SceneObject attacker)
    {
        RpcSendEffect();
        var (range, speed) = (_range, _speed);
        if (attacker.GetComponent<GameInventoryController>()?.GetAnySkillProfile(hit.SkillCategory) is { Skill.SkillData: { } weapon })
        {
            range = weapon.TryGet(NetworkDataType.Range, out float itsRange) ? itsRange : range;
            speed = weapon.TryGet(NetworkDataType.Speed, out float itsSpeed) ? itsSpeed : speed;
        }

        var way = attacker.Transform.Position - Transform.Position;
        var direction = way.Length() > ShortestWay ? Vector3.Normalize(way) : Vector3.Zero;
        var origin = GetComponent<Collider>()!.Bounds.ClosestPoint(hit.HitPoint) + DistanceToLog * direction;
        Shoot(origin, direction, hit.Damage < 1 ? _damage : (short)Math.Min(hit.Damage, short.MaxValue), range, speed);
    }

    private void Shoot(Vector3 origin, Vector3 direction, short damage, float range, float speed)
    {
        var shot = Core.SceneObjectFactory.Instantiate<ProjectileController>();
        shot.Transform.Position = origin;
        shot.SetupProjectile(new ProjectileProperties(
            _ownerId, ++Answers.Last, Tick, damage, _radius, speed, range, _knockback, direction.ToVector2(), origin.ToVector2(),
            SkillCategory.Bow, SkillSubCategory.BowLong, IsCritical: false, StatusShootArray: null, VisualEffectWeapons: null, SkillRarity.Common, AbilityGraphId: -1));
        ServerSpawnController.SpawnObject(shot.SceneObject);
    }

    /// <summary>No two answers have the same number, nor that of somebody's own shot.</summary>
    private sealed class AnswerCount
    {
        public int Last { get; set; } = 10000;
    }
}
