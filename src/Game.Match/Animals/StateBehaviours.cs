/*
 * Behaviours attached to animator states, which act when a state is entered, updated or left. One
 * forwards these moments to StateBehaviourCallBacks and works out from the normalized time when a
 * clip starts again. The others act on animators directly: they set an integer, set a trigger
 * after random waits, or bring child animators into the same state. They work independently of
 * each other.
 */
using Engine.Animation;

namespace Game.Match.Animals;

/// <summary>Reports the progress of an animation state to the animal's <see cref="StateBehaviourCallBacks"/>.</summary>
public sealed partial class SMStateBehaviourCallback : AnimatorStateBehaviour
{
    private StateBehaviourCallBacks? _controller;
    private int _lastLoop;

    protected override void OnStateEnter(Animator animator, in AnimatorStateInfo state, int layer)
    {
        // Looked up once and then kept; a failed search is repeated the next time the state is
        // entered.
        if (!_controller.Exists())
            _controller = animator.GetComponentInParent<StateBehaviourCallBacks>();

        // No loop has this number, so the first update reports OnLoop even though the clip is
        // still in loop 0.
        _lastLoop = -1;
        Execute(animator, state, StateCallBackType.OnEnter);
    }

    protected override void OnStateUpdate(Animator animator, in AnimatorStateInfo state, int layer)
    {
        // The whole part of the normalized time counts finished loops: 0.4 gives 0 and 2.3 gives
        // 2. A long frame that goes from 0.9 to 2.1 reports OnLoop once, not twice.
        var loop = (int)MathF.Floor(state.NormalizedTime);
        if (loop != _lastLoop)
        {
            _lastLoop = loop;
            Execute(animator, state, StateCallBackType.OnLoop);
        }

        Execute(animator, state, StateCallBackType.Update);
    }

    protected override void OnStateExit(Animator animator, in AnimatorStateInfo state, int layer) => Execute(animator, state, StateCallBackType.OnExit);

    private void Execute(Animator animator, in AnimatorStateInfo state, StateCallBackType moment)
    {
        // Without a controller above the animator, the moments are dropped silently.
        if (_controller.Exists())
            _controller.Execute(animator, state, moment);
    }
}

/// <summary>Sets an integer parameter of the animator when a state begins or ends.</summary>
public sealed partial class SMSetInteger : AnimatorStateBehaviour
{
    /// <summary>
    /// Chooses the one moment at which the value is set: leaving the state if true, entering it if
    /// false.
    /// </summary>
    [Field] private bool _onExit;
    [Field] private string _parameter = "";
    [Field] private int _value;

    protected override void OnStateEnter(Animator animator, in AnimatorStateInfo state, int layer)
    {
        if (!_onExit)
            animator.SetInteger(_parameter, _value);
    }

    protected override void OnStateExit(Animator animator, in AnimatorStateInfo state, int layer)
    {
        if (_onExit)
            animator.SetInteger(_parameter, _value);
    }
}

/// <summary>Sets a trigger at random intervals, so that animals in the lobby move from time to time.</summary>
public sealed partial class SMRandomLobbyReaction : AnimatorStateBehaviour
{
    [Dependency] private partial RandomSource Random { get; }

    [Field] private string _parameter = "LobbyReactionTrigger";
    [Field] private float _minSeconds = 6;
    [Field] private float _maxSeconds = 14;

    private float _timeElapsed;
    private float _seconds;

    /// <summary>
    /// Entering the state discards the time counted before and draws a new wait.
    /// </summary>
    protected override void OnStateEnter(Animator animator, in AnimatorStateInfo state, int layer) =>
        (_timeElapsed, _seconds) = (0, Random.Between(_minSeconds, _maxSeconds));

    protected override void OnStateUpdate(Animator animator, in AnimatorStateInfo state, int layer)
    {
        _timeElapsed += Runtime.Current.Time.Delta;
        // With a wait of 9 seconds and frames of 0.5, the trigger is set at 9.5, not at 9. The
        // excess is dropped when the count restarts.
        if (_timeElapsed <= _seconds)
            return;

        animator.SetTrigger(_parameter);
        (_timeElapsed, _seconds) = (0, Random.Between(_minSeconds, _maxSeconds));
    }
}

/// <summary>Puts the animators of child objects into the same state as the animal, if the animator's "SyncStates" parameter is set.</summary>
public sealed partial class SMSyncAnimators : AnimatorStateBehaviour
{
    private static readonly AnimatorName SyncStates = "SyncStates";

    protected override void OnStateEnter(Animator animator, in AnimatorStateInfo state, int layer)
    {
        // Read only on entry, so setting the parameter later has no effect until a state with this
        // behaviour is entered again.
        if (!animator.GetBool(SyncStates))
            return;

        foreach (var other in animator.GetComponentsInChildren<Animator>())
        {
            // The search can return the animator itself, which must not restart the state that it
            // is just entering. The others join at the same fraction of their clip: 0.25 is 0.5
            // seconds into a clip of 2 seconds.
            if (other != animator)
                other.Play(state.FullPathHash, layer, state.NormalizedTime);
        }
    }
}
