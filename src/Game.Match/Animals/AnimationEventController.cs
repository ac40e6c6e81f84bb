namespace Game.Match.Animals;

/// <summary>Hands on what the clips of a model call out, by name.</summary>
public sealed partial class AnimationEventController : Component
{
    public event Action<string>? OnAnimationEvent;

    [Handler(Alias = "HandleAnimationEvent_FBX")]
    public void HandleAnimationEvent(string eventName) => OnAnimationEvent?.Invoke(eventName);
}
