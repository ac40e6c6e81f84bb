namespace Engine;

/// <summary>Advances the tweens of a runtime once a frame.</summary>
internal sealed class TweenRunner : IRuntimeService
{
    private readonly List<TweenState> _tweens = [];
    private readonly List<TweenState> _ended = [];
    private readonly Stack<TweenState> _free = new();
    private Time _time = null!;
    private double _realBefore;

    public void Attach(Runtime runtime)
    {
        _time = runtime.Time;
        _realBefore = _time.RealNow;
        runtime.Loop.On(FramePhase.Tweens, Update);
    }

    public TweenState Create()
    {
        if (!_free.TryPop(out var tween))
            tween = new TweenState();

        List(tween);
        return tween;
    }

    /// <summary>Adds a tween that plays again to the list of running ones.</summary>
    public void List(TweenState tween)
    {
        tween.PlayedInFrame = _time.FrameCount;
        if (tween.IsListed)
            return;

        tween.IsListed = true;
        _tweens.Add(tween);
    }

    public bool Any(object target)
    {
        foreach (var tween in _tweens)
        {
            if (tween is { IsOver: false, IsStep: false, IsPlaying: true } && ReferenceEquals(tween.Target, target))
                return true;
        }

        return false;
    }

    public void ForEach(object target, Action<TweenState> action)
    {
        for (var i = _tweens.Count - 1; i >= 0; i--)
        {
            if (i < _tweens.Count && _tweens[i] is { IsOver: false, IsStep: false } tween && ReferenceEquals(tween.Target, target))
                action(tween);
        }
    }

    private void Update()
    {
        var realNow = _time.RealNow;
        var real = (float)(realNow - _realBefore);
        _realBefore = realNow;

        // Tweens that a callback starts wait for the next frame.
        var count = _tweens.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = _tweens[i];
            if (tween.IsStep)
                continue;

            if (IsOrphan(tween))
                tween.Kill();

            if (tween.IsOver || !tween.IsPlaying)
                continue;

            // The time starts to count in the frame after the one in which the tween was played.
            var seconds = tween.PlayedInFrame == _time.FrameCount
                ? 0
                : tween.Clock switch
                {
                    Clock.Scaled => _time.Delta,
                    Clock.Unscaled => _time.UnscaledDelta,
                    _ => real,
                };
            Advance(tween, seconds);
        }

        RemoveEnded();
    }

    /// <summary>Advances a tween. If its setter throws, the tween ends, because it would throw again in every frame.</summary>
    private static void Advance(TweenState tween, float seconds)
    {
        try
        {
            tween.Advance(seconds);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            tween.Kill();
        }
    }

    private static bool IsOrphan(TweenState tween)
    {
        if (IsDestroyed(tween.Target) || IsDestroyed(tween.Subject))
            return true;

        for (var i = 0; i < tween.Steps.Count; i++)
        {
            if (IsOrphan(tween.Steps[i]))
                return true;
        }

        return false;
    }

    private static bool IsDestroyed(object? subject) => subject is EngineObject { IsDestroyed: true };

    private void RemoveEnded()
    {
        var kept = 0;
        for (var i = 0; i < _tweens.Count; i++)
        {
            var tween = _tweens[i];
            if (tween.IsStep)
                continue;

            if (tween.IsOver)
            {
                _ended.Add(tween);
            }
            else if (!tween.IsPlaying && tween.Target == null)
            {
                // A paused tween without a target can only be resumed by its handle. Without this reference, it can be collected when the
                // handle is gone.
                tween.IsListed = false;
            }
            else
            {
                _tweens[kept++] = tween;
            }
        }

        _tweens.RemoveRange(kept, _tweens.Count - kept);

        // The tweens are recycled after the loop, because steps of an ended sequence may be further down in the list.
        foreach (var tween in _ended)
            Recycle(tween);

        _ended.Clear();
    }

    private void Recycle(TweenState tween)
    {
        for (var i = 0; i < tween.Steps.Count; i++)
            Recycle(tween.Steps[i]);

        tween.Clear();
        _free.Push(tween);
    }
}
