using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the octopus: its suckers smack at each step, it gargles while it aims, spits, and the ink splashes where it lands.</summary>
[Voice("octopus")]
public sealed class OctopusSoundController : CharacterSoundController, IHintWeapon
{
    private uint _aimSoundId;
    private bool _isAiming;

    public override void StartSpecial(SpecialProperties properties)
    {
        StopAiming();

        // Players who come when the cloud is there already do not hear the throw.
        if (properties.TravelTime <= 0)
            return;

        base.StartSpecial(properties);
        StartRoutine(Splash(properties));
    }

    public void ShowHint(SkillProfile profile, SkillHintProperties properties)
    {
        if (_isAiming || profile.SubCategory != SkillSubCategory.InkBlob)
            return;

        _isAiming = true;
        _aimSoundId = CharacterSoundEvent(SoundType.SkillAim).Play(SceneObject);
    }

    public void HideAllHints() => StopAiming();

    public override void HandleAnimationEvent(string animationEvent)
    {
        base.HandleAnimationEvent(animationEvent);
        if (IsMovementAnimation(animationEvent))
            PlayCharacterSound(SoundType.CharacterFootstepSpecial);
    }

    public override void OnDied()
    {
        StopAiming();
        base.OnDied();
    }

    private void StopAiming()
    {
        if (!_isAiming)
            return;

        _isAiming = false;
        SoundsManager.Stop(_aimSoundId);
        PlayCharacterSound(SoundType.SkillAimStop);
    }

    private IEnumerator<Wait> Splash(SpecialProperties ink)
    {
        yield return Wait.Seconds(ink.TravelTime);
        PlayCharacterSound(SoundType.CharacterHitActiveSkill);
        if (ink.IsPrimal)
            PlayCharacterSound(SoundType.CharacterHitPrimalSkill);
    }
}
