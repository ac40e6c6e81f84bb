using Game.Match.Health;

namespace Game.Match.Triggers;

/// <summary>Triggers skills when the player kills another player.</summary>
public sealed partial class KillTriggerBehaviour : TriggerBehaviour<KillTriggerData>, IKill
{
    public void KillPlayer(SceneObject player, bool otherOnRedzone) => CheckTrigger(new KillTriggerData(player, otherOnRedzone));
}
