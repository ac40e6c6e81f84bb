using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Nest of eggs that hurts the first enemy, or heals the first wounded team member, who steps on it.</summary>
/// <remarks>Each additional egg makes it stronger. It shrinks in its last seconds.</remarks>
[Reusable]
public abstract partial class EggLandmineControllerBase : GameNetworkBehaviour, IGameFixedUpdateObserver, ICollisionCheckerInterface, IPlayerOwner, IBuilding
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    public const int MaxLevel = 7;

    private const int MostVisitors = 10;
    private const float SecondsToFade = 4;

    /// <summary>Seconds after which the nest can be triggered.</summary>
    [Field] private float _delayBeforeStartCheckingForTrigger = 0.5f;

    [Field] private float _shrinkDurationInSec = 5;

    /// <summary>Distance from which a player triggers the nest, in world units.</summary>
    [Field] private float _triggerRadius = 1.1f;

    private readonly Collider[] _visitors = new Collider[MostVisitors];
    private HealthController? _ownerHealth;
    private float _originalDuration;
    private int _damage;
    private int _heal;

    public event Action<bool>? OnChangeIsInsideBuildingState;

    [Sync] private partial uint OwnerId { get; set; }

    /// <summary>Number of eggs.</summary>
    [Sync] public partial int Level { get; private set; }

    [Sync] private partial int DeathTick { get; set; }
    [Sync] private partial int DelayTick { get; set; }

    /// <summary>Whether the nest was triggered or has expired, and only fades.</summary>
    public bool HasEnded { get; private set; }

    public bool IsInsideBuilding { get; private set; }

    public float TriggerRadius => _triggerRadius * GetShrinkScale();

    protected SceneObject? Owner => GameNetworkHelper.GetObjectFromNetIdValue(OwnerId);

    private int ShrinkTicks => ToTicks((int)(_shrinkDurationInSec * 1000));

    /// <summary>On the server, sets up a new nest with one egg.</summary>
    /// <param name="duration">Seconds for which the nest exists. They start again with each egg.</param>
    /// <param name="ownerId">Network id of the player who laid it.</param>
    /// <param name="damage">Damage of a single egg. The healing is also that of a single egg.</param>
    public void Setup(float duration, uint ownerId, int damage, int heal)
    {
        (_originalDuration, _damage, _heal) = (duration, damage, heal);
        (OwnerId, Level) = (ownerId, 1);
        DelayTick = Tick + ToTicks((int)(_delayBeforeStartCheckingForTrigger * 1000));
        ResetEggTimer();
        var owner = Owner;
        _ownerHealth = owner.Exists() ? owner.GetComponent<HealthController>() : null;
        if (GameCore.TeamManager is not { } teams)
            return;

        foreach (var member in teams.GetTeamObjects(ownerId, strongOnly: false))
        {
            if (member.Exists() && member != owner)
                TeamSight.Show(SceneObject, member);
        }
    }

    public bool CanUpgrade() => Tick < DeathTick && !HasEnded;

    /// <summary>On the server, adds an egg, up to <see cref="MaxLevel"/>.</summary>
    public void Upgrade()
    {
        if (ServerOnly())
            Level = Math.Min(Level + 1, MaxLevel);
    }

    public void ResetEggTimer() => DeathTick = Tick + ToTicks((int)(_originalDuration * 1000));

    /// <summary>Returns the current size of the nest as a share of the full size. It shrinks from 1 to 0.5 at the end.</summary>
    public float GetShrinkScale()
    {
        var shrinking = Tick - (DeathTick - ShrinkTicks);
        return shrinking > 0 ? MathF.Max(1 - 0.5f * shrinking / ShrinkTicks, 0) : 1;
    }

    public uint GetOwnerId() => OwnerId;

    /// <summary>The owner of a nest is set in <see cref="Setup"/> and never changes.</summary>
    public void SetOwnerId(uint ownerID)
    {
    }

    public bool CollideWithPoint(Vector3 point) => Vector3.Distance(point, Transform.Position) < _triggerRadius;

    public bool CollidingWithCollider(Collider otherCollider) => CollideWithPoint(otherCollider.ClosestPoint(Transform.Position));

    public void OnEnterBuilding() => SetInsideBuilding(true);

    public void OnExitBuilding() => SetInsideBuilding(false);

    public void FixedUpdateLoop()
    {
        if (!IsServer || HasEnded || DeathTick == 0)
            return;

        if (Tick >= DeathTick || !_ownerHealth.Exists() || _ownerHealth.IsDead())
        {
            End();
            RpcDiedEgg();
        }
        else if (Tick >= DelayTick)
        {
            LookForVisitors();
        }
    }

    /// <summary>Called for the player who was hurt or healed, for further effects.</summary>
    protected virtual void Affect(bool isAlly, SceneObject target)
    {
    }

    [ClientCall] private partial void RpcActivateEgg(bool isAlly);

    [ClientCall] private partial void RpcDiedEgg();

    private void OnRpcActivateEgg(bool isAlly)
    {
        HasEnded = true;
        foreach (var observer in SceneObject.Each<IEggLandmineObserver>())
            observer.OnActivate(isAlly);
    }

    private void OnRpcDiedEgg()
    {
        HasEnded = true;
        foreach (var observer in SceneObject.Each<IEggLandmineObserver>())
            observer.OnDied();
    }

    private void End()
    {
        HasEnded = true;
        UnspawnAfterDelay(SecondsToFade);
    }

    private void LookForVisitors()
    {
        var count = Physics.OverlapSphere(Transform.Position, TriggerRadius, _visitors, GameplayHelper.PlayerMask);
        for (var i = 0; i < count; i++)
        {
            if (!TryActivate(_visitors[i].SceneObject, out var isAlly))
                continue;

            End();
            RpcActivateEgg(isAlly);
            break;
        }

        Array.Clear(_visitors);
    }

    private bool TryActivate(SceneObject player, out bool isAlly)
    {
        isAlly = false;
        if (player.GetComponent<HealthController>() is not { Enabled: true } health || health.IsDead()
            || player.GetComponent<NetworkIdentity>() is not { } identity || identity.NetId == OwnerId
            || player.GetComponent<MovementController>() is { IsUnderWater: true })
            return false;

        isAlly = Core.RefereeHolder.IsSameTeam(identity.NetId, OwnerId, strongOnly: false);
        if (isAlly)
        {
            if (health.IsFullHp || player.GetComponent<PlayerController>() is { IsChild: true })
                return false;

            health.HealAmount((int)((3 * MathF.Pow(Level, 0.436f) - 2) * _heal), ChangeHealthOrigin.HealEggLandmine, force: false);
        }
        else
        {
            health.TakeDamage((int)((3 * MathF.Pow(Level, 0.265f) - 2) * _damage), Owner, ChangeHealthOrigin.DamageEggLandmine, bypassInvincibility: false, isCritical: false);
        }

        Affect(isAlly, player);
        return true;
    }

    private void SetInsideBuilding(bool isInside)
    {
        IsInsideBuilding = isInside;
        OnChangeIsInsideBuildingState?.Invoke(isInside);
    }
}

/// <summary>Standard nest.</summary>
[Spawned]
[Reusable]
public sealed partial class EggLandmineController : EggLandmineControllerBase;
