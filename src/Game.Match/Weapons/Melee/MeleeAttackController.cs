/*
 * Carries out a lunge: it locks the player's movement and aim, shows the attack and deals damage
 * to what the lunge touches. SetupAttack stores the values of the blow, and the base class then
 * moves the player and calls back at the start, at the hit and for the collider touched. Finish
 * releases both locks a moment after the hit.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>A lunge with a weapon in hand.</summary>
[Reusable]
public sealed partial class MeleeAttackController : BaseMeleeAttackController
{
    /// <summary>Seconds for which the player stands and looks at the target after a hit.</summary>
    private const float FinishSeconds = 0.25f;

    private int _damage;
    private Action? _finish;
    private bool _isCritical;
    private bool _stopsAtWater;
    private SkillCategory _category;
    private StatusShootData[] _statusShootArray = [];

    protected override bool StopsAtWater => _stopsAtWater;

    protected override SkillCategory Category => _category;

    public void SetupAttack(
        Vector3 direction, int startTick, float speed, int damage, float range, int knockback, SkillProfile skill, bool isCritical, StatusShootData[] statusShootArray)
    {
        (_damage, _category, _isCritical, _statusShootArray) = (damage, skill.Category, isCritical, statusShootArray);
        // Set before the base setup, which reads Category to find the trail and whose steps later
        // ask StopsAtWater.
        _stopsAtWater = skill.RestsInWater(SceneObject);
        SetupAttack(direction, startTick, speed, range, knockback);
    }

    protected override void OnStartMeleeAttack()
    {
        // The lunge still moves the player, as the base class adds its forces with ignoreLock.
        // Finish must unlock with the same origin.
        Movement.LockMovement(LockOrigin.MeleeAttack, -1, int.MaxValue);
        Look(new Vector2(Direction.X, Direction.Z));
        ShowStart();
        if (IsServer)
            RpcStartMeleeAttack();
    }

    /// <summary>
    /// Runs before OnHitPlayer when something is touched. It also runs with hasCollided false when
    /// the distance or time runs out or the attack is interrupted, so the locks are released then
    /// too.
    /// </summary>
    protected override void OnTryHitMeleeAttack(bool hasCollided)
    {
        ShowHit(hasCollided);
        if (IsServer)
            RpcHitMeleeAttack(hasCollided);

        CallLater(FinishSeconds, _finish ??= Finish);
    }

    protected override void OnHitPlayer(HitInfo hit)
    {
        // Comes before the dodge test, so the attacker turns even towards a target that dodges.
        TurnTo(hit);
        if (HitDelivery.Dodges(hit))
            return;

        // Knockback already contains the strength of the trail, added in the base setup. The data
        // names the general Melee category, while Deliver also gets the weapon's own.
        var data = new HitData(
            NetId, -1, _damage, Knockback, Direction, hit.HitPoint, 0, SkillCategory.Melee, SkillSubCategory.None, _isCritical, _statusShootArray);
        HitDelivery.Deliver(hit, data, SceneObject, _category);
        foreach (var observer in GetComponents<IDealHit>())
            observer.OnDealHit(hit.HitCollider.SceneObject);
    }

    [ClientCall] private partial void RpcStartMeleeAttack();

    [ClientCall] private partial void RpcHitMeleeAttack(bool hasCollided);

    /// <summary>Ignored on a host and on the player's own client, which have shown the attack already.</summary>
    private void OnRpcStartMeleeAttack()
    {
        if (!IsLocalPlayer && !IsServer)
            ShowStart();
    }

    /// <inheritdoc cref="OnRpcStartMeleeAttack"/>
    private void OnRpcHitMeleeAttack(bool hasCollided)
    {
        if (!IsLocalPlayer && !IsServer)
            ShowHit(hasCollided);
    }

    private void ShowStart()
    {
        foreach (var shown in SceneObject.Each<IMelee>())
            shown.OnStartMeleeAttack();
    }

    private void ShowHit(bool hasCollided)
    {
        foreach (var shown in SceneObject.Each<IMelee>())
            shown.OnHitMeleeAttack(hasCollided);
    }

    private void Look(Vector2 direction)
    {
        // A server without a client has no aim to show.
        if (!GameCore.IsClient)
            return;

        foreach (var aimed in SceneObject.Each<IAimWeapon>())
            aimed.ForceAimRotation(direction);

        SceneObject.HoldAim();
    }

    private void Finish()
    {
        // The call is delayed, so the movement controller may be gone by now.
        if (Movement.Exists())
            Movement.UnlockMovement(LockOrigin.MeleeAttack, 0);

        SceneObject.ReleaseAim();
    }
}
