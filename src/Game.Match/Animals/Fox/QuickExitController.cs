using Game.Match.Health;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Makes the fox run for it when somebody hurts it.</summary>
public sealed partial class QuickExitController : BoostNetworkController, IHealth
{
    void IHealth.OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (damage + shield > 0 && origin != ChangeHealthOrigin.DamageRedZone)
            EnqueueBoostTick();
    }
}
