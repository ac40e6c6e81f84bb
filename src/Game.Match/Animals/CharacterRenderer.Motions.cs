using System.Numerics;
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <remarks>What the animal does in a match.</remarks>
public partial class CharacterRenderer
{
    private const float StunStrength = 0.1f;
    private const float EndlessStun = 60;

    /// <summary>Where in its clip a throw lets go.</summary>
    private const float WoundUp = 0.32f;

    private Tween _stunTween;

    /// <summary>Hidden from aiming to the shot, or to the end of aiming.</summary>
    protected bool IsAimingLocked { get; private set; }

    public virtual void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling) => IsAimingLocked = true;

    public virtual void HideAimAnim(SkillProfile? skillProfile) => IsAimingLocked = false;

    /// <summary>The player led his stick back to its middle.</summary>
    public virtual void CancelAimAnim(SkillProfile? skillProfile)
    {
    }

    public virtual void ShowShootAnim()
    {
        IsAimingLocked = false;
        if (!IsUsable)
            return;

        CharAnimator!.SetInteger(WeaponComplexityParam, 0);
        CharAnimator.SetFloat(WeaponMultiplierParam, 1);
        if (CurrentWeaponIndex == 0)
            return;

        // Who aimed has wound up already.
        PlayState(Shots[CurrentWeaponIndex - 1], ShootingLayerIndex, Throws ? WoundUp : 0);
        Recoil();
    }

    /// <summary>A special of the animal begins, or goes on to its next step.</summary>
    public virtual void ShowSpecialAnim(SpecialProperties properties) => PlayState(SpecialParam, SpecialLayerIndex);

    /// <summary>Shows one of the movements that simple specials are made of: 0 bites, 1 throws, 2 leaps.</summary>
    public void ShowSpecialStep(int movement)
    {
        SetInteger(SpecialComplexityParam, movement);
        PlayState(SpecialParam, SpecialLayerIndex);
    }

    public virtual void EndSpecialAnim(SpecialProperties properties)
    {
    }

    public virtual void ShowPassiveAnim(SpecialProperties properties) => PlayState(PassiveStartParam, PassiveLayerIndex);

    public virtual void EndPassiveAnim(SpecialProperties properties)
    {
    }

    /// <summary>Hears of a special that others see, also when the animal comes into sight or back to life during it.</summary>
    public virtual void UpdateSpecialProperties(SpecialProperties properties)
    {
    }

    public virtual void ShowDizzyAnim()
    {
        HideWeapons();
        PlayState(DeathParam, DeathLayerIndex);
    }

    public virtual void ShowReviveAnim()
    {
        ResetLayerAnimations();
        SetTrigger(EndDeathTrigger);
        ShowWeapons();
    }

    public virtual void OnStartMeleeAttack() => MeleeStartCallback?.Invoke();

    public virtual void OnFinishMeleeAttack() => MeleeEndCallback?.Invoke();

    public virtual void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        if (effect == EffectType.Stun)
        {
            _stunTween.Kill(complete: true);
            var seconds = durationInSeconds > 0 ? durationInSeconds : EndlessStun;
            _stunTween = CharacterModel.ShakePosition(new Vector3(StunStrength), seconds, vibrations: 100, fadeOut: false);
        }

        EffectCallback?.Invoke(effect);
    }

    public virtual void StopEffect(EffectType effect, params object[] objects)
    {
        if (effect == EffectType.Stun)
            _stunTween.Kill(complete: true);
    }

    public virtual void OnTakeDamage(int amount, ChangeHealthOrigin origin) => PlayState(HitParam, layer: -1);

    public virtual void SetPlayerColors(PlayerSide side)
    {
    }

    public void StartWalk(bool walkEffect)
    {
        IsMoving = true;
        if (walkEffect)
            StartWalkEffect();
    }

    public void StopWalk(bool walkEffect)
    {
        IsMoving = false;
        if (walkEffect)
            StopWalkEffect();
    }

    public virtual void SetIsOnWater(bool status)
    {
        if (IsUsable && status != IsOnWater)
            CharAnimator!.CrossFade(status ? SwimState : MoveState, 0.2f, layer: 0);

        IsOnWater = status;
        if (Particles.Exists())
        {
            Particles.SetWaterRipple(status);
            Particles.SetWaterTrail(status);
        }

        if (status)
            StopWalkEffect();
        else if (MovementAxis != Vector2.Zero)
            StartWalkEffect();
    }

    public void ForceStartWaterEffect(bool trailOnly)
    {
        if (Particles.Exists())
            Particles.ForceStartWaterEffects(trailOnly);
    }

    public void ForceStopWaterEffect(bool trailOnly)
    {
        if (Particles.Exists())
            Particles.ForceStopWaterEffects(trailOnly);
    }

    /// <summary>Leaves prints on the ground.</summary>
    public void ShowFootStep() => SwitchFootSteps(true);

    public void HideFootStep() => SwitchFootSteps(false);

    public void LockFootStepChanges() => SetFootStepLock(true);

    public void UnlockFootStepChanges() => SetFootStepLock(false);

    /// <summary>The animal is dead: nothing of it is seen, and nothing that it began goes on.</summary>
    public virtual void OnDeath()
    {
        IsDead = true;
        RemoveForceHideWeapon();
        StopAllRoutines();
        _look.HideBody();
        HideWeapons();
    }

    /// <summary>Makes the animal as it was at first.</summary>
    public virtual void ResetState()
    {
        IsDead = false;
        RemoveForceHideWeapon();
        ForceUpdateOpacity();
        StopWalkEffect();
        SetOpacity(1);
        DestroyWeapons();
        StopAllRoutines();
        Tween.Kill(Transform, complete: true);
        Tween.Kill(CharacterModel, complete: true);
    }

    /// <summary>Ends whatever the animal is doing.</summary>
    public virtual void ResetAnimation()
    {
        ResetParticles();
        Tween.Complete(this);
        ResetLayerAnimations();
        if (!CharAnimator.Exists())
            return;

        CharAnimator.Rebind();
        CharAnimator.Evaluate(0);
    }

    protected void ResetParticles()
    {
        foreach (var effect in _particlesToStopWhenStun)
        {
            if (effect.Exists())
                effect.Stop();
        }
    }

    protected void ResetLayerAnimations()
    {
        SetInteger(WeaponComplexityParam, 0);
        SetInteger(SpecialComplexityParam, 0);
    }

    protected void PlayPassiveEnd() => PlayState(PassiveEndParam, PassiveLayerIndex, time: null);

    protected void SetPassiveComplexityParam(int complexity) => SetInteger(PassiveComplexityParam, complexity);

    /// <summary>Plays a state from its beginning, unless told where or, with no time, not to disturb it.</summary>
    /// <param name="layer">-1 for the first layer that has the state.</param>
    protected void PlayState(AnimatorName state, int layer = -1, float? time = 0)
    {
        if (IsUsable)
            CharAnimator!.Play(state, layer, time);
    }

    protected void SetTrigger(AnimatorName trigger)
    {
        if (IsUsable)
            CharAnimator!.SetTrigger(trigger);
    }

    protected void ResetTrigger(AnimatorName trigger)
    {
        if (IsUsable)
            CharAnimator!.ResetTrigger(trigger);
    }

    protected void SetBool(AnimatorName parameter, bool value)
    {
        if (IsUsable)
            CharAnimator!.SetBool(parameter, value);
    }

    protected void SetInteger(AnimatorName parameter, int value)
    {
        if (IsUsable)
            CharAnimator!.SetInteger(parameter, value);
    }

    protected void SetFloat(AnimatorName parameter, float value)
    {
        if (IsUsable)
            CharAnimator!.SetFloat(parameter, value);
    }

    private void StartWalkEffect()
    {
        if (!IsOnWater && Particles.Exists())
            Particles.PlayWalk();
    }

    private void StopWalkEffect()
    {
        if (Particles.Exists())
            Particles.StopWalk();
    }

    private void SwitchFootSteps(bool shown)
    {
        if (Particles.Exists())
            Particles.ShowFootSteps(shown);
    }

    private void SetFootStepLock(bool isLocked)
    {
        if (Particles.Exists())
            Particles.AreFootStepsLocked = isLocked;
    }
}
