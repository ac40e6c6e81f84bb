using Engine.Network;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Passive of the reindeer: the closing storm hurts it less.</summary>
public sealed partial class StormproofController : GameNetworkBehaviour, IGameFixedUpdateObserver, IDamageReducer
{
    private const string Passive = "RedNose";

    /// <summary>Seconds without damage from the storm after which the reindeer counts as out of it. The storm hurts once a second.</summary>
    private const float SecondsToCalm = 2;

    /// <summary>Share by which the damage is reduced, from 0 to 1.</summary>
    [Field] private float _damageReduction = 0.5f;

    private int _calmTick;
    private bool _isInStorm;

    public int ReduceDamage(int damage, ChangeHealthOrigin origin)
    {
        if (!IsServer || origin != ChangeHealthOrigin.DamageRedZone)
            return damage;

        _calmTick = Tick + ToTicksFromSeconds(SecondsToCalm);
        if (!_isInStorm)
            Tell(isInStorm: true);

        return damage - (int)(_damageReduction * damage);
    }

    public void FixedUpdateLoop()
    {
        if (IsServer && _isInStorm && Tick >= _calmTick)
            Tell(isInStorm: false);
    }

    [ClientCall(LastsUntil = nameof(RpcStorm))] private partial void RpcStorm(bool isInStorm);

    private void Tell(bool isInStorm)
    {
        _isInStorm = isInStorm;
        RpcStorm(isInStorm);
    }

    private void OnRpcStorm(bool isInStorm)
    {
        if (isInStorm)
            SceneObject.StartPassive(new SpecialProperties(Passive));
        else
            SceneObject.StopPassive(new SpecialProperties(Passive));
    }
}
