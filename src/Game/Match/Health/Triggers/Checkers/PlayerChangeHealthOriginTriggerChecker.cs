using Engine;
using Game.Match.Characters;

namespace Game.Match.Health;

/// <summary>One of these was the last to change the player's health.</summary>
public sealed partial class PlayerChangeHealthOriginTriggerChecker : GenericTriggerChecker<HealthTriggerBehaviour, HealthTriggerData>
{
    [Field] private List<ChangeHealthOrigin> _origins = [];

    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in HealthTriggerData happened) =>
        _origins.Contains(happened.HealthController.LastChangeHealthOrigin);
}
