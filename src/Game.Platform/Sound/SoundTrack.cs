using Engine.Animation;

namespace Game.Platform.Sound;

/// <summary>The sounds of a timeline. They play on the bound object, or else on that of the director.</summary>
public sealed partial class SoundTrack : TimelineTrack
{
    public override bool Accepts(TimelineClip clip) => clip is SoundClip;

    protected override void OnStart(TimelineDirector director, EngineObject? target)
    {
        foreach (var clip in Clips.OfType<SoundClip>())
            clip.On = target as SceneObject;
    }
}

/// <summary>A sound that starts with its clip, and ends with it at the latest. Silent if the player has switched off sounds.</summary>
public sealed partial class SoundClip : TimelineClip
{
    private uint _playing;

    [Field] public SoundType Sound { get; set; }

    /// <summary>The object that plays the sound; none for the director's own object.</summary>
    internal SceneObject? On { get; set; }

    protected override void OnStart(TimelineDirector director) => _playing = SoundsManager.Play(Sound, On.Exists() ? On : director.SceneObject);

    protected override void OnStop(TimelineDirector director) => SoundsManager.Stop(_playing);
}
