namespace Engine;

/// <summary>A handle to a tween (a change over time) or a sequence of tweens. After the tween has ended, all calls are ignored.</summary>
public readonly partial struct Tween
{
    private readonly TweenState? _state;
    private readonly int _run;

    private Tween(TweenState state)
    {
        _state = state;
        _run = state.Run;
    }

    /// <summary>False after the tween was killed or, unless it is kept, has completed.</summary>
    public bool IsAlive => _state != null && _state.Run == _run;

    public bool IsPlaying => State is { IsPlaying: true };

    /// <summary>Seconds since the delay ended.</summary>
    public float Elapsed => (float)(State?.Elapsed ?? 0);

    /// <summary>Seconds of one loop.</summary>
    public float Duration => State?.Duration ?? 0;

    private TweenState? State => IsAlive ? _state : null;

    [Dependency] private static partial TweenRunner Runner { get; }

    public Tween Pause()
    {
        if (State is { } state)
            state.IsPlaying = false;

        return this;
    }

    /// <summary>Continues after a pause; a completed tween does not start again.</summary>
    public Tween Play()
    {
        if (State is { IsComplete: false, IsPlaying: false } state)
        {
            state.IsPlaying = true;
            Runner.List(state);
        }

        return this;
    }

    /// <summary>Starts again from the beginning, including the delay. No callback runs before the next update.</summary>
    public Tween Restart()
    {
        if (State is { } state)
        {
            state.Rewind();
            state.IsPlaying = true;
            Runner.List(state);
        }

        return this;
    }

    /// <summary>Jumps to the end and runs the completion callbacks; those of a sequence's steps run only on request.</summary>
    public void Complete(bool withSteps = false) => State?.Complete(withSteps);

    /// <summary>Ends the tween at its present value, or at its end value.</summary>
    public void Kill(bool complete = false)
    {
        if (complete)
            Complete();

        State?.Kill();
    }

    /// <summary>Whether a tween of this target is playing.</summary>
    public static bool Any(object target) => Runner.Any(Key(target));

    /// <summary>Kills every tween of a target.</summary>
    public static void Kill(object target, bool complete = false) =>
        Runner.ForEach(Key(target), complete ? static tween => new Tween(tween).Kill(true) : static tween => tween.Kill());

    /// <summary>Completes every tween of a target.</summary>
    public static void Complete(object target) => Runner.ForEach(Key(target), static tween => tween.Complete(callbacks: false));

    /// <summary>Tweens that move an object are registered under its transform.</summary>
    private static object Key(object target) => target is SceneObject sceneObject ? sceneObject.Transform : target;
}
