namespace Engine.Animation;

internal sealed partial class LayerPlayback
{
    private enum Moment { Enter, Update, Exit }

    private void Advance(StatePlayback playback, float seconds)
    {
        if (playback.State is not { } state)
            return;

        playback.Time += seconds * SpeedOf(state) / LengthOf(state);
        if (Weight > 0)
            CallEvents(playback, state);

        if (playback.State != state)
            return;

        playback.Before = playback.Time;
        if (playback.IsAnnounced)
            Tell(Moment.Update, state, playback.Time);
    }

    /// <summary>Calls the events of the heaviest clip. The others of a blend mostly have the same, such as the steps of a run.</summary>
    private void CallEvents(StatePlayback playback, AnimatorState state)
    {
        if (state.Clips.Length == 0)
            return;

        var (before, now, point) = (playback.Before, playback.Time, FindHeaviest(state));
        var clip = _animator.Bind(point.Clip).Clip;
        foreach (var call in clip.Events)
        {
            if (!clip.Passes(call.Time, ClipTime(point, before), ClipTime(point, now)))
                continue;

            _animator.Call(call, Describe(state, now));
            if (playback.State != state || playback.Time != now)
                return;
        }
    }

    private BlendPoint FindHeaviest(AnimatorState state)
    {
        if (state.Clips.Length == 1)
            return state.Clips[0];

        Span<float> weights = stackalloc float[state.Clips.Length];
        Weigh(state, weights);
        var heaviest = 0;
        for (var i = 1; i < weights.Length; i++)
        {
            if (weights[i] > weights[heaviest])
                heaviest = i;
        }

        return state.Clips[heaviest];
    }

    private void FollowTransitions()
    {
        var active = IsFading ? _next : _current;
        if (active.State is not { } state)
            return;

        foreach (var transition in Layer.FromAny)
        {
            // A transition to the state that already plays needs a trigger; without one it would restart the state every frame.
            if ((transition.Target != state || _animator.HasTrigger(transition)) && Follow(transition, active))
                return;
        }

        foreach (var transition in state.Transitions)
        {
            if (Follow(transition, active))
                return;
        }
    }

    private bool Follow(AnimatorTransition transition, StatePlayback from)
    {
        if (transition.ExitTime is { } exit && !HasPassed(from, exit))
            return false;

        if (!_animator.Meets(transition.Conditions))
            return false;

        _animator.UseTriggers(transition.Conditions);
        CrossFade(transition.Target, transition.Fade, transition.Offset);
        return true;
    }

    /// <summary>
    /// Whether the exit time has passed. Backwards playback counts from the end; in a loop, an exit before the end counts anew in each lap.
    /// </summary>
    private bool HasPassed(StatePlayback playback, float exit)
    {
        var time = SpeedOf(playback.State!) < 0 ? 1 - playback.Time : playback.Time;
        return time >= exit && (exit >= 1 || !Loops(playback.State!) || time % 1 >= exit);
    }

    private void Leave(StatePlayback playback)
    {
        if (playback is { IsAnnounced: true, State: { } state })
            _departures.Add((state, playback.Time));

        playback.IsAnnounced = false;
    }

    /// <summary>Notifies behaviours of the states that were left since the last call, then of those that were entered.</summary>
    private void Announce()
    {
        for (var i = 0; i < _departures.Count; i++)
        {
            var (state, time) = _departures[i];
            Tell(Moment.Exit, state, time);
        }

        _departures.Clear();
        Announce(_current);
        if (IsFading)
            Announce(_next);
    }

    private void Announce(StatePlayback playback)
    {
        if (playback.IsAnnounced || playback.State is not { } state)
            return;

        playback.IsAnnounced = true;
        Tell(Moment.Enter, state, playback.Time);
    }

    /// <summary>Calls the behaviours of a state. An exception in one of them is logged, so that the model keeps moving.</summary>
    private void Tell(Moment moment, AnimatorState state, double time)
    {
        if (!_behaviours.TryGetValue(state, out var behaviours))
            return;

        var info = Describe(state, time);
        foreach (var behaviour in behaviours)
        {
            try
            {
                if (moment == Moment.Enter)
                    behaviour.OnStateEnter(_animator, info, _index);
                else if (moment == Moment.Update)
                    behaviour.OnStateUpdate(_animator, info, _index);
                else
                    behaviour.OnStateExit(_animator, info, _index);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }
}
