using Game.Match.Health;

namespace Game.Match.Triggers;

/// <summary>Sets off skills when the player hurts somebody.</summary>
public sealed partial class DealDamageTriggerBehaviour : TriggerBehaviour<AttackerCauseDamageData>, IAttacker
{
    public void OnCauseDamage(AttackerCauseDamageData data) => CheckTrigger(data);
}
