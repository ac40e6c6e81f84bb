/*
 * Queues a boost tick through the base class when damage above zero reaches an object that still
 * exists and carries a PlayerController.
 */
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Boosts the player after a hit on another player.</summary>
public sealed partial class FuryNetworkController : BoostNetworkController, IAttacker
{
    public void OnCauseDamage(AttackerCauseDamageData data)
    {
        if (data.FinalDamage > 0 && data.ObjectReceivingDamage.Exists() && data.ObjectReceivingDamage.GetComponent<PlayerController>().Exists())
            EnqueueBoostTick();
    }
}
