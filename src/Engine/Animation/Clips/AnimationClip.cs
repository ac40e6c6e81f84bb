namespace Engine.Animation;

/// <summary>The pose of every bone and blend shape of a clip, frame by frame.</summary>
public sealed record ClipTracks(BoneTrack[] Bones, ShapeTrack[] Shapes);

/// <summary>An animation clip: how bones and blend shapes move over time, and the events that it calls on the way.</summary>
[Presentation]
public sealed partial class AnimationClip(Lazy<ClipTracks> tracks) : DataAsset
{
    private Lazy<ClipTracks> _tracks = tracks;

    public AnimationClip() : this(new Lazy<ClipTracks>(new ClipTracks([], [])))
    {
    }

    /// <summary>Seconds from start to end.</summary>
    public float Length { get; set; } = 1;

    /// <summary>Whether the clip repeats; otherwise it holds its last pose.</summary>
    public bool Loops { get; set; }

    public BoneTrack[] Bones
    {
        get => _tracks.Value.Bones;
        set => _tracks = new Lazy<ClipTracks>(_tracks.Value with { Bones = value });
    }

    public ShapeTrack[] Shapes
    {
        get => _tracks.Value.Shapes;
        set => _tracks = new Lazy<ClipTracks>(_tracks.Value with { Shapes = value });
    }

    /// <summary>The clip's events, in the order of their times.</summary>
    public ClipEvent[] Events { get; set; } = [];

    /// <summary>The place in the clip, from 0 to 1, that belongs to a normalised time.</summary>
    public float Wrap(double time) => (float)(Loops ? time - Math.Floor(time) : Math.Clamp(time, 0, 1));

    /// <summary>True when playback from one normalised time to another, forwards or backwards, crosses a moment of the clip.</summary>
    internal bool Passes(float moment, double from, double to) => Loops
        ? Math.Floor(from - moment) != Math.Floor(to - moment)
        : from < moment != to < moment;

    protected internal override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        var other = (AnimationClip)source;
        (Length, Loops, _tracks, Events) = (other.Length, other.Loops, other._tracks, other.Events);
    }

    /// <summary>Finds the frame before a wrapped time, and the weight of the next frame (0 to 1).</summary>
    internal static int FrameAt(float wrapped, int frames, out float share)
    {
        var place = wrapped * (frames - 1);
        var frame = Math.Clamp((int)place, 0, Math.Max(frames - 2, 0));
        share = Math.Clamp(place - frame, 0, 1);
        return frame;
    }
}
