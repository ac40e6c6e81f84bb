using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>The echidna bristles while it takes aim, turns round to plant its quills, and puffs itself up when somebody touches it.</summary>
public sealed partial class EchidnaRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapon = 1.05f;

    private static readonly AnimatorName ActiveAiming = "ActiveAiming";
    private static readonly AnimatorName ActiveCraft = "ActiveCraft";

    [Field] private PooledParticleSystem? _passive;

    private Tween _takesWeapon;

    public override void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        base.ShowAimAnim(skillProfile, isCancelling);
        if (skillProfile is not { SubCategory: SkillSubCategory.QuillTrap })
            return;

        if (isCancelling)
        {
            CancelAimAnim(skillProfile);
            return;
        }

        _takesWeapon.Kill();
        SetBool(ActiveAiming, true);
        WeaponObj.SetActive(false);
    }

    public override void CancelAimAnim(SkillProfile? skillProfile)
    {
        base.CancelAimAnim(skillProfile);
        SetBool(ActiveAiming, false);
        if (!_takesWeapon.IsAlive)
            WeaponObj.SetActive(true);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        _takesWeapon.Kill();
        WeaponObj.SetActive(false);
        ResetTrigger(EndSpecialTrigger);
        SetTrigger(ActiveCraft);
        base.ShowSpecialAnim(properties);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        SetBool(ActiveAiming, false);
        ResetTrigger(ActiveCraft);
        SetTrigger(EndSpecialTrigger);
        _takesWeapon.Kill();
        _takesWeapon = Tween.After(SecondsToTakeWeapon, () => WeaponObj.SetActive(true)).For(Transform);
    }

    public override void ShowPassiveAnim(SpecialProperties properties)
    {
        base.ShowPassiveAnim(properties);
        _passive.Begin();
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyLongReactionDelay);
}
