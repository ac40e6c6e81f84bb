using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>The condition under which an event triggers a skill.</summary>
public abstract class TriggerChecker : DataAsset
{
    /// <summary>Runs an action when one of the player's events meets the condition. Uses a copy of the checker for each player.</summary>
    public abstract void Register(SceneObject player, SkillProfile profile, Action action);
}
