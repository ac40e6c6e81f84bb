using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Triggers;

/// <summary>A condition whose events come from one kind of component. The component is added to the player if it is missing.</summary>
public abstract class GenericTriggerChecker<TBehaviour, TEvent> : EventTriggerChecker<TEvent>
    where TBehaviour : TriggerBehaviour<TEvent>, new()
{
    public sealed override void Register(SceneObject player, SkillProfile profile, Action action) =>
        player.GetOrAddComponent<TBehaviour>().AddTriggerChecker(profile, this, action);
}
