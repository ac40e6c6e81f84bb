namespace Game.Match.Effects;

/// <summary>Raises an event for an animation clip.</summary>
public sealed partial class VFXAnimationEvent : Component
{
    [Field] public ObjectEvent OnAnimationEvent { get; private set; } = new();

    [Handler(Alias = "onAnimationEvent")]
    public void Raise() => OnAnimationEvent.Invoke();
}
