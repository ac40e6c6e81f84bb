using Engine.Network;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Lets the closing storm hurt its player less.</summary>
public sealed partial class StormproofController : GameNetworkBehaviour, IGameFixedUpdateObserver, IDamageReducer
{
    private const string Passive = "RedNose";

    /// <summary>The storm hurts once a second; who has felt nothing for so long is out of it.</summary>
    private const float SecondsToCalm = 2;

    /// <summary>The share of the storm's damage that he is spared.</summary>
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

    [ClientCall] private partial void RpcStorm(bool isInStorm);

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
