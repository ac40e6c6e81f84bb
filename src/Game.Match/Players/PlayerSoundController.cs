/*
 * Turns one player's shots, aiming, melee, pickups, steps, stickers and changes of ground into
 * sounds. AwakeCallback gathers the components and registers Begin, which attaches the animal's
 * voice once the player has started; before that, handlers that need Character do nothing. Voice
 * sounds go through Say, which requires that the viewer sees the player, or through Reveal, which
 * does not. UpdateLoop passes visibility on to the audio system, keeps the slide sound up to date
 * and advances the timer by which IsNewBurst groups machine gun bullets.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Stickers;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Sound;

namespace Game.Match.Players;

/// <summary>Plays the sounds of a player of the match: weapons, the animal's voice and steps. Hidden players make no sound.</summary>
[Shows<PlayerRendererController>]
public sealed partial class PlayerSoundController : GameBehaviour, IGameUpdateObserver, IShootable, IAimWeapon, IMelee, IHit, IInventory, IConsumable, IBiomeObserver, IMovement, ICriticalHit, ISticker
{
    [Dependency] private partial AudioSystem Audio { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>
    /// Seconds after which a machine gun without a sound for each bullet counts as starting a new
    /// burst.
    /// </summary>
    private const float BurstSeconds = 5;

    /// <summary>Seconds between two bullets below which they belong to the same salvo.</summary>
    private const float SalvoSeconds = 0.5f;

    private PlayerController _player = null!;
    private GameInventoryController _inventory = null!;
    private HealthController? _health;
    /// <summary>
    /// Null if the player has no such component; IsHeard then treats the player as visible.
    /// </summary>
    private VisibilityController? _visibility;
    private MovementController? _movement;
    private PlayerRendererController _shown = null!;
    private GummyVitamins _vitamins = null!;
    /// <summary>
    /// Starts above both limits, so the first bullet counts as a new burst.
    /// </summary>
    private float _lastTimeShootingMachineGun = 2 * BurstSeconds;
    private uint _aimSoundId;
    private bool _isAiming;
    /// <summary>
    /// Null until the first update, which differs from both true and false, so FollowVisibility
    /// sends the parameter at least once.
    /// </summary>
    private bool? _wasHeard;

    /// <summary>The voice of the player's animal; null until the player has started.</summary>
    public CharacterSoundController? Character { get; private set; }

    /// <summary>Whether the viewer sees the player, and so hears what the player does.</summary>
    public bool IsHeard => MainPlayer is not { VisibilityHolder: var viewer } || !_visibility.Exists() || viewer.IsSame(_visibility) || viewer.CanSee(_visibility);

    public void UpdateLoop()
    {
        FollowVisibility();
        KeepSliding();
        // Capped at 10 seconds, which is still above the 5 seconds of BurstSeconds, so the cap
        // does not change what IsNewBurst decides.
        _lastTimeShootingMachineGun = MathF.Min(_lastTimeShootingMachineGun + Runtime.Current.Time.Delta, 2 * BurstSeconds);
    }

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId)
    {
        if (!category.IsWeaponSkill() || !Character.Exists())
            return;

        // Other weapons sound on each shot. For a machine gun, IsNewBurst plays the weapon sound
        // itself and resets the timer, so it must be called exactly once for each bullet; bullets
        // inside a burst return here without the voice.
        if (_inventory.GetWeaponStyle(category) != SkillCategory.MachineGun)
            PlayWeapon(category, SoundType.SkillUse, SoundType.SkillUseUnique);
        else if (!IsNewBurst(category))
            return;

        if (category == SkillCategory.Gun && ItemKey.HasNitroItem(SceneObject, category))
            SoundsManager.Play(SoundType.ItemNitroShots, SceneObject);

        Character.PlayCharacterSound(SoundType.CharacterVOUseWeapon);
    }

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling)
    {
        // Aim updates that follow the first are ignored until StopAimRotation. The flag is not set
        // while the player is hidden, so one who comes into view while aiming gets the sound on
        // the next update.
        if (_isAiming || !Enabled || !IsHeard)
            return;

        _isAiming = true;
        // The id is kept because StopAimRotation needs it to end this very sound.
        _aimSoundId = _inventory.GetSoundEvent(skillProfile.Category, SoundType.SkillAim).Play(SceneObject);
    }

    public void StopAimRotation()
    {
        _isAiming = false;
        SoundsManager.Stop(_aimSoundId);
    }

    public void StopAimRotationImmediately() => StopAimRotation();

    public void OnStartMeleeAttack()
    {
        if (ItemKey.HasNitroItem(SceneObject, SkillCategory.Spear))
            SoundsManager.Play(SoundType.ItemNitroShots, SceneObject);
    }

    public void OnHitMeleeAttack(bool hasCollided)
    {
        // A swing that hits nothing is silent here. The same type is passed twice, so a unique
        // weapon uses its own version of that sound if it has one.
        if (hasCollided)
            PlayWeapon(SkillCategory.Spear, SoundType.SkillActivate, SoundType.SkillActivate);
    }

    public void OnReceiveHit(HitData hit)
    {
        if (Character.Exists())
            Character.OnReceiveHit(hit);
    }

    public void OnSkillAdded(SkillProfile? newSkill, SkillProfile? oldSkill)
    {
        // The skills that all players start with make no sound, and neither do those that a player has found while hidden.
        if (newSkill == null || !Character.Exists() || !IsHeard || GameCore.MatchReferee is not { TicksSinceMatchStarted: > GameConstants.TicksPerSecond })
            return;

        // A skill's own pickup sound wins. If the configuration lacks the skill, or its sound is
        // not valid, the common pickup sound plays instead, so a pickup that gets this far is
        // always given a sound.
        var own = GameCore.Config.SkillsConfig is var skills && skills.HasSkillObject(newSkill.Category, newSkill.SubCategory, newSkill.AbilityGraphId)
            ? skills.GetSkillObject(newSkill).GetSoundEvent(SoundType.SkillPickup)
            : default;
        if (own.IsValid)
            own.Play(SceneObject);
        else
            SoundsManager.Play(SoundType.SkillPickup, SceneObject);

        Character.OnItemPickup(newSkill);
    }

    public void OnConsumableUsed(SkillSubCategory subCategory, int abilityGraphId)
    {
        if (Character.Exists() && IsHeard)
            Character.OnConsumableUsed(subCategory, abilityGraphId);
    }

    public void OnStartMoving()
    {
        // The water sound comes in addition to the voice's own reaction to moving, and does not
        // depend on Character.
        if (_movement is { IsUnderWater: true })
            SoundsManager.Play(SoundType.ItemUnderWaterMove, SceneObject);

        if (Character.Exists())
            Character.OnStartMoving();
    }

    public void OnStopMoving()
    {
        if (_movement is { IsUnderWater: true })
            SoundsManager.Play(SoundType.ItemUnderWaterStopMove, SceneObject);

        if (Character.Exists())
            Character.OnStopMoving();
    }

    public void OnForceAdded(Vector3 force, MovementForceType forceType)
    {
    }

    public void AddPredictedForce(Vector2 force, int tick)
    {
    }

    /// <summary>Plays the sound of a sticker in the animal's own voice.</summary>
    public void ShowSticker(string stickerType, short stickerDuration)
    {
        var stickers = GameCore.Config.Find<StickersConfigObject>();
        if (stickers.Exists())
            Reveal(stickers.GetStickerSound(stickerType));
    }

    /// <summary>
    /// Sent through Reveal, so a critical hit sounds even on a player who is hidden from the
    /// viewer.
    /// </summary>
    public void PlayCriticalHitEffect() => Reveal(SoundType.CharacterCriticalHit);

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome)
    {
        // Stored before anything can return, since KeepSliding reads it on each update.
        _biome = newBiome;
        // None has no material, so the switch keeps the one of the last real biome.
        if (newBiome != BiomeType.None)
            Audio.SetSwitch("Surface_Material", MaterialOf(newBiome), SceneObject);

        if (oldBiome.IsBush() != newBiome.IsBush())
            Say(newBiome.IsBush() ? SoundType.CharacterEnterBush : SoundType.CharacterExitBush);

        // Only crossing the border between water and land goes further. Stepping from one water
        // biome into another, for example, changes no voice sound.
        if (oldBiome.IsWater() == newBiome.IsWater())
            return;

        // Both exits are played without asking which water was left, so a healing pool's sound
        // ends as well. From grass into a healing pool, the other branch plays the two healing
        // sounds and not the plain water one.
        if (!newBiome.IsWater())
        {
            Say(SoundType.CharacterExitWater);
            Say(SoundType.CharacterExitHealingPool);
        }
        else if (newBiome == BiomeType.HealingPool)
        {
            Say(SoundType.CharacterEnterHealingPool);
            Say(SoundType.CharacterEnterHealing);
        }
        else
        {
            Say(SoundType.CharacterEnterWater);
        }
    }

    protected override void AwakeCallback()
    {
        // Player, inventory and renderer are taken as present, while health, visibility and
        // movement may be missing and are checked where they are used.
        _player = GetComponent<PlayerController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _health = GetComponent<HealthController>();
        _visibility = GetComponent<VisibilityController>();
        _movement = GetComponent<MovementController>();
        _shown = GetComponent<PlayerRendererController>()!;

        // The sound pauses a tick longer than the sparkle.
        _vitamins = new GummyVitamins(_player, GameConstants.GummyVitaminsSFXTicksCooldown + 1);
        // The voice needs the player's profile, so attaching it waits for the start handler.
        _player.AddStartHandler(_ => Begin());
    }

    protected override void OnDestroy()
    {
        // The renderer may already be gone when this object is destroyed. Removing a handler that
        // Begin never added does nothing.
        if (_shown.Exists())
            _shown.OnAnimationEvent -= HandleAnimationEvent;

        base.OnDestroy();
    }

    private void Begin()
    {
        var characters = GameCore.Config.Find<CharactersConfigObject>();
        // Without the characters' configuration or a profile, Character stays null and the player
        // has no voice; the other sounds still work.
        if (!characters.Exists() || _player.Profile is not { } profile)
            return;

        Character = CharacterSoundController.Attach(SceneObject, characters, profile);
        _shown.OnAnimationEvent += HandleAnimationEvent;
    }

    private void HandleAnimationEvent(string animationEvent)
    {
        if (Character.Exists() && IsHeard)
            Character.HandleAnimationEvent(animationEvent);
    }

    /// <summary>
    /// The usual way to the voice: a sound that comes while the player is hidden is dropped, not
    /// played later.
    /// </summary>
    private void Say(SoundType type)
    {
        if (IsHeard)
            Reveal(type);
    }

    /// <summary>Plays the sound of something that reveals a hidden player, although the viewer sees the player only a moment later.</summary>
    private void Reveal(SoundType type)
    {
        if (Character.Exists())
            Character.PlayCharacterSound(type);
    }

    /// <summary>
    /// Whether a bullet starts a new burst. Also plays the weapon's sound, once for each burst or, for some weapons, for each bullet.
    /// </summary>
    private bool IsNewBurst(SkillCategory category)
    {
        // The setting is read from the skill in the first slot of this category. A missing skill,
        // or one without data, counts as having no sound for each bullet.
        var hasSoundPerBullet = _inventory.GetSkillInSlot(_inventory.GetSlotsWithCategory(category).FirstOrDefault()) is { SkillData: { } data } && data.Get<bool>(NetworkDataType.SoundPerBullet);
        // With a sound for each bullet, bullets 0.1 seconds apart are one salvo, and a pause of
        // 0.6 seconds begins a new one.
        var isNew = _lastTimeShootingMachineGun > (hasSoundPerBullet ? SalvoSeconds : BurstSeconds);
        if (hasSoundPerBullet)
            PlayWeapon(category, SoundType.SkillUseAlternate, SoundType.SkillUseUniqueAlternate);
        else if (isNew)
            PlayWeapon(category, SoundType.SkillUse, SoundType.SkillUseUnique);

        // Weapons that sound on each bullet measure the pause since the last bullet. The others
        // measure from the start of the burst, so under constant fire a new burst begins, and the
        // sound plays again, each time more than 5 seconds have passed.
        if (isNew || hasSoundPerBullet)
            _lastTimeShootingMachineGun = 0;

        return isNew;
    }

    private void PlayWeapon(SkillCategory category, SoundType type, SoundType unique)
    {
        // The default value is not valid, so ordinary weapons, and unique ones without a sound of
        // their own, fall back to the normal type.
        var sound = _inventory.IsWeaponUnique(category) ? _inventory.GetSoundEvent(category, unique) : default;
        (sound.IsValid ? sound : _inventory.GetSoundEvent(category, type)).Play(SceneObject);
    }

    private void FollowVisibility()
    {
        var isHeard = IsHeard;
        // The parameter is sent only when visibility changes, not on each update.
        if (isHeard == _wasHeard)
            return;

        _wasHeard = isHeard;
        Audio.SetParameter(SoundRTPCType.DuckingHidden.Name(), isHeard ? 100 : 0, SceneObject);
    }

    /// <summary>
    /// Biomes that are not named fall to the last arm, where bushes are told apart and anything
    /// else sounds like grass; a new biome with another ground needs its own arm.
    /// </summary>
    private static string MaterialOf(BiomeType biome) => biome switch
    {
        BiomeType.Water or BiomeType.HealingPool => "Water",
        BiomeType.Ice => "Ice",
        BiomeType.Snow => "Snow",
        BiomeType.Cave or BiomeType.GrassSavannah or BiomeType.Sand => "Dirt",
        BiomeType.Wood => "Wood",
        BiomeType.Rock => "Concrete",
        _ => biome.IsBush() ? "Bush" : "Grass",
    };
}
