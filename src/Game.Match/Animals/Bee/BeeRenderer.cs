using Engine.Animation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>The bee carries the honeycomb to where it aims, and slams it down there.</summary>
public sealed partial class BeeRenderer : CharacterRenderer
{
    private const float SecondsWithoutWeapons = 0.7f;

    private static readonly AnimatorName ActiveAiming = "ActiveAiming";
    private static readonly AnimatorName ActiveStart = "ActiveStart";

    /// <summary>In its arms while it aims.</summary>
    [Field] private SceneObject? _comb;

    private bool _isCarrying;

    public override void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        base.ShowAimAnim(skillProfile, isCancelling);
        if (skillProfile is { Category: SkillCategory.Special })
            Carry(!isCancelling);
    }

    public override void CancelAimAnim(SkillProfile? skillProfile)
    {
        base.CancelAimAnim(skillProfile);
        Carry(false);
    }

    public override void HideAimAnim(SkillProfile? skillProfile)
    {
        base.HideAimAnim(skillProfile);
        Carry(false);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        Carry(false);
        WeaponObj.SetActive(false);
        PlayState(ActiveStart, SpecialLayerIndex);
        Weapons.ShowWeaponObjectAnimated(SecondsWithoutWeapons);
    }

    public override void ResetState()
    {
        base.ResetState();
        _isCarrying = false;
        Show(false);
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        Show(false);
    }

    private void Carry(bool isCarrying)
    {
        if (_isCarrying == isCarrying)
            return;

        _isCarrying = isCarrying;
        SetBool(ActiveAiming, isCarrying);
        Show(isCarrying);
        WeaponObj.SetActive(!isCarrying);
    }

    private void Show(bool isCarrying)
    {
        if (_comb.Exists())
            _comb.SetActive(isCarrying);
    }
}
