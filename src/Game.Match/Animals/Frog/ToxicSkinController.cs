/*
 * Answers damage to its owner with poison for everyone in reach. On the server, OnTookDamage
 * checks the cooldown and calls Poison, which adds the status to nearby targets; RpcShowCloud then
 * lets clients show the cloud for a short time.
 */
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Lets a cloud of poison burst from the frog's skin when somebody hurts it.</summary>
public sealed partial class ToxicSkinController : GameNetworkBehaviour, IHealth
{
    private const int TicksBetween = 20;
    private const float SecondsOfCloud = 1.2f;

    [Field] private float _radius = 2.6f;

    /// <summary>Seconds from one cloud to the next.</summary>
    [Field] private float _cooldown = 6;

    /// <summary>What the poisoned suffer each second, and for how many.</summary>
    [Field] private int _damage = 40;
    [Field] private float _poisonDurationInSeconds = 4;

    [Field] private StatusBehaviour _poison = null!;

    private int _nextTick;

    void IHealth.OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        // Damage that only hit the shield counts too: 0 damage and 30 shield trigger the cloud.
        // Arena fire does not.
        if (!IsServer || Tick < _nextTick || damage + shield <= 0 || origin.IsArenaFire())
            return;

        // The wait starts even if the cloud reaches nobody.
        _nextTick = Tick + ToTicksFromSeconds(_cooldown);
        Poison();
        RpcShowCloud();
    }

    [ClientCall] private partial void RpcShowCloud();

    private void OnRpcShowCloud()
    {
        SceneObject.StartPassive(new SpecialProperties(null, Radius: _radius));
        // The tween is tied to this behaviour through For.
        Tween.After(SecondsOfCloud, () => SceneObject.StopPassive(default)).For(this);
    }

    private void Poison()
    {
        var hits = GetComponent<HitController>()!;
        // The mask must be set before the check below, which searches with it.
        hits.SetCollisionMask(GameplayHelper.PlayerDamageMask);
        var attributes = new Dictionary<string, float>
        {
            [StatusAttributes.Damage] = _damage,
            [StatusAttributes.AttackerId] = NetId,
            [StatusAttributes.DamageTick] = TicksBetween,
        };
        var count = hits.CheckHitColliders(_radius, NetId, Tick, GameplayHelper.ObstacleMask, reduceHitRadiusOnObstacle: false);
        // Only the first count entries belong to this check.
        foreach (var hit in hits.HittingInfo.AsSpan(0, count))
        {
            // The owner is left out, as are targets that cannot carry a status.
            if (hit.HitCollider.SceneObject != SceneObject && hit.HitCollider.GetComponent<StatusSystem>() is { } statuses)
                statuses.Add(_poison, ToTicksFromSeconds(_poisonDurationInSeconds), NetId, attributes, EffectType.SnakePoisonFangs);
        }
    }
}
