namespace Engine.Animation;

/// <summary>A stretch of a timeline's track. Each director works with its own copy, so a clip may keep state.</summary>
public abstract partial class TimelineClip
{
    [Field] public float Start { get; set; }
    [Field] public float Duration { get; set; } = 1;
    [Field] private float _fadeIn;
    [Field] private float _fadeOut;

    public float End => Start + Duration;

    /// <summary>Seconds since the clip's start.</summary>
    public float LocalTime { get; private set; }

    /// <summary>The clip's present weight from 0 to 1; 0 outside of its stretch.</summary>
    public float Weight { get; private set; }

    protected internal virtual void OnStart(TimelineDirector director)
    {
    }

    /// <summary>Runs in every frame in which the clip has weight.</summary>
    protected internal virtual void Process(TimelineDirector director, EngineObject? target)
    {
    }

    protected internal virtual void OnStop(TimelineDirector director)
    {
    }

    /// <summary>Gives the clip full weight after its end, so that its last moment stays.</summary>
    internal void Hold() => Weight = 1;

    /// <summary>Computes local time and weight for a time of the timeline; overlapping clips fade into each other.</summary>
    internal void MoveTo(float time, bool isAtEnd, TimelineClip? before, TimelineClip? after)
    {
        // At the end of the timeline, clips that end there still count, also when rounding puts the time slightly behind them.
        LocalTime = Math.Clamp(time - Start, 0, Duration);
        if (time < Start || (time >= End && !(isAtEnd && time <= End + 0.001f)))
        {
            Weight = 0;
            return;
        }

        var fadeIn = MathF.Max(_fadeIn, (before?.End ?? Start) - Start);
        var fadeOut = MathF.Max(_fadeOut, End - (after?.Start ?? End));
        Weight = MathF.Min(fadeIn <= 0 ? 1 : (time - Start) / fadeIn, fadeOut <= 0 ? 1 : (End - time) / fadeOut);
        Weight = Math.Clamp(Weight, 0, 1);
    }
}
