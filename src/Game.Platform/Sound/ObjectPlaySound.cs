namespace Game.Platform.Sound;

/// <summary>Plays a sound when its object appears, such as a stream of lava or a bursting rocket.</summary>
public sealed partial class ObjectPlaySound : Behaviour
{
    [Field] public SoundType SoundType { get; set; }

    protected override void Start() => SoundsManager.Play(SoundType, SceneObject);
}
