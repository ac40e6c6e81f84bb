using Engine.Animation;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows an animal that commands smaller ones: it looks for a place while aiming, and then points there.</summary>
public abstract partial class CommandRenderer : CharacterMinionRenderer
{
    private const float SecondsWithoutWeapons = 0.8f;

    private static readonly AnimatorName Aiming = "Aiming";
    private static readonly AnimatorName CancelSpecial = "CancelSpecial";
    private static readonly AnimatorName ActiveStart = "ActiveStart";

    private bool _isAiming;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        AimSpecial(false);
        WeaponObj.SetActive(false);
        PlayState(ActiveStart, SpecialLayerIndex);
        Weapons.ShowWeaponObjectAnimated(SecondsWithoutWeapons);
    }

    public override void ResetState()
    {
        base.ResetState();
        _isAiming = false;
        WeaponObj.SetActive(true);
    }

    protected override void AimSpecial(bool isAiming)
    {
        if (_isAiming == isAiming)
            return;

        _isAiming = isAiming;
        SetBool(Aiming, isAiming);
        WeaponObj.SetActive(!isAiming);
        if (isAiming)
            ResetTrigger(CancelSpecial);
        else
            SetTrigger(CancelSpecial);
    }
}
