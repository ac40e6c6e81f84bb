namespace Engine.Animation;

/// <summary>A component that moves things after all updates and before all late updates.</summary>
public abstract class AnimatedComponent : Component
{
    private protected abstract AnimationStage Stage { get; }

    private protected abstract void Animate(float seconds);

    internal void RunFrame(float seconds) => Animate(seconds);

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        var system = Runtime.Current.Get<AnimationSystem>();
        if (on)
            system.Add(this, Stage);
        else
            system.Remove(this, Stage);
    }
}
