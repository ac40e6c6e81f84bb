/*
 * Queues a boost on damage taken and on each end of a roar, which it hears through
 * RoarGunController.OnRoarEnd. Without that component only damage counts. The subscription made in
 * StartCallback is undone in OnDestroy.
 */
using Game.Match.Health;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Boosts its player after every hit taken and after every roar.</summary>
public sealed partial class RageNetworkController : BoostNetworkController, IHealth
{
    private RoarGunController? _roar;

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin) => EnqueueBoostTick();

    protected override void StartCallback()
    {
        _roar = GetComponent<RoarGunController>();
        if (_roar.Exists())
            _roar.OnRoarEnd += EnqueueBoostTick;
    }

    protected override void OnDestroy()
    {
        if (_roar.Exists())
            _roar.OnRoarEnd -= EnqueueBoostTick;

        base.OnDestroy();
    }
}
