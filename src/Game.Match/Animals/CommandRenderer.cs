using Engine.Animation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows an animal that orders smaller ones about: it looks out for a place, and then points there.</summary>
public abstract partial class CommandRenderer : CharacterMinionRenderer
{
    private const float SecondsWithoutWeapons = 0.8f;

    private static readonly AnimatorName Aiming = "Aiming";
    private static readonly AnimatorName CancelSpecial = "CancelSpecial";
    private static readonly AnimatorName ActiveStart = "ActiveStart";

    private bool _isLooking;

    public override void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        base.ShowAimAnim(skillProfile, isCancelling);
        if (skillProfile is { Category: SkillCategory.Special })
            LookFor(!isCancelling);
    }

    public override void CancelAimAnim(SkillProfile? skillProfile)
    {
        base.CancelAimAnim(skillProfile);
        LookFor(false);
    }

    public override void HideAimAnim(SkillProfile? skillProfile)
    {
        base.HideAimAnim(skillProfile);
        LookFor(false);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        LookFor(false);
        WeaponObj.SetActive(false);
        PlayState(ActiveStart, SpecialLayerIndex);
        Weapons.ShowWeaponObjectAnimated(SecondsWithoutWeapons);
    }

    public override void ResetState()
    {
        base.ResetState();
        _isLooking = false;
        WeaponObj.SetActive(true);
    }

    private void LookFor(bool isLooking)
    {
        if (_isLooking == isLooking)
            return;

        _isLooking = isLooking;
        SetBool(Aiming, isLooking);
        WeaponObj.SetActive(!isLooking);
        if (isLooking)
            ResetTrigger(CancelSpecial);
        else
            SetTrigger(CancelSpecial);
    }
}
