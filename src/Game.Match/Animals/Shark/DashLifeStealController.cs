/*
 * Runs the shark's lunge on top of the shared melee attack. SetupAttack keeps the damage and
 * healing values and hands the motion to the base class, whose callbacks do the rest: the start
 * locks movement and aim, a hit player is damaged and feeds the shark, and the end of the attack
 * starts Finish, which releases both locks after a short pause.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Special of the shark: it lunges, bites the first enemy in its way, and is healed by a share of the damage.</summary>
public sealed partial class DashLifeStealController : BaseMeleeAttackController
{
    public const string Special = "DashLifeSteal";

    /// <summary>Seconds for which the shark stands still after its bite.</summary>
    private const float SecondsAfterHit = 0.2f;

    private int _damage;
    private int _healPercentage;
    private Routine _finishing;

    public void SetupAttack(Vector3 direction, int startTick, float speed, float range, int knockBack, int damage, int healPercentage)
    {
        (_damage, _healPercentage) = (damage, healPercentage);
        // The damage and healing are stored before this call, so they are in place for a hit that
        // follows from it.
        SetupAttack(direction, startTick, speed, range, knockBack);
    }

    protected override void OnStartMeleeAttack()
    {
        // A Finish still waiting from the previous bite would unlock the movement in the middle of
        // this lunge.
        StopRoutine(_finishing);
        // The lock has no practical end of its own, so Finish has to release it under the same
        // origin.
        Movement.LockMovement(LockOrigin.DashLifeStealSpecial, -1, int.MaxValue);
        SceneObject.Face(Direction);
        SceneObject.HoldAim();
    }

    protected override void OnTryHitMeleeAttack(bool hasCollided)
    {
        if (IsServer)
            RpcStopDashLifeStealSpecial();

        _finishing = StartRoutine(Finish());
    }

    protected override void OnHitPlayer(HitInfo hit)
    {
        TurnTo(hit);
        var target = hit.HitCollider.SceneObject;
        // Only the server heals, and only for victims that are players with health. The amount is
        // worked out before the hit is delivered, while the victim's health is still untouched by
        // this bite.
        if (IsServer && target.GetComponent<PlayerController>().Exists() && target.GetComponent<HealthController>() is { } victim)
            Feed(victim.CalculateTookDamageWithoutMutations(_damage));

        HitDelivery.Deliver(target, new HitData(
            NetId, -1, _damage, Knockback, Direction, hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.DashLifeSteal, IsCritical: false, StatusShootArray: null));
    }

    [ClientCall] private partial void RpcStopDashLifeStealSpecial();

    private void OnRpcStopDashLifeStealSpecial() => SceneObject.StopSpecial(new SpecialProperties(Special));

    private void Feed(int bitten)
    {
        // Nothing is healed at full health. The share is rounded up: 333 damage at 10 percent
        // gives 33.3, so 34 is healed.
        if (GetComponent<HealthController>() is { } health && health.CurrentHealth < health.MaxHealth)
            health.HealAmount((int)MathF.Ceiling(bitten * _healPercentage / 100f), ChangeHealthOrigin.HealDashLifeSteal, force: false);
    }

    private IEnumerator<Wait> Finish()
    {
        yield return Wait.Seconds(SecondsAfterHit);
        if (Movement.Exists())
            Movement.UnlockMovement(LockOrigin.DashLifeStealSpecial, 0);

        SceneObject.ReleaseAim();
    }
}
