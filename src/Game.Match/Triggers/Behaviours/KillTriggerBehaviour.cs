using Game.Match.Health;

namespace Game.Match.Triggers;

/// <summary>Sets off skills when the player kills somebody.</summary>
public sealed partial class KillTriggerBehaviour : TriggerBehaviour<KillTriggerData>, IKill
{
    public void KillPlayer(SceneObject player, bool otherOnRedzone) => CheckTrigger(new KillTriggerData(player, otherOnRedzone));
}
