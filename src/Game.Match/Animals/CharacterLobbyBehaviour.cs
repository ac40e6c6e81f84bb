/*
 * Makes a menu animal greet after a random number of idle loops. The animator's state behaviour
 * measures the loops and calls IdleCheck on the lobby component, which fires the trigger and draws
 * the next number. It also forwards enter, loop and exit moments to the events wired up in the
 * lobby component.
 */
using Engine.Animation;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Makes an animal in a menu greet after some idle cycles, unless another component controls its greetings.</summary>
public sealed partial class CharacterLobbyBehaviour : Behaviour
{
    private static readonly AnimatorName Reaction = "LobbyReactionTrigger";

    [Dependency] private partial RandomSource Random { get; }

    /// <summary>Whether the animal never greets.</summary>
    [Field] public bool IdleOnly { get; set; }

    /// <summary>
    /// Limits for the random number of idle loops, passed to Random.Range.
    /// </summary>
    [Field] private int _minTimes = 3;
    [Field] private int _maxTimes = 8;
    [Field] private List<AnimatorStateEvent> _stateEvents = [];

    /// <summary>Number of idle cycles before the next greeting.</summary>
    public int LobbyIdleTimes { get; private set; } = 1;

    public void SetupIdleCycles() => LobbyIdleTimes = Random.Range(_minTimes, _maxTimes);

    /// <summary>
    /// If it returns early, LobbyIdleTimes is unchanged, so the question comes again with each
    /// further loop.
    /// </summary>
    public void IdleCheck(Animator animator)
    {
        // A running greeting routine in a parent takes precedence; otherwise both would fire the
        // same trigger.
        if (IdleOnly || GetComponentInParent<CharacterLobbyAnimation>() is { ReactsByItself: true })
            return;

        animator.SetTrigger(Reaction);
        SetupIdleCycles();
    }

    internal void Raise(in AnimatorStateInfo state, StateCallBackType moment)
    {
        foreach (var wired in _stateEvents)
        {
            if (wired.StateCallBack == moment && state.IsName(wired.StateName))
                wired.OnEvent.Invoke();
        }
    }

    protected override void Start() => SetupIdleCycles();
}

/// <summary>Counts the idle cycles of an animal in a menu.</summary>
public sealed partial class SMCharacterLobbyBehaviour : AnimatorStateBehaviour
{
    private CharacterLobbyBehaviour? _lobby;
    private float _seconds;
    private int _lastLoop;

    protected override void OnStateEnter(Animator animator, in AnimatorStateInfo state, int layer)
    {
        // Kept between states and searched for again only if missing or destroyed.
        if (!_lobby.Exists())
            _lobby = animator.GetComponentInParent<CharacterLobbyBehaviour>();

        (_seconds, _lastLoop) = (0, -1);
        if (!_lobby.Exists())
            return;

        // Draws a new number for greetings started elsewhere too.
        if (state.IsName("LobbyReaction"))
            _lobby.SetupIdleCycles();

        _lobby.Raise(state, StateCallBackType.OnEnter);
    }

    protected override void OnStateUpdate(Animator animator, in AnimatorStateInfo state, int layer)
    {
        if (!_lobby.Exists())
            return;

        // Whole loops since entry, with a minimum length against division by zero. For a 2-second
        // clip and LobbyIdleTimes 3, the greeting is due after 6 seconds.
        var loop = (int)(_seconds / MathF.Max(state.Length, 0.01f));
        _seconds += Runtime.Current.Time.Delta;
        // Lets each loop number through once. As entry sets -1, the first update already counts as
        // loop 0 and raises OnLoop.
        if (loop == _lastLoop)
            return;

        _lastLoop = loop;
        if (loop >= _lobby.LobbyIdleTimes && state.IsName("LobbyIdle"))
            _lobby.IdleCheck(animator);

        _lobby.Raise(state, StateCallBackType.OnLoop);
    }

    protected override void OnStateExit(Animator animator, in AnimatorStateInfo state, int layer)
    {
        if (_lobby.Exists())
            _lobby.Raise(state, StateCallBackType.OnExit);
    }
}
