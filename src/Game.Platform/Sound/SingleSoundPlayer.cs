namespace Game.Platform.Sound;

/// <summary>Plays one sound when an animation or a button asks for it.</summary>
public sealed partial class SingleSoundPlayer : Component
{
    [Field] private SoundType _soundToPlay;

    private uint _soundId;

    [Handler]
    public void PlaySound() => _soundId = SoundsManager.Play(_soundToPlay, SceneObject);

    protected override void OnDisable() => SoundsManager.Stop(_soundId);
}
