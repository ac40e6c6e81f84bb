using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>The condition under which an event sets off a triggered skill.</summary>
public abstract class TriggerChecker : DataAsset
{
    /// <summary>Lets the player's events of the checker's kind run an action. The player gets a copy of the checker.</summary>
    public abstract void Register(SceneObject player, SkillProfile profile, Action action);
}
