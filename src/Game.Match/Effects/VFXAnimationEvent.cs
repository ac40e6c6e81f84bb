namespace Game.Match.Effects;

/// <summary>Raises its event when an animation clip says so.</summary>
public sealed partial class VFXAnimationEvent : Component
{
    [Field] public ObjectEvent OnAnimationEvent { get; private set; } = new();

    [Handler(Alias = "onAnimationEvent")]
    public void Raise() => OnAnimationEvent.Invoke();
}
