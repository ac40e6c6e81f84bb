using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>A condition on events that bring this data.</summary>
public abstract class EventTriggerChecker<TEvent> : TriggerChecker
{
    /// <param name="profile">The skill that would be set off.</param>
    /// <param name="player">Whose skill it is.</param>
    /// <param name="happened">What the event brings.</param>
    public abstract bool ShouldTrigger(SkillProfile profile, PlayerController player, in TEvent happened);
}
