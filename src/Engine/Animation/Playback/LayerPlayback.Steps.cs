namespace Engine.Animation;

internal sealed partial class LayerPlayback
{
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
        if (playback.IsAnnounced && _behaviours.TryGetValue(state, out var behaviours))
        {
            foreach (var behaviour in behaviours)
                behaviour.OnStateUpdate(_animator, Describe(state, playback.Time), _index);
        }
    }

    private void CallEvents(StatePlayback playback, AnimatorState state)
    {
        var (before, now) = (playback.Before, playback.Time);
        foreach (var point in state.Clips)
        {
            var clip = _animator.Bind(point.Clip).Clip;
            if (clip.Events.Length == 0 || (state.Clips.Length > 1 && WeightOf(state, point) < 0.5f))
                continue;

            foreach (var call in clip.Events)
            {
                if (!clip.Passes(call.Time, ClipTime(point, before), ClipTime(point, now)))
                    continue;

                _animator.Call(call, Describe(state, now));
                if (playback.State != state || playback.Time != now)
                    return;
            }
        }
    }

    private float WeightOf(AnimatorState state, BlendPoint point)
    {
        Span<float> weights = stackalloc float[state.Clips.Length];
        Weigh(state, weights);
        return weights[Array.IndexOf(state.Clips, point)];
    }

    private void FollowTransitions()
    {
        var active = IsFading ? _next : _current;
        if (active.State is not { } state)
            return;

        foreach (var transition in Layer.FromAny)
        {
            // Without a trigger the way into the state that plays already would be taken every frame.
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

    /// <summary>Counts from the end for a state that plays backwards; in a loop every lap passes an early exit anew.</summary>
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

    /// <summary>Tells behaviours what was left and entered since the last time, in that order.</summary>
    private void Announce()
    {
        for (var i = 0; i < _departures.Count; i++)
        {
            var (state, time) = _departures[i];
            if (!_behaviours.TryGetValue(state, out var behaviours))
                continue;

            foreach (var behaviour in behaviours)
                behaviour.OnStateExit(_animator, Describe(state, time), _index);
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
        if (!_behaviours.TryGetValue(state, out var behaviours))
            return;

        foreach (var behaviour in behaviours)
            behaviour.OnStateEnter(_animator, Describe(state, playback.Time), _index);
    }
}
