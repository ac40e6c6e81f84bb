namespace Engine.Animation;

/// <summary>A stretch of a timeline's track. A director works with its own copy, so that it may keep state.</summary>
public abstract partial class TimelineClip
{
    [Field] public float Start { get; set; }
    [Field] public float Duration { get; set; } = 1;
    [Field] private float _fadeIn;
    [Field] private float _fadeOut;

    public float End => Start + Duration;

    /// <summary>Seconds since the clip's start.</summary>
    public float LocalTime { get; private set; }

    /// <summary>How much the clip counts now; 0 outside of its stretch.</summary>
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

    /// <summary>Makes the last moment count.</summary>
    internal void Hold() => Weight = 1;

    /// <summary>Finds the clip's part of a moment; where it overlaps its neighbours they fade into each other.</summary>
    internal void MoveTo(float time, bool isAtEnd, TimelineClip? before, TimelineClip? after)
    {
        // The last moment belongs to the clips that end there, also after rounding.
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
