using Game.Match.Health;

namespace Game.Match.Triggers;

/// <summary>Triggers skills when the player deals damage.</summary>
public sealed partial class DealDamageTriggerBehaviour : TriggerBehaviour<AttackerCauseDamageData>, IAttacker
{
    public void OnCauseDamage(AttackerCauseDamageData data) => CheckTrigger(data);
}
