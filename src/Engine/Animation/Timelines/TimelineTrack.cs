namespace Engine.Animation;

/// <summary>What happens to one object of the director's bindings. A director works with its own copy.</summary>
public abstract partial class TimelineTrack
{
    /// <summary>The name under which the director knows the object.</summary>
    [Field(Alias = "bind")] public string Binding { get; set; } = "";

    [Field] public List<TimelineClip> Clips { get; set; } = [];

    /// <summary>Whether a clip has its place on this track.</summary>
    public abstract bool Accepts(TimelineClip clip);

    /// <summary>After a clip its last moment goes on until the next one begins.</summary>
    protected internal virtual bool Holds => false;

    protected internal virtual void OnStart(TimelineDirector director, EngineObject? target)
    {
    }

    /// <summary>Runs after the clips of a frame, whose weights tell how much each of them counts.</summary>
    protected internal virtual void Mix(TimelineDirector director, EngineObject? target)
    {
    }

    protected internal virtual void OnStop(TimelineDirector director, EngineObject? target)
    {
    }
}
