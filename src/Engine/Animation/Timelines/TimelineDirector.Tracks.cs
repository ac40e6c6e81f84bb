namespace Engine.Animation;

public sealed partial class TimelineDirector
{
    /// <summary>The time in seconds up to which signals were already called.</summary>
    private float _signalled;

    /// <summary>Copies the tracks, so that clips can keep state of their own while this director plays.</summary>
    private void Prepare()
    {
        if (_tracks.Count > 0 || !_timeline.Exists())
            return;

        var copy = new CopyContext();
        foreach (var track in _timeline.Tracks)
        {
            var own = copy.Record(track);
            own.Clips.Sort(static (a, b) => a.Start.CompareTo(b.Start));
            _tracks.Add(own);
            Guard.Run(() => own.OnStart(this, Target(own)));
            foreach (var clip in own.Clips)
                Guard.Run(() => clip.OnStart(this));
        }
    }

    private void Release()
    {
        var tracks = _tracks.ToArray();
        _tracks.Clear();
        foreach (var track in tracks)
        {
            foreach (var clip in track.Clips)
                Guard.Run(() => clip.OnStop(this));

            Guard.Run(() => track.OnStop(this, Target(track)));
        }
    }

    private void Show(float time)
    {
        var isAtEnd = time >= Duration;
        for (var t = 0; t < _tracks.Count; t++)
        {
            try
            {
                Show(_tracks[t], time, isAtEnd);
            }
            catch (Exception exception)
            {
                // The exception is only logged, so that the other tracks play on and the end of the timeline is still reported.
                Log.Exception(exception);
            }
        }
    }

    private void Show(TimelineTrack track, float time, bool isAtEnd)
    {
        var target = Target(track);
        Weigh(track, time, isAtEnd);
        foreach (var clip in track.Clips)
        {
            if (clip.Weight > 0)
                clip.Process(this, target);
        }

        track.Mix(this, target);
    }

    private static void Weigh(TimelineTrack track, float time, bool isAtEnd)
    {
        var (isIdle, last) = (true, (TimelineClip?)null);
        for (var i = 0; i < track.Clips.Count; i++)
        {
            var clip = track.Clips[i];
            clip.MoveTo(time, isAtEnd, i > 0 ? track.Clips[i - 1] : null, i + 1 < track.Clips.Count ? track.Clips[i + 1] : null);
            isIdle &= clip.Weight <= 0;
            last = clip.End <= time ? clip : last;
        }

        if (isIdle && track.Holds)
            last?.Hold();
    }

    /// <summary>
    /// Jumps to a time. Signals at that time are called next, and with <paramref name="from"/> also those between the two times.
    /// </summary>
    private void MoveTo(float time, float? from = null)
    {
        _time = time;
        _signalled = (from ?? time) - 1e-5f;
    }

    private void CallSignals()
    {
        var after = _signalled;
        _signalled = _time;
        for (var t = 0; t < _tracks.Count; t++)
        {
            if (_tracks[t] is SignalTrack signals)
                signals.Call(Target(signals), after, _signalled);
        }
    }

    private EngineObject? Target(TimelineTrack track) => _bindings.GetValueOrDefault(track.Binding);
}
