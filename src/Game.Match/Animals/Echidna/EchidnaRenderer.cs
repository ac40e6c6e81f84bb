using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>The echidna bristles while it takes aim, turns round to plant its quills, and puffs itself up when somebody touches it.</summary>
public sealed partial class EchidnaRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapon = 1.05f;

    /// <summary>Within that time a special begins, or it was refused.</summary>
    private const float SecondsToBegin = 0.4f;

    private static readonly AnimatorName ActiveAiming = "ActiveAiming";
    private static readonly AnimatorName ActiveCraft = "ActiveCraft";

    [Field] private PooledParticleSystem? _passive;

    private Tween _takesWeapon;
    private bool _isPlanting;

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

    public override void HideAimAnim(SkillProfile? skillProfile)
    {
        base.HideAimAnim(skillProfile);
        if (skillProfile is { SubCategory: SkillSubCategory.QuillTrap } && !_isPlanting)
            TakeWeapon(SecondsToBegin);
    }

    public override void CancelAimAnim(SkillProfile? skillProfile)
    {
        base.CancelAimAnim(skillProfile);
        if (!_isPlanting && !_takesWeapon.IsAlive)
            TakeWeapon(0);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        _isPlanting = true;
        _takesWeapon.Kill();
        WeaponObj.SetActive(false);
        ResetTrigger(EndSpecialTrigger);
        SetTrigger(ActiveCraft);
        base.ShowSpecialAnim(properties);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        _isPlanting = false;
        SetBool(ActiveAiming, false);
        ResetTrigger(ActiveCraft);
        SetTrigger(EndSpecialTrigger);
        TakeWeapon(SecondsToTakeWeapon);
    }

    public override void ShowPassiveAnim(SpecialProperties properties)
    {
        base.ShowPassiveAnim(properties);
        _passive.Begin();
    }

    public override void ResetState()
    {
        base.ResetState();
        _isPlanting = false;
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyLongReactionDelay);

    private void TakeWeapon(float seconds)
    {
        _takesWeapon.Kill();
        _takesWeapon = Tween.After(seconds, () =>
        {
            SetBool(ActiveAiming, false);
            WeaponObj.SetActive(true);
        }).For(Transform);
    }
}
