using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Instincts;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows an animal that puts its weapon away while it aims its special, and takes it again after the special.</summary>
public abstract partial class PreparingRenderer : CharacterRenderer, IPrimalRenderer
{
    [Field] private PooledParticleSystem? _primal;

    private Tween _takesWeapon;
    private bool _isInUse;

    /// <summary>Animator parameter that is true while the animal aims.</summary>
    protected abstract AnimatorName Preparing { get; }

    /// <summary>Seconds from the end of the special until the animal holds its weapon again.</summary>
    protected abstract float SecondsToTakeWeapon { get; }

    public override void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        base.ShowAimAnim(skillProfile, isCancelling);
        if (skillProfile is not { Category: SkillCategory.Special } || _isInUse)
            return;

        if (isCancelling)
            TakeWeapon(0);
        else
            Prepare();
    }

    public override void HideAimAnim(SkillProfile? skillProfile)
    {
        base.HideAimAnim(skillProfile);
        if (skillProfile is { Category: SkillCategory.Special } && !_isInUse)
            TakeWeapon(0);
    }

    public override void CancelAimAnim(SkillProfile? skillProfile)
    {
        base.CancelAimAnim(skillProfile);
        if (!_isInUse && !_takesWeapon.IsAlive)
            TakeWeapon(0);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        _isInUse = true;
        Prepare();
        ResetTrigger(EndSpecialTrigger);
        base.ShowSpecialAnim(properties);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        _isInUse = false;
        SetBool(Preparing, false);
        SetTrigger(EndSpecialTrigger);
        TakeWeapon(SecondsToTakeWeapon);
    }

    public override void ResetState()
    {
        base.ResetState();
        _isInUse = false;
    }

    void IPrimalRenderer.EffectStarted() => _primal.Begin();

    void IPrimalRenderer.EffectEnd() => _primal.End();

    private void Prepare()
    {
        _takesWeapon.Kill();
        SetBool(Preparing, true);
        WeaponObj.SetActive(false);
    }

    private void TakeWeapon(float seconds)
    {
        _takesWeapon.Kill();
        _takesWeapon = Tween.After(seconds, () =>
        {
            SetBool(Preparing, false);
            WeaponObj.SetActive(true);
        }).For(Transform);
    }
}
