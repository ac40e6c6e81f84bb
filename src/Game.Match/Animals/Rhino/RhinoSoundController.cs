/*
 * Listens to ChargedHornVisualAction from start to destruction and plays a sound on WallHit, which
 * also reports a charge whose time was over.
 */
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the rhino, with one for the end of its charge.</summary>
[Voice("rhino")]
public sealed class RhinoSoundController : CharacterSoundController
{
    /// <summary>
    /// Kept so that OnDestroy unsubscribes from the same controller to which StartCallback
    /// subscribed.
    /// </summary>
    private ChargedHornController? _horn;

    protected override void StartCallback()
    {
        base.StartCallback();
        _horn = GetComponent<ChargedHornController>();
        if (_horn.Exists())
            _horn.ChargedHornVisualAction += OnHorn;
    }

    protected override void OnDestroy()
    {
        if (_horn.Exists())
            _horn.ChargedHornVisualAction -= OnHorn;

        base.OnDestroy();
    }

    private void OnHorn(ChargedHornStates state)
    {
        if (state == ChargedHornStates.WallHit)
            PlayCharacterSound(SoundType.CharacterHitActiveSkill);
    }
}
