namespace Game.Match.Animals;

/// <summary>Lets an animal pose in menus, where it greets every now and again.</summary>
public abstract partial class CharacterLobbyAnimation : CharacterAnimation
{
    protected const float LobbyShortReactionDelay = 10;
    protected const float LobbyMidReactionDelay = 15;
    protected const float LobbyLongReactionDelay = 30;

    /// <summary>5 dB less for greetings that nobody has asked for.</summary>
    private const float VolumeOfWaiting = 0.56f;

    /// <summary>Above 0, the animal celebrates with the clip that its own controller gives the state "VictoryOwn".</summary>
    [Field] protected int VictoryComplexity { get; private set; }

    private Routine _storeRoutine;
    private bool _isPosing;

    /// <summary>A routine of the animal's own decides when it greets.</summary>
    public bool ReactsByItself => _storeRoutine.IsRunning;

    /// <summary>The sounds that animations ask for.</summary>
    protected CharacterAnimationSoundController? AnimationSound { get; set; }

    /// <summary>Greets at once and then every now and again.</summary>
    public virtual void PlayCharStore(bool disableRandomSound)
    {
        if (_isPosing || !CharAnimator.Exists())
            return;

        if (AnimationSound.Exists())
        {
            AnimationSound.SetVolume(1);
            if (disableRandomSound)
                AnimationSound.DisableFirstSound();
        }

        if (IsUsable)
            CharAnimator.Speed = 1;

        PlayState(ReactionStoreAnimParam, LobbyLayerIndex, time: null);
        if (!SceneObject.ActiveInHierarchy)
            return;

        SetLobbySoundStatus(true);
        _isPosing = true;
        _storeRoutine = StartRoutine(RandomReaction());
    }

    public virtual void ForcePlayCharStore()
    {
        if (!CharAnimator.Exists())
            return;

        StopStoreRoutine();
        PlayCharStore(disableRandomSound: false);
    }

    /// <summary>Freezes the animal.</summary>
    public virtual void StopCharStore()
    {
        if (!CharAnimator.Exists())
            return;

        StopStoreRoutine();
        SetLobbySoundStatus(false);
        if (!IsUsable)
            return;

        PlayState(IdleStoreParam, LobbyLayerIndex);
        CharAnimator.Speed = 0;
    }

    /// <summary>Lives on without being heard, as one of several animals among which a player looks around.</summary>
    /// <param name="pace">Differs a little from animal to animal, lest they breathe as one.</param>
    public void RestCharStore(float pace)
    {
        StopCharStore();
        if (IsUsable)
            CharAnimator!.Speed = pace;
    }

    public virtual void PlayCharVictory()
    {
        SetInteger(VictoryComplexityParam, VictoryComplexity);
        PlayState(VictoryParam, VictoryLayerIndex, time: null);
    }

    public void SetLobbySoundStatus(bool status)
    {
        if (AnimationSound.Exists())
            AnimationSound.IsLobbyEnabled = status;
    }

    /// <summary>Call it before a menu takes its animal away.</summary>
    public void ForceStopLobbySounds()
    {
        if (!AnimationSound.Exists())
            return;

        AnimationSound.IsLobbyEnabled = false;
        AnimationSound.ForceStopIdleSound();
        AnimationSound.ForceStopLobbyReactionSound();
    }

    /// <summary>How often the animal greets: <see cref="Reaction"/> with one of the three delays.</summary>
    protected virtual IEnumerable<Wait> RandomReaction() => Reaction(LobbyShortReactionDelay);

    protected IEnumerable<Wait> Reaction(float seconds)
    {
        while (true)
        {
            yield return Wait.Seconds(seconds);
            if (!SceneObject.ActiveInHierarchy)
                yield break;

            if (AnimationSound.Exists())
                AnimationSound.SetVolume(VolumeOfWaiting);

            SetTrigger(ReactionStoreParam);
        }
    }

    private void StopStoreRoutine()
    {
        _storeRoutine.Stop();
        _isPosing = false;
    }
}
