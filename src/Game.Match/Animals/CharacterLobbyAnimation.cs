namespace Game.Match.Animals;

/// <summary>Animates an animal in menus, where it plays a greeting from time to time.</summary>
public abstract partial class CharacterLobbyAnimation : CharacterAnimation
{
    protected const float LobbyShortReactionDelay = 10;
    protected const float LobbyMidReactionDelay = 15;
    protected const float LobbyLongReactionDelay = 30;

    /// <summary>Volume of greetings that the player did not ask for: 5 dB lower.</summary>
    private const float VolumeOfWaiting = 0.56f;

    /// <summary>Seconds between two such greetings that are heard. Those between them are only seen.</summary>
    private const float SecondsBetweenCalls = 30;

    /// <summary>Above 0 if the animal celebrates with the "VictoryOwn" state of its own animation controller.</summary>
    [Field] protected int VictoryComplexity { get; private set; }

    private Routine _storeRoutine;
    private bool _isPosing;

    /// <summary>True while a routine of this component decides when the animal greets.</summary>
    public bool ReactsByItself => _storeRoutine.IsRunning;

    /// <summary>Plays the sounds of animations.</summary>
    protected CharacterAnimationSoundController? AnimationSound { get; set; }

    /// <summary>Greets at once, and then from time to time.</summary>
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

    /// <summary>Stops the greetings and returns to the idle animation.</summary>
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

    /// <summary>Keeps the animal animated but silent, for screens that show several animals at once.</summary>
    /// <param name="pace">Animation speed. It differs slightly for each animal, so that they do not breathe in sync.</param>
    public virtual void RestCharStore(float pace)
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

    /// <summary>Stops all sounds of the animal. Call it before a menu removes the animal.</summary>
    public void ForceStopLobbySounds()
    {
        if (!AnimationSound.Exists())
            return;

        AnimationSound.IsLobbyEnabled = false;
        AnimationSound.ForceStopIdleSound();
        AnimationSound.ForceStopLobbyReactionSound();
    }

    /// <summary>Plays greetings at intervals. Derived classes select one of the three delays for <see cref="Reaction"/>.</summary>
    protected virtual IEnumerable<Wait> RandomReaction() => Reaction(LobbyShortReactionDelay);

    protected IEnumerable<Wait> Reaction(float seconds)
    {
        for (var quiet = seconds; ; quiet = quiet < SecondsBetweenCalls ? quiet + seconds : seconds)
        {
            yield return Wait.Seconds(seconds);
            if (!SceneObject.ActiveInHierarchy)
                yield break;

            if (AnimationSound.Exists())
                AnimationSound.SetVolume(quiet < SecondsBetweenCalls ? 0 : VolumeOfWaiting);

            SetTrigger(ReactionStoreParam);
        }
    }

    private void StopStoreRoutine()
    {
        _storeRoutine.Stop();
        _isPosing = false;
    }
}
