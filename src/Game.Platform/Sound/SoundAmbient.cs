namespace Game.Platform.Sound;

/// <summary>Plays one sound for as long as its object lives.</summary>
public sealed partial class SoundAmbient : Behaviour
{
    [Field] private SoundEvent _event;

    private uint _soundId;

    protected override void Start() => _soundId = _event.Play(SceneObject);

    protected override void OnDestroy() => SoundEvent.Stop(_soundId);
}
