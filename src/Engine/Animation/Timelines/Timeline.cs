namespace Engine.Animation;

/// <summary>A sequence that a director plays: tracks side by side, each with clips one after another.</summary>
public sealed partial class Timeline : DataAsset
{
    [Field] private float _duration;

    /// <summary>The frames per second in which the author gives times.</summary>
    [Field] public float FrameRate { get; private set; } = 60;

    /// <summary>Length in seconds; up to the end of the last clip unless set.</summary>
    public float Duration
    {
        get => _duration > 0 ? _duration : EndOfClips();
        set => _duration = value;
    }

    [Field] public List<TimelineTrack> Tracks { get; set; } = [];

    private float EndOfClips()
    {
        var end = 0f;
        foreach (var track in Tracks)
        {
            foreach (var clip in track.Clips)
                end = MathF.Max(end, clip.End);
        }

        return end;
    }
}
