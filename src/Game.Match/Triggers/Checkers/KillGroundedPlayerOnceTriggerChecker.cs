using Game.Match.Animals;
using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the player defeats another player. A knock-down counts, but then not the death that follows it.</summary>
public sealed partial class KillGroundedPlayerOnceTriggerChecker
    : GenericTriggerChecker<KillGroundedPlayerOnceTriggerBehaviour, KillGroundedPlayerOnceTriggerData>
{
    private readonly HashSet<SceneObject> _groundedPlayers = [];

    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in KillGroundedPlayerOnceTriggerData happened)
    {
        var victim = happened.PlayerKilledSceneObject;
        if (victim.GetComponent<PlayerController>() is not { } defeated)
            return false;

        if (defeated.IsGuard)
            return true;

        if (defeated.IsChild || player.IsChild)
            return false;

        if (!happened.TriggerByOnGround)
            return !_groundedPlayers.Remove(victim);

        _groundedPlayers.Add(victim);
        return true;
    }
}
