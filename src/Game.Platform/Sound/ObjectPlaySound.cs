namespace Game.Platform.Sound;

/// <summary>Lets an object be heard as soon as it is there: a stream of lava, a rocket that bursts.</summary>
public sealed partial class ObjectPlaySound : Behaviour
{
    [Field] public SoundType SoundType { get; set; }

    protected override void Start() => SoundsManager.Play(SoundType, SceneObject);
}
