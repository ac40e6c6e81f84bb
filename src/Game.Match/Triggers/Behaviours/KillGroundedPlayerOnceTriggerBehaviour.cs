using Game.Match.Health;

namespace Game.Match.Triggers;

/// <summary>Triggers skills when the player knocks down or kills another player.</summary>
public sealed partial class KillGroundedPlayerOnceTriggerBehaviour : TriggerBehaviour<KillGroundedPlayerOnceTriggerData>, IKill, IGround
{
    public void KillPlayer(SceneObject player, bool otherOnRedzone) =>
        CheckTrigger(new KillGroundedPlayerOnceTriggerData(player, TriggerByOnGround: false));

    public void GroundPlayer(SceneObject player) => CheckTrigger(new KillGroundedPlayerOnceTriggerData(player, TriggerByOnGround: true));
}
