using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the last change of the player's health has one of the listed causes.</summary>
public sealed partial class PlayerChangeHealthOriginTriggerChecker : GenericTriggerChecker<HealthTriggerBehaviour, HealthTriggerData>
{
    [Field] private List<ChangeHealthOrigin> _origins = [];

    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in HealthTriggerData happened) =>
        _origins.Contains(happened.HealthController.LastChangeHealthOrigin);
}
