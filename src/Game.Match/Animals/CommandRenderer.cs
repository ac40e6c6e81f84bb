/*
 * Aiming sets an animator flag and empties the hands; ending the aim fires the cancel trigger.
 * Performing the special instead hides the weapon, plays the start state and has the weapon shown
 * again using a 0.8 second delay.
 */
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

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        IsAimingSpecial = false;
        WeaponObj.SetActive(false);
        PlayState(ActiveStart, SpecialLayerIndex);
        Weapons.ShowWeaponObjectAnimated(SecondsWithoutWeapons);
    }

    protected override void AimSpecial(bool isAiming)
    {
        SetBool(Aiming, isAiming);
        Weapons.EmptyHands(isAiming);
        // A cancel trigger left over from the previous aim could otherwise end the new one at
        // once.
        if (isAiming)
            ResetTrigger(CancelSpecial);
        else
            SetTrigger(CancelSpecial);
    }
}
