/*
 * Turns what happens to one player's health, shield, specials, effects, ice and fire immunity into
 * sounds. Calls reach the animal's voice through Character, often by way of Say, which stays
 * silent while the player is hidden, or go straight to SoundsManager on the player's scene object.
 * StartEffect and StopEffect look an effect up in paired start and end tables, then handle the few
 * effects that need state: the slide flag and two repeating routines. KeepSliding runs on each
 * UpdateLoop and combines that flag with the biome that OnBiomeChange stored. Flags remember what
 * has begun, so that repeated or unmatched calls do not repeat a sound.
 */
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;
using Game.Platform.Sound;

namespace Game.Match.Players;

/// <remarks>The sounds of health, specials, statuses and items.</remarks>
public sealed partial class PlayerSoundController : IHealth, ISpecial, IPassiveSkill, IEffect, IIce, ILake, IRedZone, IPrimalRenderer
{
    /// <summary>
    /// Least time between two sounds of the stand-still healing item; see OnHealed, which compares
    /// it with the time of the last sound, not of the last heal.
    /// </summary>
    private const float StandStillSeconds = 1.1f;
    private const float SecondsToFallSilent = 0.2f;
    /// <summary>
    /// The two beep limits bound the interval that UpdateEffect computes: the longest at the
    /// farthest distance and beyond, the shortest at distance zero.
    /// </summary>
    private const float LongestBeep = 1;
    private const float ShortestBeep = 0.25f;

    /// <summary>Effects whose sound depends on the animal.</summary>
    private static readonly Dictionary<EffectType, SoundType> Voices = new()
    {
        [EffectType.Stun] = SoundType.CharacterVOLionScared,
        [EffectType.Fury] = SoundType.CharacterVOPassive,
        [EffectType.FlyDiveEagleHit] = SoundType.CharacterHitActiveSkill,
        [EffectType.PrimalSpeed] = SoundType.PrimalSpeedEffect,
        [EffectType.SlowStatus] = SoundType.PrimalSlowEffect,
        [EffectType.PenguinPrimalSlow] = SoundType.IceDebuffStart,
        [EffectType.SnakePoisonFangs] = SoundType.CharacterPoisonStatusStart,
        [EffectType.LuckyStatus] = SoundType.CharacterLuckStatus,
        [EffectType.InstantKill] = SoundType.CharacterInstantKill,
    };

    /// <summary>
    /// Its keys are also in Voices. An effect that is only in Voices has no end sound, so
    /// StopEffect says nothing for it. A voice that loops needs an entry here, or it goes on after
    /// the effect.
    /// </summary>
    private static readonly Dictionary<EffectType, SoundType> VoiceEnds = new()
    {
        [EffectType.Fury] = SoundType.CharacterVOPassiveStop,
        [EffectType.PenguinPrimalSlow] = SoundType.IceDebuffStop,
        [EffectType.SnakePoisonFangs] = SoundType.CharacterPoisonStatusStop,
    };

    /// <summary>Effects whose sound is the same for all animals.</summary>
    private static readonly Dictionary<EffectType, SoundType[]> Sounds = new()
    {
        [EffectType.BushExitSpeed] = [SoundType.ItemBushExitSpeed],
        [EffectType.WalkOnWater] = [SoundType.ItemWalkOnWater],
        [EffectType.UseKitBeforeDie] = [SoundType.ItemUseHealthKitBeforeDie],
        [EffectType.SpecialKnockback] = [SoundType.ItemKnockbackBombSpecial],
        [EffectType.VampireTeeth] = [SoundType.ItemVampireTeeth],
        [EffectType.Defibrillator] = [SoundType.ItemDefibrillator],
        [EffectType.InflatableMuscles] = [SoundType.ItemInflatableMuscles],
        [EffectType.DoctorsCoat] = [SoundType.ItemDoctorsCoat],
        [EffectType.DoctorsCoatEnemy] = [SoundType.ItemDoctorsCoat],
        [EffectType.ClownNose] = [SoundType.ItemClownNose],
        [EffectType.GuardBadge] = [SoundType.ItemGuardBadge],
        [EffectType.MetalDetectorDirt] = [SoundType.ItemMetalDetectorDirt],
        [EffectType.Bandage] = [SoundType.ItemBandage],
        [EffectType.PheromoneActivation] = [SoundType.ItemPheromoneActivation],
        [EffectType.ToolsKit] = [SoundType.ItemToolsKit],
        [EffectType.PheromoneTarget] = [SoundType.ItemPheromoneTargetStart],
        [EffectType.SelfDefibrillatorDeath] = [SoundType.ItemSelfDefibrillatorDeath],
        [EffectType.TurboRocketReachMax] = [SoundType.ItemTurboRocketReachMax],
        [EffectType.TurboRocketSpeed1] = [SoundType.ItemTurboRocketSpeed1],
        [EffectType.TurboRocketSpeed2] = [SoundType.ItemTurboRocketSpeed2],
        [EffectType.TurboRocketSpeed3] = [SoundType.ItemTurboRocketSpeed3],
        [EffectType.Weak] = [SoundType.WeakStart],
        [EffectType.SharpScytheReady] = [SoundType.ItemSharpScytheReady],
        [EffectType.SharpScytheHit] = [SoundType.ItemSharpScytheHit],
        [EffectType.ElectricGauntlets] = [SoundType.ItemElectricGauntletsCast, SoundType.ItemElectricGauntletsLoopStart],
        [EffectType.ElectricGauntletsDamage] = [SoundType.ItemElectricGauntletsHit],
        [EffectType.Frozen] = [SoundType.FrozenStart, SoundType.FrozenWindStart],
    };

    /// <summary>
    /// Counterpart of Sounds for effects that must be ended. Where the start entry has a loop
    /// beside a single sound, as for ElectricGauntlets, the end entry must stop the loop too.
    /// </summary>
    private static readonly Dictionary<EffectType, SoundType[]> SoundEnds = new()
    {
        [EffectType.PheromoneTarget] = [SoundType.ItemPheromoneTargetStop],
        [EffectType.Weak] = [SoundType.WeakStop],
        [EffectType.ElectricGauntlets] = [SoundType.ItemElectricGauntletsEnd, SoundType.ItemElectricGauntletsLoopStop],
        [EffectType.Frozen] = [SoundType.FrozenStop, SoundType.FrozenWindStop],
    };

    /// <summary>
    /// Written by OnBiomeChange and read by KeepSliding, which plays no slide on water.
    /// </summary>
    private BiomeType _biome;
    private Routine _coffee;
    private Routine _detector;
    private Tween _fireProof;
    private bool _isFireProof;
    private bool _hasInstinctBegun;
    /// <summary>
    /// Read again by the detector's routine before each wait, so UpdateEffect can change the pace
    /// without restarting the routine.
    /// </summary>
    private float _beepSeconds = LongestBeep;
    /// <summary>
    /// Negative infinity lets the first heal pass the time check in OnHealed, whatever the clock
    /// shows.
    /// </summary>
    private double _lastStandStill = double.NegativeInfinity;
    /// <summary>
    /// Set by the sliding callbacks of IIce. It is separate from _slideEnabled, which follows the
    /// Slide effect and drives the continuous sound.
    /// </summary>
    private bool _isSliding;
    private bool _slideEnabled;
    /// <summary>
    /// The slide state last sent to the voice; KeepSliding sends a sound only when the wanted state
    /// differs from it.
    /// </summary>
    private bool _isSlideHeard;

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        // Damage that touched no shield is silent here, and so is arena fire even when it takes
        // shield.
        if (shield != 0 && !origin.IsArenaFire())
            PlaySkill(SkillCategory.Consumable, SkillSubCategory.BulletProof, SoundType.SkillSufferDamage);
    }

    public void OnAddedShield()
    {
        // A player without a health component still gets the sound; only a health component that
        // asks to skip it suppresses it.
        if (Character.Exists() && _health is not { SkipShieldSoundOnChange: true })
            Character.OnAddedShield();
    }

    public void OnHealed(ChangeHealthOrigin origin)
    {
        // Heals that gained nothing are silent. A missing health component does not match the
        // pattern, so the method goes on in that case.
        if (!Character.Exists() || _health is { HasGained: false })
            return;

        if (origin.SoundsLikeMedKit())
        {
            PlaySkill(SkillCategory.MedKit, SkillSubCategory.Heal, SoundType.SkillUse);
            Character.OnHeal(origin);
        }

        var now = Runtime.Current.Time.Now;
        // The time is stored only when the sound plays, so steady healing still sounds now and
        // then. With heals at 0, 1 and 2 seconds, the first plays, the second is 1 second later
        // and is dropped, and the third is 2 seconds after the last sound and plays.
        if (origin == ChangeHealthOrigin.HealStandStillItem && now - _lastStandStill > StandStillSeconds)
        {
            _lastStandStill = now;
            SoundsManager.Play(SoundType.ItemHappyTreats, SceneObject);
        }

        if (origin == ChangeHealthOrigin.HealAutoPassive)
            Say(SoundType.CharacterStartPassiveSkill);
        // Runs for heals of any origin: reaching full health plays the same sound as leaving the
        // healing pool.
        if (_health.Exists() && _health.CurrentHealth >= _health.MaxHealth)
            Character.PlayCharacterSound(SoundType.CharacterExitHealingPool);

        // IsHeard comes first, so TryShow is not called at all for a hidden player.
        if (IsHeard && _vitamins.TryShow())
            SoundsManager.Play(SoundType.ItemGummyVitamins, SceneObject);
    }

    /// <summary>
    /// Uses Reveal instead of Say, so the voice is heard even if the viewer does not see the player
    /// yet.
    /// </summary>
    public void OnRevive() => Reveal(SoundType.CharacterVORevived);

    /// <summary>Stops all looping sounds when the player can no longer act.</summary>
    public void OnFall() => Audio.StopLoops(SceneObject, SecondsToFallSilent);

    public void OnGround(SceneObject? attacker) => Reveal(SoundType.CharacterVODizzy);

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        if (Character.Exists())
            Character.OnDied();
    }

    public void StartSpecial(SpecialProperties properties)
    {
        if (Character.Exists())
            Character.StartSpecial(properties);
    }

    public void StopSpecial(SpecialProperties properties)
    {
        if (Character.Exists())
            Character.StopSpecial(properties);
    }

    public void StartPassive(SpecialProperties properties)
    {
        if (Character.Exists())
            Character.OnStartPassiveSkillEffect(properties);
    }

    public void StopPassive(SpecialProperties properties)
    {
        if (Character.Exists())
            Character.OnStopPassiveSkillEffect(properties);
    }

    /// <summary>
    /// The versions without arguments pass default properties, so both forms take the same path to
    /// the voice.
    /// </summary>
    public void OnStartPassiveSkillEffect() => StartPassive(default);

    public void OnStopPassiveSkillEffect() => StopPassive(default);

    /// <summary>
    /// An effect may be in both tables, in one or in none; the lookups are independent, and an
    /// unknown effect passes through without a sound.
    /// </summary>
    public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        if (Voices.TryGetValue(effect, out var voice))
            Say(voice);

        PlayAll(Sounds, effect);
        switch (effect)
        {
            case EffectType.Slide:
                _slideEnabled = true;
                break;
            // The check for a running routine keeps a second start from adding another loop and
            // overwriting the handle that StopEffect needs to end the first.
            case EffectType.WakeUpCoffee when !_coffee.IsRunning:
                // Drawn once for each start: the lambda captures the value, so the pause stays the
                // same until the effect stops.
                var pause = Runtime.Current.Random.Range(3, 6);
                _coffee = StartRoutine(Repeat(SoundType.ItemWakeUpCoffee, _ => pause));
                break;
            case EffectType.MetalDetectorWave when !_detector.IsRunning:
                // Reset before the routine starts, so a new search does not begin at the pace
                // where the last one ended.
                _beepSeconds = LongestBeep;
                _detector = StartRoutine(Repeat(SoundType.ItemMetalDetectorWave, static sounds => sounds._beepSeconds));
                break;
        }
    }

    /// <summary>
    /// Mirrors StartEffect. The repeating routines have no end of their own, so coffee and detector
    /// sounds go on until they are stopped here.
    /// </summary>
    public void StopEffect(EffectType effect, params object[] objects)
    {
        if (VoiceEnds.TryGetValue(effect, out var voice))
            Say(voice);

        PlayAll(SoundEnds, effect);
        switch (effect)
        {
            case EffectType.Slide:
                _slideEnabled = false;
                break;
            case EffectType.WakeUpCoffee:
                _coffee.Stop();
                break;
            case EffectType.MetalDetectorWave:
                _detector.Stop();
                break;
        }
    }

    /// <summary>Sets the interval of a metal detector's beeps, which is shorter when the target is nearer.</summary>
    public void UpdateEffect(EffectType effect, params object[] objects)
    {
        // Scales the distance linearly between the two limits. With nearest 10 and farthest 40,
        // 0.25 * 0.75 + 0.25 gives a beep about every 0.44 seconds; at 40 of 40 it is 1 second,
        // and beyond that it stays at 1. Other effects, or arguments that are not two leading
        // floats, change nothing.
        if (effect == EffectType.MetalDetectorWave && objects is [float nearest, float farthest, ..])
            _beepSeconds = nearest > farthest ? LongestBeep : nearest / farthest * (LongestBeep - ShortestBeep) + ShortestBeep;
    }

    public void OnEnterIce()
    {
    }

    public void OnExitIce()
    {
    }

    public void OnStartSliding()
    {
        if (!_isSliding)
            Say(SoundType.CharacterIceStartSlide);

        // Set even when Say was silent, so a player who comes into view in the middle of a slide
        // does not get a late start sound.
        _isSliding = true;
    }

    public void OnStopSliding()
    {
        if (_isSliding)
            Say(SoundType.CharacterIceStopSlide);

        _isSliding = false;
    }

    /// <summary>Plays a sound for as long as the player is immune to the fire.</summary>
    public void EnterRedZone(int redZoneTicks, int immunityTicks)
    {
        // Without immunity nothing starts, and _isFireProof stays as it is, so a later ExitRedZone
        // has no end sound to play on account of this call.
        if (immunityTicks <= 0)
            return;

        SoundsManager.Play(SoundType.ItemFireRepellentStart, SceneObject);
        _isFireProof = true;
        // The cast keeps the fraction of a second: 45 ticks at 30 a second would give 1.5, where
        // integer division would give 1.
        _fireProof = Tween.After((redZoneTicks + immunityTicks) / (float)GameConstants.TicksPerSecond, ExitRedZone).For(this);
    }

    public void ExitRedZone()
    {
        // This method is reached from the timer or from a caller before the timer ends. Killing
        // the timer prevents a second run, and the flag below limits the end sound to one for each
        // immunity. A dead player gets no end sound, but the flag is cleared all the same.
        _fireProof.Kill();
        if (_isFireProof && _health.Exists() && !_health.IsDead())
            SoundsManager.Play(SoundType.ItemFireRepellentStop, SceneObject);

        _isFireProof = false;
    }

    public void StartSwimming()
    {
    }

    public void StopSwimming()
    {
    }

    public void StartUnderWater() => SoundsManager.Play(SoundType.ItemUnderWaterIn, SceneObject);

    public void StopUnderWater(bool isGoingToGround)
    {
        SoundsManager.Play(SoundType.ItemUnderWaterOut, SceneObject);
        // OnStopMoving sends this stop only while the player is under water. One who surfaces
        // while moving would miss it there, so it is sent here too.
        SoundsManager.Play(SoundType.ItemUnderWaterStopMove, SceneObject);
    }

    void IPrimalRenderer.EffectStarted()
    {
        // Remembered even if the player is hidden and the start is not heard, because EffectEnd
        // asks whether the effect began, not whether it sounded.
        _hasInstinctBegun = true;
        Say(SoundType.SkillPrimalStart);
    }

    void IPrimalRenderer.EffectUpdate() => Say(SoundType.SkillPrimalUpdate);

    /// <summary>Plays the end only after a start: some instincts end with each special, whether they had an effect or not.</summary>
    void IPrimalRenderer.EffectEnd()
    {
        if (_hasInstinctBegun)
            Say(SoundType.SkillPrimalEnd);

        _hasInstinctBegun = false;
    }

    /// <summary>Plays the sound of sliding, except on water and while the player is hidden.</summary>
    private void KeepSliding()
    {
        var isHeard = _slideEnabled && IsHeard && !_biome.IsWater();
        // Without a voice the method returns before it stores the state, so a slide that began
        // early is still announced once Character exists.
        if (isHeard == _isSlideHeard || !Character.Exists())
            return;

        _isSlideHeard = isHeard;
        Character.PlayCharacterSound(isHeard ? SoundType.CharacterFootstepSlide : SoundType.CharacterFootstepSlideStop);
    }

    /// <summary>
    /// Never ends by itself; the caller keeps the routine and stops it. While the player is hidden
    /// the loop keeps waiting in silence, so the sound resumes when the player is seen again. The
    /// interval is asked for anew on each round.
    /// </summary>
    private IEnumerable<Wait> Repeat(SoundType type, Func<PlayerSoundController, float> seconds)
    {
        while (true)
        {
            if (IsHeard)
                SoundsManager.Play(type, SceneObject);

            yield return Wait.Seconds(seconds(this));
        }
    }

    private void PlayAll(Dictionary<EffectType, SoundType[]> table, EffectType effect)
    {
        // An effect without an entry gets an empty array, so callers need not check the table
        // first.
        foreach (var sound in table.GetValueOrDefault(effect, []))
            SoundsManager.Play(sound, SceneObject);
    }

    private void PlaySkill(SkillCategory category, SkillSubCategory subCategory, SoundType type)
    {
        var skills = GameCore.Config.SkillsConfig;
        // The check and the lookup must use the same key; a skill that is not in the configuration
        // plays nothing.
        if (skills.HasSkillObject(category, subCategory, -1))
            skills.GetSkillObject(category, subCategory, -1).GetSoundEvent(type).Play(SceneObject);
    }
}
