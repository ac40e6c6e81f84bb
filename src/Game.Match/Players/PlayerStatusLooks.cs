/*
 * Turns events on a player into visible effects: it chooses template, place, scale and duration,
 * and hands them to PlayerEffects. StartEffect and StopEffect are the general pair; they switch on
 * the type and then pass the call on to the character. The other methods serve single events, such
 * as heals, strikes or fire protection. The character can be missing, and StartEffect then does
 * nothing. Some state outlives a call: the blindness object, the scale tween, the count of fire
 * protections and the time of the last heal.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Status;

namespace Game.Match.Players;

/// <summary>Shows statuses, items and skills on a player. The name of an effect type is that of its template.</summary>
public sealed partial class PlayerStatusLooks
{
    [Dependency] private partial AssetDatabase Assets { get; }

    private const float StrikeShakeSeconds = 0.3f;
    private const float StrikeShakeStrength = 0.3f;

    /// <summary>The radii in world units for which these effects were drawn. Other sizes are scaled from them.</summary>
    private const float CoatRadius = 8;
    private const float KnockbackRadius = 2.1f;
    private const float TrailRadius = 2;
    private const float UniqueTrailRadius = 4.4f;

    /// <summary>
    /// Time in which the body grows for InflatableMuscles. InflatableMusclesInitialize passes 0
    /// instead and sets the size at once.
    /// </summary>
    private const float MuscleSeconds = 0.15f;
    private const float SecondsBetweenHeals = 0.4f;

    /// <summary>Height in world units of the sign above something that a metal detector digs out.</summary>
    private const float FindHeight = 1.2f;

    /// <summary>Seconds for which steps on water stay visible.</summary>
    private const float WaterStepSeconds = 3;

    private static readonly EffectType[] RocketSpeeds = [EffectType.TurboRocketSpeed1, EffectType.TurboRocketSpeed2, EffectType.TurboRocketSpeed3];

    /// <summary>
    /// The order matters: OnStackChanged takes the entry at the number of stacks minus one.
    /// </summary>
    private static readonly string[] SnowballSpeeds = ["SnowballSpeedSmall", "SnowballSpeedMedium", "SnowballSpeedMax"];

    private static readonly int BlindnessRadius = ShaderProperty.ToId("_Radius");

    private readonly PlayerRenderer _player;
    private readonly PlayerEffects _effects;
    /// <summary>
    /// Created at the first positive radius, then switched on and off rather than created again.
    /// </summary>
    private SceneObject? _blindness;
    private Tween _muscles;
    /// <summary>
    /// Counts the protections against fire that are active now, not sources of damage. It must not
    /// fall below 0, or the next EnableFireRetardant would not see a 0 and would start no effect.
    /// </summary>
    private int _fireDamageSources;
    /// <summary>
    /// Negative infinity lets the first heal pass the time check, even at time 0.
    /// </summary>
    private double _lastHeal = double.NegativeInfinity;

    internal PlayerStatusLooks(PlayerRenderer player, PlayerEffects effects) => (_player, _effects) = (player, effects);

    private CharacterRenderer? Character => _player.Character;

    /// <param name="objects">Further values that depend on the type, such as a scale, or a position with a rotation.</param>
    public void StartEffect(EffectType type, float durationInSeconds, params object[] objects)
    {
        // A type that the character avoids is dropped entirely, so the character's own StartEffect
        // does not run for it either.
        if (!Character.Exists() || Character.AvoidPlayerEffect.Contains(type))
            return;

        // The order of the cases matters. The first one catches types that are already playing, so
        // a repeated call does not start them again. A later case for the same type, as for
        // ElectricGauntlets, is reached only while it is not playing.
        switch (type)
        {
            case EffectType.PheromoneActivation or EffectType.DamageUp or EffectType.DefenseDown or EffectType.Highlight or EffectType.Blind
                or EffectType.Weak or EffectType.LuckyStatus or EffectType.ElectricGauntlets or EffectType.ElectricGauntletsDamage or EffectType.InstantKill
                or EffectType.Rage or EffectType.VampireTeeth
                when _effects.IsPlaying(type):
                break;
            // A radius of 12 gives a scale of 12 / 8 = 1.5. The pattern needs a boxed float; with
            // an int or no value the type goes to the default case and starts unscaled.
            case EffectType.DoctorsCoat or EffectType.DoctorsCoatEnemy when objects is [float radius, ..]:
                _effects.StartScaled(type, radius / CoatRadius, durationInSeconds);
                break;
            // The reach is used as the scale itself, without a division by a drawn radius.
            case EffectType.ElectricGauntlets when objects is [float reach, bool isFriend, ..]:
                _effects.StartScaled(type, reach, durationInSeconds, isFriend);
                break;
            case EffectType.ClownNose or EffectType.GuardBadge or EffectType.PheromoneActivation when objects is [float scale, ..]:
                _effects.StartScaled(type, scale, durationInSeconds);
                break;
            case EffectType.BlinkIn or EffectType.BlinkOut when objects is [Vector3 place, Quaternion rotation, ..]:
                _effects.StartThere(type, place, rotation);
                break;
            // A passed value of 4.2 means a radius of 4.2 and gives a scale of 4.2 / 2.1 = 2.
            case EffectType.SpecialKnockback:
                // The effect stays where it began. For this type, the duration carries the radius.
                _effects.StartThere(type, _player.Transform.Position, Quaternion.Identity, durationInSeconds / KnockbackRadius);
                break;
            case EffectType.MetalDetectorDirt when objects is [Vector3 find, ..]:
                // The sign would betray somebody who hides near it.
                if (_player.Opacity > 0)
                    _effects.StartThere(type, find + Vector3.UnitY * FindHeight, Quaternion.Identity);

                break;
            case EffectType.WakeUpCoffee or EffectType.VampireTeeth or EffectType.ToolsKit:
                _effects.StartAt(type, Character.StickerUITransform.LocalPosition, durationInSeconds);
                break;
            case EffectType.PoisonHands:
                _effects.StartOn(type, Character.RightHand);
                break;
            // For both muscle types, the duration carries the size of the body: 1.5 means one and
            // a half times the normal scale, not seconds.
            case EffectType.InflatableMuscles:
                _effects.Start(type);
                Inflate(durationInSeconds, MuscleSeconds);
                break;
            case EffectType.InflatableMusclesInitialize:
                Inflate(durationInSeconds, seconds: 0);
                break;
            case EffectType.Stun or EffectType.BuffaloThrust when durationInSeconds > 0:
                // These effects loop. Without a duration they would never end, as no message tells when a hit has worn off.
                var blow = _effects.Start(type, durationInSeconds);
                if (blow.Exists())
                    blow.DestroyInstance(durationInSeconds);

                break;
            case EffectType.Dash:
                _player.ShowDash();
                break;
            case EffectType.SelfDefibrillatorDeath:
                _player.PlayDeath();
                _effects.Start(type);
                _player.ShowGroundAnim();
                break;
            case EffectType.SelfDefibrillatorRevive:
                _effects.StartOnSurface(type, durationInSeconds);
                _effects.StartOnSurface(EffectType.Defibrillator);
                break;
            case EffectType.Defibrillator:
                _effects.StartOnSurface(type, durationInSeconds);
                break;
            // The three speeds exclude each other, so the old one is cleared before the new one
            // starts. The sparks play at each change.
            case EffectType.TurboRocketSpeed1 or EffectType.TurboRocketSpeed2 or EffectType.TurboRocketSpeed3:
                StopRocketSpeeds();
                _effects.Play("TurboRocketSparks");
                _effects.StartOn(type, Character.CharacterModel);
                break;
            // The stop has to come first; after the start it would hit the new cloud too.
            case EffectType.StinkyCloud:
                _effects.Stop(type);
                _effects.Start(type, durationInSeconds);
                break;
            // Also takes the types above whose condition failed, such as BlinkIn without a place
            // and a rotation.
            default:
                _effects.Start(type, durationInSeconds);
                break;
        }

        // Runs after every case, even the one that skips a playing effect. The character gets the
        // raw duration, so for types that carry a size or radius in it, it must read it the same
        // way.
        Character.StartEffect(type, durationInSeconds, objects);
    }

    /// <summary>
    /// Unlike StartEffect, this checks neither for a character nor for avoided types, so effects
    /// also end on a player whose character is gone.
    /// </summary>
    public void StopEffect(EffectType type, params object[] objects)
    {
        switch (type)
        {
            case EffectType.WalkOnWater:
                _effects.Stop(type, StopBehavior.StopEmitting, WaterStepSeconds);
                break;
            // The star marks the end of the ready state, so it plays on the stop and not on the
            // start.
            case EffectType.SharpScytheReady:
                _effects.Play("SharpScytheStar");
                _effects.Stop(type);
                break;
            case EffectType.Frozen:
                // Checked before the stop, which would end the effect. Without the check, ice
                // would shatter on a player who was not shown frozen.
                if (_effects.IsPlaying(type))
                    _effects.Play("IceShards");

                _effects.Stop(type, StopBehavior.StopEmittingAndClear);
                break;
            case EffectType.Stun or EffectType.PheromoneTarget:
                // The last stars or hearts would stay for another second around a player who can act again.
                _effects.Stop(type, StopBehavior.StopEmittingAndClear);
                break;
            // Any of the three types ends all of them, so the caller need not know which speed is
            // shown.
            case EffectType.TurboRocketSpeed1 or EffectType.TurboRocketSpeed2 or EffectType.TurboRocketSpeed3:
                StopRocketSpeeds();
                break;
            default:
                _effects.Stop(type);
                break;
        }

        if (Character.Exists())
            Character.StopEffect(type, objects);
    }

    /// <summary>Shows the snow of snowball hits, which slow a player down step by step.</summary>
    public void OnStackChanged(StackType stackType, int stacks)
    {
        // Clears all three looks, then plays the one for the count: 2 stacks play the entry at
        // index 1, SnowballSpeedMedium. With 0 stacks, or more than 3, none plays. The label is
        // told about stacks of all types.
        if (stackType == StackType.Snowball)
        {
            foreach (var speed in SnowballSpeeds)
                _effects.Stop(speed);

            if (stacks > 0 && stacks <= SnowballSpeeds.Length)
                _effects.Play(SnowballSpeeds[stacks - 1]);
        }

        _player.Label.OnStackChanged(stackType, stacks);
    }

    /// <summary>Limits the player's sight to a radius in world units; 0 removes the limit.</summary>
    public void ShowBlindness(float radius)
    {
        // A radius of 0 before any blindness creates nothing, and the method ends at the next
        // check.
        if (radius > 0 && !_blindness.Exists())
            _blindness = Assets.Load<SceneObject>("BlindnessVfx")!.Instantiate(_player.SceneObject);

        if (!_blindness.Exists())
            return;

        // The comparison with 0 binds first, so this asks whether the active state differs from
        // the wanted one.
        if (_blindness.ActiveSelf != radius > 0)
            _blindness.SetActive(radius > 0);
        // Set on each positive call, so the radius can change while the limit is already shown.
        if (radius > 0)
            _blindness.GetComponent<MeshRenderer>()!.Material!.SetFloat(BlindnessRadius, radius);
    }

    public void StartFireEffect() => _effects.Start(EffectType.Flames);

    public void StopFireEffect() => _effects.Stop(EffectType.Flames);

    /// <summary>Shows that the player is immune to fire. Calls are counted, as several sources can protect a player.</summary>
    public void EnableFireRetardant(float seconds)
    {
        // Compares the count before it is raised, so only the first source starts the effect, and
        // the seconds of further ones are ignored. After two calls here and one to
        // DisableFireRetardant, the count is 1 and the effect goes on.
        if (_fireDamageSources++ == 0)
            _effects.Start(EffectType.FireRepellent, seconds);
    }

    public void DisableFireRetardant()
    {
        // A surplus call leaves the count at 0 instead of -1.
        _fireDamageSources = Math.Max(_fireDamageSources - 1, 0);
        if (_fireDamageSources == 0)
            _effects.Stop(EffectType.FireRepellent);
    }

    public void PlaySnorkelParticle(float seconds)
    {
        _effects.Start(EffectType.Snorkel, seconds);
        _effects.Start(EffectType.SnorkelFeedback, seconds);
    }

    public void StopSnorkelParticle()
    {
        _effects.Stop(EffectType.Snorkel);
        _effects.Stop(EffectType.SnorkelFeedback);
    }

    public void SplashWater() => _effects.Start(EffectType.WaterSplash);

    public void ShowMeleeDashEffect(bool hasNitro)
    {
        if (!Character.Exists())
            return;

        if (hasNitro)
            _effects.Start(EffectType.NitroMeleeProjectile);

        // Turns the forward axis, +Z, by the character's rotation, so the dash points where the
        // animal faces.
        _effects.PlayTowards(EffectType.MeleeDash.GetTemplateName(), Vector3.Transform(Vector3.UnitZ, Character.Rotation));
        Character.OnStartMeleeAttack();
    }

    public void HideMeleeDashEffect()
    {
        // Stopped whether or not the dash had nitro, as this method is not told.
        _effects.Stop(EffectType.NitroMeleeProjectile);
        _effects.Stop(EffectType.MeleeDash);
        if (Character.Exists())
            Character.OnFinishMeleeAttack();
    }

    /// <summary>Shows the trail of a melee attack all around the player.</summary>
    public void RoundMeleeTrail(bool isUnique, bool hasKnockback, float radius)
    {
        // The knockback is added to the trail and does not replace it. With a radius of 4.2, it is
        // scaled by 2 and the plain trail by 2.1.
        if (hasKnockback)
            _effects.StartScaled(EffectType.AirKnockback, radius / KnockbackRadius);

        _effects.StartScaled(isUnique ? EffectType.UniqueSpearTrail : EffectType.SpearTrail, radius / (isUnique ? UniqueTrailRadius : TrailRadius));
    }

    public void ShowCriticalHit() => ShowStrike("CriticalHit");

    /// <summary>Marks a victim of the viewer's special.</summary>
    public void ShowSpecialHit() => ShowStrike("SpecialHit");

    /// <summary>Shows a heal. Those by the hits of a burst share their hearts.</summary>
    public void ShowHealEffect()
    {
        var now = Runtime.Current.Time.Now;
        // A skipped heal does not move the time forward. Of heals at 0, 0.3 and 0.5 seconds, the
        // second is skipped and the third is shown, so steady healing stays visible.
        if (now - _lastHeal < SecondsBetweenHeals)
            return;

        _lastHeal = now;
        _effects.Start(EffectType.HealingPlusSign);
        _effects.Start(EffectType.HealingBond);
    }

    public void ShowHealGummyVitamins() => _effects.Play("HealGummyVitamins");

    public void ShowHappyTreats()
    {
        if (Character.Exists())
            _effects.PlayAt("HappyTreatsEffect", Character.StickerUITransform.LocalPosition);
    }

    public void ShowShield() => _effects.Play("ShieldUp");

    public void ShowShieldBreak() => _effects.Play("ShieldBreak");

    public void ShowAutoHealEffect() => _effects.Start(EffectType.AutoHeal, seconds: 1);

    public void PlayThrustScorchEffect() => _effects.Start(EffectType.ThrustScorch);

    /// <summary>
    /// The count has to return to 0 together with the effects; otherwise the next protection would
    /// raise an old count and show nothing. The blindness object is hidden and kept for later use.
    /// </summary>
    internal void Reset()
    {
        _fireDamageSources = 0;
        ShowBlindness(radius: 0);
        _effects.StopAll();
    }

    /// <summary>
    /// The effect plays even without a character; only the shake needs one.
    /// </summary>
    private void ShowStrike(string effect)
    {
        _effects.Play(effect);

        // Only to the sides, as the animal may still come down from a leap.
        if (Character.Exists())
            Character.CharacterModel.ShakePosition(new Vector3(StrikeShakeStrength, 0, StrikeShakeStrength), StrikeShakeSeconds, vibrations: 50).Additive();
    }

    /// <summary>Scales the animal over some seconds.</summary>
    private void Inflate(float size, float seconds)
    {
        // The character exists here, as StartEffect checks it before it calls this. The size is an
        // absolute scale: two calls with 1.5 leave 1.5, not 2.25.
        var body = Character!.ScaleWholeRenderer ? _player.Transform : Character.Transform;
        // Completes a running tween, so that it cannot go on changing the scale against the new
        // size. A size of 0 or less does no more than this.
        _muscles.Kill(complete: true);
        if (size <= 0)
            return;

        // OutBack swells a little beyond the size before it settles there.
        if (seconds > 0)
            _muscles = body.TweenScale(size, seconds).Ease(Ease.OutBack);
        else
            body.LocalScale = new Vector3(size);
    }

    /// <summary>
    /// Clears the particles at once, so that those of the old speed do not mix with the next one's.
    /// </summary>
    private void StopRocketSpeeds()
    {
        foreach (var speed in RocketSpeeds)
            _effects.Stop(speed, StopBehavior.StopEmittingAndClear);
    }
}
