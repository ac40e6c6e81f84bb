namespace Game.Match.Animals;

/// <summary>Forwards the named events of a model's animation clips.</summary>
public sealed partial class AnimationEventController : Component
{
    public event Action<string>? OnAnimationEvent;

    [Handler(Alias = "HandleAnimationEvent_FBX")]
    public void HandleAnimationEvent(string eventName) => OnAnimationEvent?.Invoke(eventName);
}
