/*
 * Starts a sound on the item's object when collecting begins, and stops it by its stored id when
 * collecting ends or the component is destroyed.
 */
using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Match.Drops;

/// <summary>Plays a sound while the player picks an item up.</summary>
[Shows<DroppableController>]
public sealed partial class DroppableSoundController : Behaviour, IDroppableLoading
{
    private uint _soundId;
    private bool _isPlaying;

    public void OnCircleStartLoading()
    {
        _isPlaying = true;
        _soundId = SoundsManager.Play(SoundType.GameplayDropCollectStart, SceneObject);
    }

    public void OnCircleEndLoading()
    {
        // An end may come without a start, as from OnDestroy; the flag keeps an old id from being
        // stopped again.
        if (!_isPlaying)
            return;

        _isPlaying = false;
        SoundsManager.Stop(_soundId);
    }

    protected override void OnDestroy()
    {
        OnCircleEndLoading();
        base.OnDestroy();
    }
}
