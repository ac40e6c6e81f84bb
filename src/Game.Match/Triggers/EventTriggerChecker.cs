using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>A condition on events with this type of data.</summary>
public abstract class EventTriggerChecker<TEvent> : TriggerChecker
{
    /// <param name="profile">The skill that would be triggered.</param>
    /// <param name="player">The player with the skill.</param>
    /// <param name="happened">The data of the event.</param>
    public abstract bool ShouldTrigger(SkillProfile profile, PlayerController player, in TEvent happened);
}
