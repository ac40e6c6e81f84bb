/*
 * Turns match events such as aiming, shots, specials, hits, knock-downs and deaths into poses of
 * Character and effects of _effects. Character may be absent, so it is checked before use, yet
 * _specialProperties, IsOnWater and _lastHitDirection are stored regardless. Some calls feed later
 * ones: StartHitAnimation leaves the direction that PlayDeath uses, StartSpecialAnim the
 * properties that ShowReviveAnim applies again, and ShowAimAnim the flag that HideAimAnim and
 * CancelAimAnim test. UpdateLastHit has to run in each frame to let the direction expire, and
 * ResetActions clears the hit, aim and special state.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Players;

/// <remarks>What the player does and suffers, as others see it.</remarks>
public sealed partial class PlayerRenderer
{
    private const int TicksToEnableAim = 5;
    private const float SecondsOfLastHit = 0.5f;
    private const float DashSeconds = 0.25f;
    private const int MediumHit = 100;
    private const int HeavyHit = 200;

    private SpecialProperties _specialProperties;
    private PooledParticleSystem? _muzzle;
    /// <summary>
    /// Direction of the last hit that StartHitAnimation showed; null when there was none or it has
    /// expired. PlayDeath then takes Vector3.UnitZ.
    /// </summary>
    private Vector3? _lastHitDirection;
    private float _lastHitDirectionCounter;
    /// <summary>
    /// Counts calls of ShowAimAnim, not seconds, while the weapon is not yet raised.
    /// </summary>
    private int _aimingTicks;
    private bool _aimingEnabled;

    public bool IsOnWater { get; private set; }

    /// <summary>Begins to show a player as he is: in the middle of a special, perhaps.</summary>
    public void UpdateSpecialProperties(SpecialProperties properties)
    {
        _specialProperties = properties;
        if (Character.Exists())
            Character.UpdateSpecialProperties(properties);
    }

    public void SetIsOnWater(bool isOnWater)
    {
        IsOnWater = isOnWater;
        if (Character.Exists())
            Character.SetIsOnWater(isOnWater);
    }

    public void ChangeWeapon(InventorySlotType slotType, SceneObject? weapon, Texture? weaponTexture, bool forceCreate)
    {
        if (Character.Exists())
            Character.ChangeWeapon(slotType, weapon, weaponTexture, forceCreate);
    }

    /// <summary>Lifts the weapon, unless the player only taps.</summary>
    public void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        // The count rises only while a Character exists and the weapon is down. Calls 1 to 6
        // return; the seventh makes 7 <= 6 false and raises the weapon, and from then on
        // _aimingEnabled lets each call through.
        if (!Character.Exists() || (!_aimingEnabled && ++_aimingTicks <= TicksToEnableAim + 1))
            return;

        (_aimingTicks, _aimingEnabled) = (0, true);
        Character.ShowAimAnim(skillProfile, isCancelling);
    }

    public void HideAimAnim(SkillProfile? skillProfile)
    {
        if (!_aimingEnabled)
            return;

        (_aimingTicks, _aimingEnabled) = (0, false);
        if (Character.Exists())
            Character.HideAimAnim(skillProfile);
    }

    public void CancelAimAnim(SkillProfile? skillProfile)
    {
        // Acts only while ShowAimAnim has not raised the weapon; a raised one is ended by
        // HideAimAnim.
        if (!_aimingEnabled && Character.Exists())
            Character.CancelAimAnim(skillProfile);
    }

    /// <param name="muzzle">Flashes where the shot leaves the weapon; none for weapons without one.</param>
    public void ShowShootAnim(SceneObject? muzzle)
    {
        _aimingEnabled = false;
        if (!Character.Exists())
            return;

        if (muzzle.Exists())
            Flash(muzzle.GetComponent<ParticleSystem>());

        Character.ShowShootAnim();
    }

    public void StartSpecialAnim(SpecialProperties properties)
    {
        // Names are matched exactly. A special with another name gets no extra effect here, only
        // the animation below.
        switch (properties.Name)
        {
            case "MeleeAttack":
                ShowDash();
                break;
            case "Invisibility":
                // The dash shows when the invisibility runs out. EndSpecialAnim asks for it too,
                // and ShowDash ignores the second request while the first dash still plays.
                Tween.After(properties.Duration, ShowDash).For(this);
                break;
            case "FlyDive":
                _effects.Start(EffectType.FlyDiveCharging);
                if (Character.Exists())
                    Character.ForceStopWaterEffect(trailOnly: true);
                break;
        }

        _specialProperties = properties;
        if (Character.Exists())
            Character.ShowSpecialAnim(properties);
    }

    public void EndSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name == "Invisibility")
            ShowDash();

        if (!Character.Exists())
            return;

        if (properties.Name == "FlyDive")
        {
            if (IsOnWater)
                _effects.Start(EffectType.WaterSplash);

            Character.ForceStartWaterEffect(trailOnly: true);
        }

        Character.EndSpecialAnim(properties);
    }

    /// <summary>Shows how hard the player was hit, and from where.</summary>
    public void StartHitAnimation(HitData hit)
    {
        // These two kinds leave before the direction is stored, so they do not turn a later death
        // effect either.
        if (hit.SkillSubCategory is SkillSubCategory.ClawGrab or SkillSubCategory.LowFlight)
            return;

        _lastHitDirection = hit.Direction;
        // Both limits are exclusive: damage of 100 gives HitSmall, 101 and 200 give HitMedium, 201
        // gives HitBig.
        _effects.PlayTowards(hit.Damage > HeavyHit ? "HitBig" : hit.Damage > MediumHit ? "HitMedium" : "HitSmall", hit.Direction);
    }

    /// <summary>Shows a blow that others only hear of.</summary>
    public void OnReceiveHitClient(HitClientData hit)
    {
        if (hit is { SkillCategory: SkillCategory.Special, SKillSubCategory: SkillSubCategory.FlyDive })
            _effects.Start(EffectType.FlyDiveHit);
    }

    public void ShowGroundAnim()
    {
        // The reset comes first, so that it does not take back the dizzy pose begun below.
        ResetAnimation();
        if (!Character.Exists())
            return;

        Character.ShowDizzyAnim();
        _effects.StartAt(EffectType.Dizzy, Character.DizzyStarsPosition);
    }

    public void ShowReviveAnim()
    {
        _effects.Stop(EffectType.Dizzy);
        if (!Character.Exists())
            return;

        Character.ShowReviveAnim();
        Character.UpdateSpecialProperties(_specialProperties);
    }

    public void ShowDeathAnim()
    {
        SetPlayerUIVisible(false);
        // Comes before PlayDeath, so that the death effect is not among those stopped.
        _effects.StopAll();
        if (!Character.Exists())
            return;

        Character.OnDeath();
        // A player whose object is inactive still gets OnDeath, but no death effect.
        if (SceneObject.ActiveInHierarchy && Character.ShowDeathVfx)
            PlayDeath();
    }

    /// <summary>The player comes back from the dead.</summary>
    public void ShowRespawn()
    {
        HideKillInfo();
        ShowRenderer();
        if (Character.Exists())
            Character.ResetState();

        _effects.Play("Respawn");
    }

    public void StartWinAnimation()
    {
        if (Character.Exists())
            Character.SetupWinAnimation();
    }

    public void ResetAnimation()
    {
        if (Character.Exists())
            Character.ResetAnimation();
    }

    /// <summary>
    /// Needs an existing Character, which ShowDeathAnim checks beforehand.
    /// </summary>
    private void PlayDeath() =>
        _effects.PlayTowards(Character!.ReplaceDeathVfxWithSmall ? "DeathSmallEffect" : "DeathEffect", _lastHitDirection ?? Vector3.UnitZ);

    private void ShowDash()
    {
        if (_effects.IsPlaying(EffectType.Dash))
            return;

        _effects.Start(EffectType.Dash);
        Tween.After(DashSeconds, () => _effects.Stop(EffectType.Dash)).For(this);
    }

    private void Flash(ParticleSystem? effect)
    {
        if (!_muzzle.Exists())
            _muzzle = new SceneObject("Muzzle", SceneObject).AddComponent<PooledParticleSystem>();

        // The instance was made for the old template, so it has to go before another one is set.
        // Repeated shots with the same effect keep it.
        if (_muzzle.Template != effect)
        {
            _muzzle.DestroyInstance();
            _muzzle.Template = effect;
        }

        // The muzzle object hangs on the player's object, not on the weapon, so it is posed anew
        // for each shot.
        _muzzle.Transform.SetPose(Character!.FrontWeapon.Position, Character.Rotation);
        _muzzle.Play();
    }

    private void UpdateLastHit()
    {
        if (_lastHitDirection == null)
            return;

        _lastHitDirectionCounter += Runtime.Current.Time.Delta;
        if (_lastHitDirectionCounter < SecondsOfLastHit)
            return;

        (_lastHitDirection, _lastHitDirectionCounter) = (null, 0);
    }

    private void ResetActions()
    {
        (_lastHitDirection, _lastHitDirectionCounter) = (null, 0);
        (_aimingTicks, _aimingEnabled) = (0, false);
        // Otherwise the next user of this renderer would show the former special on revival.
        _specialProperties = default;
    }
}
