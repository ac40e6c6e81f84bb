/*
 * Turns the panther's special, aim and invisibility callbacks into character sounds. The aim
 * callbacks share one flag: the first UpdateAimRotation of an aim sets it and plays the sound,
 * later ones return early, and the stop callbacks clear it for the next aim. The start of the
 * special and the change of invisibility keep no state and play their sounds at once.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Instincts;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the panther: one while it aims, one for the leap and one when it becomes invisible.</summary>
[Voice("panther")]
public sealed partial class PantherSoundController : CharacterSoundController, IAimWeapon, IInvisibilityState
{
    [Dependency] private static partial GameCore Core { get; }

    private bool _isAiming;

    public override void StartSpecial(SpecialProperties properties)
    {
        // A special with another name gets no sound here, not even that of the base class.
        if (properties.Name != HideAndPounceController.Special)
            return;

        if (GetComponent<PrimalInstinct>() is { IsEnabled: true })
        {
            PlayCharacterSound(SoundType.CharacterPrimalSkill1);
            PlayCharacterSound(SoundType.CharacterVOSpecial);
        }
        else
            base.StartSpecial(properties);
    }

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling)
    {
        if (_isAiming || skillProfile.SubCategory != SkillSubCategory.HideAndPounce)
            return;

        _isAiming = true;
        PlayCharacterSound(SoundType.SkillAim);
    }

    public void StopAimRotation() => _isAiming = false;

    public void StopAimRotationImmediately() => _isAiming = false;

    public void DraggedAimToCenter(SkillProfile skillProfile) => _isAiming = false;

    public void HideDynamicAim(SkillProfile skillProfile)
    {
        // The flag is set only by a HideAndPounce aim, so hiding the aim of another skill must not
        // clear it, or the sound would start again in mid-aim.
        if (skillProfile.SubCategory == SkillSubCategory.HideAndPounce)
            _isAiming = false;
    }

    public void OnChangeInvisibilityState(InvisibilityState oldState, InvisibilityState newState)
    {
        if (newState != InvisibilityState.InvisibleFromActiveSkill)
            return;

        PlayCharacterSound(SoundType.CharacterStartPassiveSkill);
        // In water this sound is added to the one above and does not replace it.
        if (Core.BiomeManager.GetBiome(Transform.Position).Type.IsWater())
            PlayCharacterSound(SoundType.CharacterActiveSkill1);
    }
}
