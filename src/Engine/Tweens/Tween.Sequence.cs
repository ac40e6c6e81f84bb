namespace Engine;

public readonly partial struct Tween
{
    /// <summary>Adds a tween after all steps so far. From then on, only the sequence advances it.</summary>
    public Tween Append(Tween step) => Add(step, static (sequence, added, _) => sequence.Append(added));

    /// <summary>Adds a tween that starts together with the one added last.</summary>
    public Tween Join(Tween step) => Add(step, static (sequence, added, _) => sequence.Join(added));

    /// <summary>Adds a tween that starts at a time of the sequence.</summary>
    public Tween Insert(float at, Tween step) => Add(step, static (sequence, added, time) => sequence.Insert(time, added), at);

    public Tween Append(Action callback) => Append(Callback(callback));

    public Tween Insert(float at, Action callback) => Insert(at, Callback(callback));

    /// <summary>Adds a pause of some seconds at the end.</summary>
    public Tween AppendPause(float seconds)
    {
        State?.AppendPause(seconds);
        return this;
    }

    private static Tween Callback(Action callback)
    {
        var state = Runner.Create();
        state.Call = callback;
        return new Tween(state);
    }

    private Tween Add(Tween step, Action<TweenState, TweenState, float> add, float at = 0)
    {
        if (step.State is not { } added)
            return this;

        if (State is { } sequence)
            add(sequence, added, at);
        else
            added.Kill();

        return this;
    }
}
