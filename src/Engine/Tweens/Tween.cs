namespace Engine;

/// <summary>A handle to a change over time, or to a sequence of them. One that has ended ignores every call.</summary>
public readonly partial struct Tween
{
    private readonly TweenState? _state;
    private readonly int _run;

    private Tween(TweenState state)
    {
        _state = state;
        _run = state.Run;
    }

    /// <summary>False once the tween was killed or, unless it is kept, has come to its end.</summary>
    public bool IsAlive => _state != null && _state.Run == _run;

    public bool IsPlaying => State is { IsPlaying: true };

    /// <summary>Seconds run since the delay ended.</summary>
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

    /// <summary>Goes on after a pause; one that reached its end stays there.</summary>
    public Tween Play()
    {
        if (State is { IsComplete: false, IsPlaying: false } state)
        {
            state.IsPlaying = true;
            Runner.List(state);
        }

        return this;
    }

    /// <summary>Goes back to the start and plays from there, delay included. Nothing is called before the next update.</summary>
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

    /// <summary>Jumps to the end and tells so; the callbacks inside a sequence are skipped unless asked for.</summary>
    public void Complete(bool withSteps = false) => State?.Complete(withSteps);

    /// <summary>Ends the tween where it is, or at its end.</summary>
    public void Kill(bool complete = false)
    {
        if (complete)
            Complete();

        State?.Kill();
    }

    /// <summary>Whether a tween of this target is playing.</summary>
    public static bool Any(object target) => Runner.Any(Key(target));

    /// <summary>Ends every tween of a target.</summary>
    public static void Kill(object target, bool complete = false) =>
        Runner.ForEach(Key(target), complete ? static tween => new Tween(tween).Kill(true) : static tween => tween.Kill());

    /// <summary>Takes every tween of a target to its end.</summary>
    public static void Complete(object target) => Runner.ForEach(Key(target), static tween => tween.Complete(callbacks: false));

    /// <summary>The tweens that move an object belong to its transform.</summary>
    private static object Key(object target) => target is SceneObject sceneObject ? sceneObject.Transform : target;
}
