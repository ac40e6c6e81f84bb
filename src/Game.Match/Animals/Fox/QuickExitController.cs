/*
 * Queues a boost when damage to health and shield together exceeds zero, except for damage from
 * the red zone.
 */
using Game.Match.Health;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Makes the fox faster after damage.</summary>
public sealed partial class QuickExitController : BoostNetworkController, IHealth
{
    void IHealth.OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (damage + shield > 0 && origin != ChangeHealthOrigin.DamageRedZone)
            EnqueueBoostTick();
    }
}
