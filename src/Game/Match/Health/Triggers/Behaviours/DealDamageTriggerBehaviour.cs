using Engine;

namespace Game.Match.Health;

/// <summary>Sets off skills when the player hurts somebody.</summary>
public sealed partial class DealDamageTriggerBehaviour : TriggerBehaviour<AttackerCauseDamageData>, IAttacker
{
    public void OnCauseDamage(AttackerCauseDamageData data) => CheckTrigger(data);
}
