using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Plays timelines for an animal's actions, in addition to its animation.</summary>
public sealed partial class EventTimelineLinker : GameBehaviour
{
    private static readonly AnimatorName HasAnimationCall = "HasAnimationCall";

    /// <summary>Maps the hash of an animation state to its action. The entries below have names that differ.</summary>
    private static readonly Dictionary<int, CharAction> Actions = new(
        Enum.GetValues<CharAction>().Select(static action => KeyValuePair.Create(Animator.HashOf(action.ToString()), action)))
    {
        [Animator.HashOf("DeathStart")] = CharAction.DizzyStart,
        [Animator.HashOf("EndDeath")] = CharAction.DizzyEnd,
        [Animator.HashOf("LobbyReaction")] = CharAction.HomeReaction,
        [Animator.HashOf("LobbyIdle")] = CharAction.HomeIdle,
    };

    [Field(Alias = "timelines")] private Dictionary<CharAction, TimelineDirector> _eventTimelineDictionary = [];
    [Field(Alias = "effects")] private Dictionary<EffectType, TimelineDirector> _effectTimelineDictionary = [];

    private Animator? _animator;

    /// <summary>Called when a state of the animal's animation controller starts or repeats.</summary>
    public void AnimationCall(int state)
    {
        if (!Actions.TryGetValue(state, out var action))
            return;

        EventCall(action);
        if (action is >= CharAction.FirstWeapon and <= CharAction.ThirdWeaponPos)
            EventCall(CharAction.Shooting);
    }

    protected override void StartCallback()
    {
        var animal = GetComponent<CharacterRenderer>()!;
        _animator = animal.GetComponentInChildren<Animator>();
        animal.StartInGameCallback += () => EventCall(CharAction.InGame);
        animal.MeleeStartCallback += () => EventCall(CharAction.MeleeStart);
        animal.MeleeEndCallback += () => EventCall(CharAction.MeleeEnd);
        animal.EnterVictorySequence += WatchStates;
        animal.AnimatorReset += WatchStates;
        WatchStates();
        animal.EffectCallback += effect => Play(_effectTimelineDictionary.GetValueOrDefault(effect));
        if (!animal.IsLobby)
            EventCall(CharAction.InGame);
    }

    private void WatchStates()
    {
        if (_animator.Exists())
            _animator.SetBool(HasAnimationCall, true);
    }

    private void EventCall(CharAction action) => Play(_eventTimelineDictionary.GetValueOrDefault(action));

    private static void Play(TimelineDirector? timeline)
    {
        if (!timeline.Exists())
            return;

        timeline.Stop();
        timeline.Play();
    }
}

/// <summary>Reports an animation state to the animal's <see cref="EventTimelineLinker"/>, shortly after its start and once in each loop.</summary>
/// <remarks>A state that does not loop is reported only once, although its time goes on while the next state fades in.</remarks>
public sealed partial class CharAnimationCallback : AnimatorStateBehaviour
{
    private const float ReportedShare = 0.08f;

    private static readonly AnimatorName HasAnimationCall = "HasAnimationCall";

    private int _called;

    protected override void OnStateEnter(Animator animator, in AnimatorStateInfo state, int layer) => _called = 0;

    protected override void OnStateUpdate(Animator animator, in AnimatorStateInfo state, int layer)
    {
        if (state.NormalizedTime < _called + ReportedShare || (_called > 0 && !state.Loops) || !animator.GetBool(HasAnimationCall))
            return;

        _called = (int)(state.NormalizedTime - ReportedShare) + 1;
        if (animator.GetComponentInParent<EventTimelineLinker>() is { } linker)
            linker.AnimationCall(state.ShortNameHash);
    }
}
