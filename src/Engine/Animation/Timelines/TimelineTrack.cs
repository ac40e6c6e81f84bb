namespace Engine.Animation;

/// <summary>A track of a timeline: it changes one object that the director binds. Each director works with its own copy.</summary>
public abstract partial class TimelineTrack
{
    /// <summary>The name by which the director finds the object.</summary>
    [Field(Alias = "bind")] public string Binding { get; set; } = "";

    [Field] public List<TimelineClip> Clips { get; set; } = [];

    /// <summary>Whether a kind of clip can be on this track.</summary>
    public abstract bool Accepts(TimelineClip clip);

    /// <summary>Whether the last moment of a clip stays until the next clip begins.</summary>
    protected internal virtual bool Holds => false;

    protected internal virtual void OnStart(TimelineDirector director, EngineObject? target)
    {
    }

    /// <summary>Runs after all clips of a frame and combines them by their weights.</summary>
    protected internal virtual void Mix(TimelineDirector director, EngineObject? target)
    {
    }

    protected internal virtual void OnStop(TimelineDirector director, EngineObject? target)
    {
    }
}
