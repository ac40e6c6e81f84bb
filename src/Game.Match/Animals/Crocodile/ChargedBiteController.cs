using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>The crocodile's lunge: it drags the first enemy along and does damage at the end.</summary>
public sealed partial class ChargedBiteController : BaseMeleeAttackController, IInterruptible
{
    private const float RangeShare = 0.95f;

    /// <summary>Seconds for which the crocodile stands still before it may turn away.</summary>
    private const float SecondsToLetGo = 0.12f;

    private Captive? _victim;
    private HitInfo _hit;
    private int _damage;
    private int _stunTicks;
    private Routine _lettingGo;
    private bool _hasHit;
    private bool _hasEnded = true;

    protected override bool CarriesOn => true;

    /// <param name="direction">Direction of the lunge.</param>
    /// <param name="startTick">Tick for which the player sent the input.</param>
    /// <param name="speed">Speed in world units per second.</param>
    /// <param name="range">Length of the lunge in world units.</param>
    /// <param name="damage">Damage to the victim at the end.</param>
    /// <param name="stun">Milliseconds for which the victim is stunned afterwards.</param>
    public void SetupAttack(Vector3 direction, int startTick, float speed, float range, int damage, int stun)
    {
        StopRoutine(_lettingGo);
        (_damage, _stunTicks, _hasEnded, _hasHit) = (damage, ToTicks(stun), false, false);
        SetupAttack(direction, startTick, speed, range * RangeShare, knockback: 0);
    }

    public override void FixedUpdateLoop()
    {
        base.FixedUpdateLoop();
        if (IsServer)
            _victim?.Drag(Transform.Position);
    }

    void IInterruptible.Interrupt() => Finish();

    protected override void OnStartMeleeAttack()
    {
        if (IsServer)
            RpcStartChargedBiteSpecial(0);

        SceneObject.Face(Direction);
        SceneObject.HoldAim(withWeapon: false);
    }

    protected override void OnTryHitMeleeAttack(bool hasCollided)
    {
    }

    protected override void OnFinishMeleeAttackByTime() => EndBite();

    protected override void InterruptMeleeAttack() => Finish();

    /// <summary>The crocodile would drag a player behind an obstacle through it. It may still reach them, or somebody else.</summary>
    protected override bool CanTouch(Collider target) =>
        target.GetComponent<PlayerController>() is not { } player || !GameplayHelper.IsBetween(GameplayHelper.ObstacleHitMask, SceneObject, player.SceneObject);

    protected override void OnHitPlayer(HitInfo hit)
    {
        TurnTo(hit);
        (_hit, _hasHit) = (hit, true);
        if (!IsServer || hit.HitCollider.GetComponent<PlayerController>() is not { } player)
            return;

        var victim = new Captive(player, SceneObject, LockOrigin.ChargedBiteSpecial);
        if (!victim.IsAlive)
            return;

        _victim = victim;
        victim.Seize();
        victim.Tie(StopTick - Tick + _stunTicks);
    }

    protected override void OnDestroy()
    {
        Release(0);
        base.OnDestroy();
    }

    [ClientCall] private partial void RpcStartChargedBiteSpecial(int step);

    private void OnRpcStartChargedBiteSpecial(int step) => SceneObject.StartSpecial(new SpecialProperties("ChargedBite") { Detail = step });

    /// <summary>Ends the lunge early. A crocodile that is knocked down or stunned releases its victim and catches no one else.</summary>
    private void Finish()
    {
        if (_hasEnded)
            return;

        Abandon();
        EndBite();
    }

    private void EndBite()
    {
        if (_hasEnded)
            return;

        _hasEnded = true;
        if (IsServer)
        {
            if (_hasHit && _hit.HitCollider.Exists())
                Bite();

            Release(_stunTicks);
            RpcStartChargedBiteSpecial(1);
        }

        _hasHit = false;
        _lettingGo = StartRoutine(LetGo());
    }

    private void Bite()
    {
        var data = new HitData(
            NetId, -1, _damage, Knockback, Direction, _hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.ChargedBite, IsCritical: false, StatusShootArray: null);
        HitDelivery.Deliver(_hit.HitCollider.SceneObject, data);
        if (!Movement.Exists())
            return;

        // One step back, but not through a wall.
        var back = GameplayHelper.MeasureWay(GameplayHelper.ObstacleHitMask, Transform.Position, -_hit.HitDir, longest: 1);
        Movement.SyncWarp(PhysicsHelper.GetLanding(Transform.Position - back * _hit.HitDir));
        if (_hit.HitDir != Vector3.Zero)
            Transform.Rotation = Rotation.Yaw(Rotation.YawOf(_hit.HitDir));
    }

    /// <summary>Releases the victim, who may still be stunned.</summary>
    private void Release(int stunTicks)
    {
        if (_victim is not { } victim)
            return;

        _victim = null;
        victim.Untie();
        victim.LetGo();
        if (stunTicks > 0)
            victim.Tie(stunTicks);
    }

    private IEnumerator<Wait> LetGo()
    {
        yield return Wait.Seconds(SecondsToLetGo);
        SceneObject.ReleaseAim();
        Inventory.UnlockInventory(LockOrigin.ChargedBiteBuffer, 0);
        if (Movement.Exists())
            Movement.UnlockMovement(LockOrigin.ChargedBiteBuffer, 0);
    }
}
