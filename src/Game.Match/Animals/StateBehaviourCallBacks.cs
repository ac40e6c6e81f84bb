using Engine.Animation;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Moments of an animation state at which sounds and events can be triggered.</summary>
public enum StateCallBackType
{
    OnEnter,

    /// <summary>Each time the clip starts, including the first time.</summary>
    OnLoop,
    Update,
    OnExit,
}

/// <summary>Plays sounds and raises events when an animal's animator enters, repeats or leaves certain states.</summary>
public sealed partial class StateBehaviourCallBacks : Behaviour
{
    private const string LobbyPrefix = "Lobby";

    private static readonly AnimatorStateSound[] UsualSounds =
    [
        new("VictoryStart", StateCallBackType.OnLoop, SoundType.CharacterVOVictoryPose),
        new("LobbyReaction", StateCallBackType.OnEnter, SoundType.CharacterVOCharSelect),
        new("LobbyReaction", StateCallBackType.OnExit, SoundType.CharacterVOCharSelectStop),
        new("LobbyIdle", StateCallBackType.OnLoop, SoundType.CharacterVOLobbyStartIdle),
        new("LobbyIdle", StateCallBackType.OnExit, SoundType.CharacterVOLobbyStopIdle),
    ];

    [Field] private List<AnimatorStateEvent> _stateEvents = [];

    /// <summary>Sounds of this animal. They replace the usual sounds for the same moment.</summary>
    [Field] private List<AnimatorStateSound> _stateSounds = [];

    private CharacterAnimationSoundController? _soundController;

    /// <summary>Raises the events of a moment and plays its sounds. A paused animal makes no sounds.</summary>
    internal void Execute(Animator animator, in AnimatorStateInfo state, StateCallBackType moment)
    {
        foreach (var wired in _stateEvents)
        {
            if (wired.StateCallBack == moment && state.IsName(wired.StateName))
                wired.OnEvent.Invoke();
        }

        if (animator.Speed <= 0 || !Play(_stateSounds, state, moment))
            return;

        Play(UsualSounds, state, moment);
    }

    protected override void Start() => _soundController = GetComponentInParent<CharacterAnimationSoundController>();

    /// <returns>True if there is no sound for this moment.</returns>
    private bool Play(IReadOnlyList<AnimatorStateSound> sounds, in AnimatorStateInfo state, StateCallBackType moment)
    {
        // This runs in every frame, and enumerating a list through its interface would allocate memory.
        var isSilent = true;
        for (var i = 0; i < sounds.Count; i++)
        {
            var sound = sounds[i];
            if (sound.StateCallBack != moment || !state.IsName(sound.StateName))
                continue;

            isSilent = false;
            if (sound.Delay > 0)
                StartRoutine(PlayLater(sound));
            else
                Play(sound);
        }

        return isSilent;
    }

    private IEnumerable<Wait> PlayLater(AnimatorStateSound sound)
    {
        yield return Wait.Seconds(sound.Delay);
        Play(sound);
    }

    private void Play(AnimatorStateSound sound)
    {
        if (_soundController.Exists() && (_soundController.IsLobbyEnabled || !sound.StateName.StartsWith(LobbyPrefix, StringComparison.OrdinalIgnoreCase)))
            _soundController.ExecuteSoundEvent(sound.Sound);
    }
}

/// <summary>Event that is raised at a certain moment of a state.</summary>
public sealed partial class AnimatorStateEvent
{
    [Field] public string StateName { get; private set; } = "";
    [Field] public StateCallBackType StateCallBack { get; private set; }
    [Field] public ObjectEvent OnEvent { get; private set; } = new();
}

/// <summary>Sound that is played at a certain moment of a state.</summary>
public sealed partial class AnimatorStateSound
{
    public AnimatorStateSound()
    {
    }

    internal AnimatorStateSound(string stateName, StateCallBackType moment, SoundType sound) => (StateName, StateCallBack, Sound) = (stateName, moment, sound);

    [Field] public string StateName { get; private set; } = "";
    [Field] public StateCallBackType StateCallBack { get; private set; }

    /// <summary>Seconds from the moment until the sound plays.</summary>
    [Field] public float Delay { get; private set; }
    [Field] public SoundType Sound { get; private set; }
}
