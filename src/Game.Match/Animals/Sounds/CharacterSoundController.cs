using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>
/// Plays the sounds of an animal when something happens to its player. Animals
/// with special rules have a subclass with a <see cref="VoiceAttribute"/>.
/// </summary>
public partial class CharacterSoundController : GameBehaviour
{
    [Dependency] private partial AudioSystem Audio { get; }

    private const int LightHit = 200;
    private const int MediumHit = 300;

    /// <summary>Seconds during which hits of the same strength cause only one cry, since a salvo consists of many hits, and hits on a dying animal none.</summary>
    private const float SecondsOfCry = 0.35f;

    /// <summary>Seconds in which a client finds out that an animal which it has just received stands in a bush.</summary>
    private const float SecondsToGreet = 0.15f;

    private CharacterObject? _characterObject;
    private BaseCharactersSoundConfig? _commonSounds;
    private SoundType _lastCry;
    private double _criedAt;

    /// <inheritdoc cref="PlayerSoundController.IsHeard"/>
    protected bool IsHeard => GetComponent<PlayerSoundController>() is not { IsHeard: false };

    /// <summary>Adds the controller for a player's animal.</summary>
    public static CharacterSoundController Attach(SceneObject player, CharactersConfigObject characters, PlayerProfile profile)
    {
        var voice = Classes.With<VoiceAttribute>().Find(profile.CharacterKey);
        var made = voice == null ? player.AddComponent<CharacterSoundController>() : (CharacterSoundController)player.AddComponent(voice.Create());
        made.Setup(characters, profile);
        return made;
    }

    public virtual void Setup(CharactersConfigObject characters, PlayerProfile profile)
    {
        (_characterObject, _commonSounds) = (characters.GetCharacter(profile.CharacterId), characters.BaseSounds);
        if (_characterObject.Exists())
            Audio.SetSwitch("Character_Type", _characterObject.CharacterSoundType.ToString(), SceneObject);

        Greet().Forget();
    }

    public virtual void StartSpecial(SpecialProperties properties)
    {
        PlayCharacterSound(SoundType.CharacterStartActiveSkill);
        PlayCharacterSound(SoundType.CharacterVOSpecial);
    }

    public virtual void StopSpecial(SpecialProperties properties)
    {
        PlayCharacterSound(SoundType.CharacterStopActiveSkill);
        PlayCharacterSound(SoundType.CharacterVOSpecialStop);
    }

    public virtual void OnStartPassiveSkillEffect(SpecialProperties properties)
    {
        if (!IsHeard)
            return;

        PlayCharacterSound(SoundType.CharacterStartPassiveSkill);
        PlayCharacterSound(SoundType.CharacterVOPassive);
    }

    public virtual void OnStopPassiveSkillEffect(SpecialProperties properties)
    {
        PlayCharacterSound(SoundType.CharacterStopPassiveSkill);
        PlayCharacterSound(SoundType.CharacterVOPassiveStop);
    }

    public virtual void OnReceiveHit(HitData hit)
    {
        var cry = hit.Damage switch
        {
            <= LightHit => SoundType.CharacterVOHitLight,
            <= MediumHit => SoundType.CharacterVOHitMedium,
            _ => SoundType.CharacterVOHitHard,
        };
        var now = Runtime.Current.Time.Now;
        if ((_lastCry == cry || _lastCry == SoundType.CharacterVODeath) && now - _criedAt < SecondsOfCry)
            return;

        (_lastCry, _criedAt) = (cry, now);
        PlayCharacterSound(cry);
    }

    /// <summary>Plays the sound for an event in one of the animal's animations.</summary>
    public virtual void HandleAnimationEvent(string animationEvent)
    {
        if (IsMovementAnimation(animationEvent))
        {
            PlayCharacterSound(SoundType.CharacterFootstep);
            PlayCharacterSound(SoundType.CharacterVOAdditionalFootstep);
        }
        else if (IsVictoryAnimation(animationEvent))
            PlayCharacterSound(SoundType.CharacterVOVictoryPose);
    }

    public virtual void OnDied() => Expire();

    /// <summary>Plays the sounds of death. The voice stays loaded, since the player may come back.</summary>
    public void Expire()
    {
        // The last hit is reported after the death that it causes.
        (_lastCry, _criedAt) = (SoundType.CharacterVODeath, Runtime.Current.Time.Now);
        PlayCharacterSound(SoundType.CharacterVODeath);
        PlayCharacterSound(SoundType.CharacterDeathPoof);
    }

    public virtual void KillOpponent() => Say(SoundType.CharacterVOKill);

    public virtual void OnItemPickup(SkillProfile newSkill) =>
        Say(newSkill.Rarity == SkillRarity.Unique ? SoundType.CharacterVOPickUnique : SoundType.CharacterVOPickItem);

    public virtual void OnAddedShield() => Say(SoundType.CharacterVOUseShield);

    public virtual void OnConsumableUsed(SkillSubCategory subCategory, int abilityGraphId)
    {
        if (subCategory == SkillSubCategory.Trap)
            Say(SoundType.CharacterVOUseTrap);
        else if (subCategory == SkillSubCategory.DestructibleBox)
            Say(SoundType.CharacterVOUseBox);
    }

    public virtual void OnStartMoving()
    {
    }

    public virtual void OnStopMoving()
    {
    }

    public void OnHeal(ChangeHealthOrigin origin)
    {
        if (origin.IsHealConsumable())
            PlayCharacterSound(SoundType.CharacterVOUseMedKit);
    }

    public void PlayCharacterSound(SoundType type) => CharacterSoundEvent(type).Play(SceneObject);

    /// <summary>Returns the sound for an event. It is an invalid event, which plays nothing, if the animal has no such sound.</summary>
    protected virtual SoundEvent CharacterSoundEvent(SoundType type)
    {
        if (_characterObject.Exists())
            return _characterObject.GetSoundEvent(type, PrimalInstinct.IsAwake(SceneObject));

        return _commonSounds.Exists() ? _commonSounds.CommonSounds.GetValueOrDefault(type) : default;
    }

    protected static bool IsMovementAnimation(string animationEvent) => animationEvent is "StepLeft" or "StepRight";

    protected static bool IsVictoryAnimation(string animationEvent) => animationEvent == "Victory";

    protected override void OnDestroy()
    {
        Audio.StopAll(SceneObject);
        base.OnDestroy();
    }

    /// <summary>Plays the animal's greeting once its voice is loaded, unless it hides: clients receive a hidden animal shortly before they can see it.</summary>
    private async Task Greet()
    {
        if (_characterObject.Exists())
            await _characterObject.LoadVoice();
        if (this.Exists())
            Tween.After(SecondsToGreet, Hail).For(this);

        void Hail()
        {
            if (IsHeard)
                PlayCharacterSound(SoundType.CharacterVOTaunt);
        }
    }

    private void Say(SoundType type)
    {
        if (Enabled)
            PlayCharacterSound(type);
    }
}
