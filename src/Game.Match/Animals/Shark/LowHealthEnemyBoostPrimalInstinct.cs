/*
 * Looks around the shark on the server for weak enemies, and adds a speed status when the first is
 * found and removes it when none is left. The damage bonus is separate: AmplifyDamage tests the
 * victim of each hit with the same IsWeak rule. Radius and health limit come from the shark's
 * SharkVisibilityChecker, so the boost and the shark's sight share their limits.
 */
using Engine.Physics;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Primal instinct of the shark: it is faster while an enemy with little health is near, and deals more damage to such enemies.</summary>
public sealed partial class LowHealthEnemyBoostPrimalInstinct : PrimalInstinct, IGameFixedUpdateObserver, IDamageAmplifier
{
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const int TicksBetweenSniffs = 4;

    [Field] private int _moveSpeedBonusTier = 10;
    [Field] private float _damageBonusPercent = 0.2f;

    /// <summary>
    /// Reused for each search. Colliders beyond the fiftieth are not looked at.
    /// </summary>
    private readonly Collider[] _near = new Collider[50];
    private SharkVisibilityChecker _senses = null!;
    /// <summary>
    /// Set exactly while the speed boost is active, so it also serves as the record of the last
    /// search's result.
    /// </summary>
    private IStatusBehaviourInstance? _speed;

    public void FixedUpdateLoop()
    {
        if (!IsServer || !IsEnabled || Tick % TicksBetweenSniffs != 0)
            return;

        var isHunting = SmellsBlood();
        // Acts only on a change, so the boost is neither added twice nor removed twice.
        if (isHunting == (_speed != null))
            return;

        if (isHunting)
        {
            _speed = Affect(SceneObject, SpeedUp, _moveSpeedBonusTier, null, EffectType.None);
            RpcStartEffect();
        }
        else
        {
            _speed!.Remove();
            _speed = null;
            RpcEndEffect();
        }
    }

    /// <summary>
    /// The result is rounded up: with a bonus of 0.2, 101 damage becomes 121.2 and then 122. Other
    /// victims take the damage unchanged.
    /// </summary>
    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData) =>
        IsEnabled && objectWhoReceivedDamage.GetComponent<PlayerController>() is { } player && IsWeak(player) ? (int)MathF.Ceiling((1 + _damageBonusPercent) * damage) : damage;

    protected override void AwakeCallback() => _senses = GetComponent<SharkVisibilityChecker>()!;

    private bool SmellsBlood()
    {
        var isFound = false;
        foreach (var collider in _near.AsSpan(0, Physics.OverlapSphere(Transform.Position, _senses.VisibilityRadius, _near, GameplayHelper.PlayerMask)))
            isFound |= collider.GetComponent<PlayerController>() is { } player && IsWeak(player);

        // Drops the references, so the buffer does not keep objects alive that have left the
        // match.
        Array.Clear(_near);
        // A dead shark counts as smelling nothing, which ends a running boost.
        return isFound && GetComponent<HealthController>() is { } own && !own.IsDead();
    }

    /// <summary>Returns whether a player is near and has little health. Minions do not count.</summary>
    private bool IsWeak(PlayerController player) =>
        player.NetId != NetId
        && !player.IsChild
        && (player.Transform.Position - Transform.Position).Length() <= _senses.VisibilityRadius
        && player.GetComponent<HealthController>() is { } health
        && !health.IsDead()
        && health.CurrentHealth <= _senses.EnemyHealth;
}
