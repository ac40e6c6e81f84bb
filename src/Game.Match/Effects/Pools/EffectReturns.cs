namespace Game.Match.Effects;

/// <summary>Schedules the return of pooled effects.</summary>
internal sealed class EffectReturns : IRuntimeService
{
    // Tolerance for rounding errors in the sum of frame times, which could delay a return by a frame.
    private const double Rounding = 1e-6;

    private readonly List<(PooledParticleSystem Effect, double Due)> _waiting = [];
    private readonly List<PooledParticleSystem> _disabled = [];
    private Time _time = null!;

    public void Attach(Runtime runtime)
    {
        _time = runtime.Time;
        runtime.Loop.On(FramePhase.Routines, ReturnDue, order: 50);
        runtime.Loop.On(FramePhase.EndOfFrame, ReturnDisabled, order: 50);
    }

    /// <summary>Schedules a return in game time, truncated to whole milliseconds.</summary>
    public void After(PooledParticleSystem effect, float seconds) => _waiting.Add((effect, _time.Now + Math.Truncate(seconds * 1000.0) / 1000 - Rounding));

    public void AtEndOfFrame(PooledParticleSystem effect) => _disabled.Add(effect);

    public void Cancel(PooledParticleSystem effect)
    {
        for (var i = _waiting.Count - 1; i >= 0; i--)
        {
            if (_waiting[i].Effect == effect)
                _waiting.RemoveAt(i);
        }
    }

    private void ReturnDue()
    {
        for (var i = _waiting.Count - 1; i >= 0; i--)
        {
            if (i < _waiting.Count && _waiting[i].Due <= _time.Now)
                _waiting[i].Effect.DestroyInstance();
        }
    }

    private void ReturnDisabled()
    {
        // More effects may be added while others are being returned.
        for (var i = 0; i < _disabled.Count; i++)
            _disabled[i].ReturnAbandoned();

        _disabled.Clear();
    }
}
