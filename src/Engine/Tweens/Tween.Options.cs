namespace Engine;

public readonly partial struct Tween
{
    public Tween Ease(Ease ease, float overshoot = Easing.DefaultOvershoot)
    {
        if (State is { } state)
            (state.Ease, state.Overshoot, state.Curve) = (ease, overshoot, null);

        return this;
    }

    /// <summary>Uses a custom easing curve, from a share of the time to a share of the change.</summary>
    public Tween Ease(Func<float, float> curve)
    {
        if (State is { } state)
            state.Curve = curve;

        return this;
    }

    public Tween Ease(AnimationCurve curve) => Ease(curve.Evaluate);

    public Tween Delay(float seconds)
    {
        if (State is { } state)
            state.Delay = seconds;

        return this;
    }

    /// <summary>Sets how often the tween runs; -1 repeats it without end.</summary>
    public Tween Loops(int count, LoopMode mode = LoopMode.Restart)
    {
        if (State is { } state)
            (state.Loops, state.LoopMode) = (count == 0 ? 1 : count, mode);

        return this;
    }

    public Tween On(Clock clock)
    {
        if (State is { } state)
            state.Clock = clock;

        return this;
    }

    public Tween Unscaled() => On(Clock.Unscaled);

    /// <summary>Adds the change to the property's value, which other code may change at the same time; not for rotations.</summary>
    public Tween Additive()
    {
        if (State is { } state)
            state.IsAdditive = true;

        return this;
    }

    /// <summary>Sets the target, by which the tween can be found and with whose destruction it ends.</summary>
    public Tween For(object target)
    {
        if (State is { } state)
            state.Target = Key(target);

        return this;
    }

    /// <summary>Keeps the tween after its end, so that it can be played again until it is killed.</summary>
    public Tween Keep()
    {
        if (State is { } state)
            state.IsKept = true;

        return this;
    }

    /// <summary>Calls back after the delay, when the change begins.</summary>
    public Tween OnStart(Action callback)
    {
        if (State is { } state)
            state.Started += callback;

        return this;
    }

    /// <summary>Calls back after each change of the value.</summary>
    public Tween OnUpdate(Action callback)
    {
        if (State is { } state)
            state.Updated += callback;

        return this;
    }

    /// <summary>Calls back whenever another loop begins.</summary>
    public Tween OnLoop(Action callback)
    {
        if (State is { } state)
            state.Looped += callback;

        return this;
    }

    public Tween OnComplete(Action callback)
    {
        if (State is { } state)
            state.Completed += callback;

        return this;
    }

    /// <summary>Calls back when the tween ends for any reason: it was killed, it is complete, or its target was destroyed.</summary>
    public Tween OnKill(Action callback)
    {
        if (State is { } state)
            state.Killed += callback;

        return this;
    }
}
