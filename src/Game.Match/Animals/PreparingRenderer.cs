using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Instincts;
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

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        IsAimingSpecial = false;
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
        if (IsAimingSpecial)
            Prepare();
        else
            TakeWeapon(SecondsToTakeWeapon);
    }

    public override void ResetState()
    {
        base.ResetState();
        _isInUse = false;
    }

    void IPrimalRenderer.EffectStarted() => _primal.Begin();

    void IPrimalRenderer.EffectEnd() => _primal.End();

    protected override void AimSpecial(bool isAiming)
    {
        if (_isInUse)
            return;

        if (isAiming)
            Prepare();
        else
            TakeWeapon(0);
    }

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
