using Engine.Animation;

namespace Game.Screens.Widgets;

/// <summary>Plays a screen's timeline, which the player can skip from one point of interest to the next.</summary>
public sealed partial class TimelineController : Component
{
    [Field] private TimelineDirector _director = null!;

    /// <summary>The points of interest in seconds, the latest first.</summary>
    [Field] private float[] _interestPoints = [];

    /// <summary>Raised when the player skips to the end.</summary>
    [Field] public ObjectEvent OnSkip { get; private set; } = new();

    public float Time => _director.Time;
    public float Duration => _director.Duration;

    public void SetTimeTo(float seconds) => _director.Time = seconds;

    public void PlayAtFrame(int frame)
    {
        if (_director.Timeline is { FrameRate: > 0 } timeline)
            _director.Time = frame / timeline.FrameRate;

        _director.Play();
    }

    [Handler]
    public void Play() => _director.Play();

    public void SetTimeline(Timeline timeline, float[] interestPoints)
    {
        _interestPoints = interestPoints;
        _director.Play(timeline);
    }

    /// <summary>Skips to the next point of interest, or to the end.</summary>
    [Handler]
    public void SkipToNextInterestPoint()
    {
        if (_interestPoints.Length == 0)
            return;

        var passed = Array.FindIndex(_interestPoints, point => point < Time);
        if (passed == 0)
            ToFinalFrame();
        else
            SetTimeTo(_interestPoints[passed < 0 ? ^1 : passed - 1]);
    }

    public void ToFinalFrame() => _director.Time = Duration;

    [Handler]
    public void SkipToFinal()
    {
        ToFinalFrame();
        OnSkip.Invoke();
    }

    [Handler]
    public void Stop() => _director.Stop();

    [Handler]
    public void Pause() => _director.Pause();

    [Handler]
    public void Resume()
    {
        if (_director.State == PlayState.Paused)
            _director.Resume();
    }

    /// <summary>Resets the timeline to its beginning.</summary>
    public void ResetDirector()
    {
        _director.Time = 0;
        _director.Evaluate();
        _director.Stop();
    }
}
