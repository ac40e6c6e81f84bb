namespace Engine.Animation;

/// <summary>A component that animates objects after all updates and before all late updates.</summary>
public abstract partial class AnimatedComponent : Component
{
    [Dependency] private partial AnimationSystem Animations { get; }

    private protected abstract AnimationStage Stage { get; }

    private protected abstract void Animate(float seconds);

    internal void RunFrame(float seconds) => Animate(seconds);

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        if (on)
            Animations.Add(this, Stage);
        else
            Animations.Remove(this, Stage);
    }
}
