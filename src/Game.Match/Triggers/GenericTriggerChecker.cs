using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Triggers;

/// <summary>A condition that hears of its events through a component of one kind, which the player gets when he lacks it.</summary>
public abstract class GenericTriggerChecker<TBehaviour, TEvent> : EventTriggerChecker<TEvent>
    where TBehaviour : TriggerBehaviour<TEvent>, new()
{
    public sealed override void Register(SceneObject player, SkillProfile profile, Action action) =>
        player.GetOrAddComponent<TBehaviour>().AddTriggerChecker(profile, this, action);
}
