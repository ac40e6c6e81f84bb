/*
 * Moves one layer's states forward in time and turns them into bone poses. Step advances the
 * playing states, ends a finished fade, follows transitions and last notifies behaviours; Pose
 * blends the clips of the same states and lays them over the rig. _current is the state that plays
 * or fades out, and _next counts only while IsFading is true. An interrupted fade goes on from a
 * frozen pose, so two playbacks are enough for any chain of fades.
 */
using System.Numerics;

namespace Engine.Animation;

/// <summary>One layer of one animator: the state that plays, and the state that it fades to.</summary>
internal sealed partial class LayerPlayback
{
    private readonly Animator _animator;
    private readonly int _index;
    private readonly bool[] _mask;
    private readonly Dictionary<AnimatorState, AnimatorStateBehaviour[]> _behaviours = [];
    private readonly List<(AnimatorState State, double Time)> _departures = new(4);
    private readonly PoseMix _mix = new();
    private StatePlayback _current = new();
    private StatePlayback _next = new();
    private PoseMix? _frozen;
    private bool _fadesFromFrozen;
    private float _fade;
    private float _fadeLength;

    public LayerPlayback(Animator animator, AnimatorLayer layer, int index, bool[] mask)
    {
        _animator = animator;
        _index = index;
        _mask = mask;
        Layer = layer;
        foreach (var state in layer.States)
        {
            if (state.Behaviours.Length > 0)
                _behaviours.Add(state, Array.ConvertAll(state.Behaviours, static original => new CopyContext().Record(original)));
        }

        Restart();
    }

    public AnimatorLayer Layer { get; }
    public float Weight { get; set; }
    public bool IsFading { get; private set; }
    public AnimatorStateInfo Current => Describe(_current.State, _current.Time);

    /// <summary>The number of clips that the layer's states play at the moment.</summary>
    public int ClipCount => CountClips(_current.State) + (IsFading ? CountClips(_next.State) : 0);

    /// <summary>Plays the first state and forgets all others.</summary>
    public void Restart()
    {
        Weight = Layer.Weight;
        (IsFading, _fadesFromFrozen) = (false, false);
        // Drops the exit notices that still wait; the states that play now get none either.
        _departures.Clear();
        _current.Enter(Layer.States.FirstOrDefault(), 0);
    }

    /// <param name="time">The normalised time to start at; null does not restart a state that already plays.</param>
    public void Play(AnimatorState state, float? time)
    {
        if (time == null && (IsFading ? _next.State : _current.State) == state)
            return;

        // Leave must come before Enter, which overwrites the state and its IsAnnounced mark;
        // otherwise the exit notice would be lost.
        Leave(_current);
        if (IsFading)
            Leave(_next);

        IsFading = false;
        _current.Enter(state, time ?? 0);
    }

    public void CrossFade(AnimatorState state, float seconds, float time)
    {
        if (seconds <= 0)
        {
            Play(state, time);
            return;
        }

        if (IsFading)
            Freeze();

        _next.Enter(state, time);
        IsFading = true;
        _fade = 0;
        _fadeLength = seconds;
    }

    public void Step(float seconds)
    {
        // Events called in here may start or end a fade, so IsFading is read anew after each
        // advance.
        Advance(_current, seconds);
        if (IsFading)
            Advance(_next, seconds);

        // The absolute value lets a fade finish in backwards playback too.
        _fade += MathF.Abs(seconds);
        if (IsFading && _fade >= _fadeLength)
            Arrive();

        if (_animator.Speed != 0)
            FollowTransitions();

        Announce();
    }

    public void Pose(BoneRig rig)
    {
        if (Weight <= 0)
            return;

        _mix.Clear();
        AddPoses(_mix);
        _mix.LayOver(rig, Weight, Layer.Mode, _mask);
    }

    private void AddPoses(PoseMix mix)
    {
        var share = !IsFading ? 0 : _fade / _fadeLength;
        // Eases the fade at both ends: a quarter of the way gives 0.0625 * 2.5, about 0.16, and
        // half of it gives 0.5.
        share = share * share * (3 - 2 * share);
        if (IsFading && _fadesFromFrozen)
            mix.Add(_frozen!, 1 - share);
        else
            AddClips(mix, _current, 1 - share);

        if (IsFading)
            AddClips(mix, _next, share);
    }

    private void AddClips(PoseMix mix, StatePlayback playback, float weight)
    {
        if (playback.State is not { Clips.Length: > 0 } state || weight <= 0)
            return;

        Span<float> weights = stackalloc float[state.Clips.Length];
        Weigh(state, weights);
        for (var i = 0; i < weights.Length; i++)
        {
            if (weights[i] <= 0)
                continue;

            var binding = _animator.Bind(state.Clips[i].Clip);
            mix.Add(binding, binding.Clip.Wrap(ClipTime(state.Clips[i], playback.Time)), weight * weights[i]);
        }
    }

    /// <summary>Stores the present blend as the pose from which a new fade starts.</summary>
    private void Freeze()
    {
        // The order matters: AddPoses may still read the old _frozen, so the blend is built in
        // _mix before _frozen is overwritten. Arrive makes the former target _current and clears
        // _fadesFromFrozen, so that mark is set last.
        _mix.Clear();
        AddPoses(_mix);
        _frozen ??= new PoseMix();
        _frozen.Clear();
        _frozen.Add(_mix, 1);
        Arrive();
        _fadesFromFrozen = true;
    }

    private void Arrive()
    {
        // The swap reuses both objects; the old state stays in _next, where it is ignored until
        // the next Enter.
        Leave(_current);
        (_current, _next) = (_next, _current);
        IsFading = false;
        _fadesFromFrozen = false;
    }

    private void Weigh(AnimatorState state, Span<float> weights) =>
        state.Weigh(new Vector2(_animator.Value(state.BlendX), _animator.Value(state.BlendY)), weights);

    /// <summary>
    /// A clip with negative speed runs from its end: state time 0.25 is place 0.75 in the clip.
    /// </summary>
    private static double ClipTime(BlendPoint point, double time) => point.Speed < 0 ? 1 - time : time;

    private static int CountClips(AnimatorState? state) => state?.Clips.Length > 0 ? 1 : 0;

    /// <summary>Seconds of one loop: the mean of the clips' lengths by their weights.</summary>
    private float LengthOf(AnimatorState state)
    {
        if (state.Clips.Length == 0)
            return 1;

        Span<float> weights = stackalloc float[state.Clips.Length];
        Weigh(state, weights);
        // Each length is divided by the clip's speed: 3 seconds at speed 2 and 1 second at speed
        // 1, with weights of 0.5 each, give 0.75 + 0.5 = 1.25. The lower bounds keep this division
        // and the one in Advance away from zero.
        var length = 0f;
        for (var i = 0; i < weights.Length; i++)
            length += weights[i] * _animator.Bind(state.Clips[i].Clip).Clip.Length / MathF.Max(MathF.Abs(state.Clips[i].Speed), 0.001f);

        return MathF.Max(length, 0.001f);
    }

    /// <summary>
    /// A negative SpeedParameter means that no parameter scales the speed.
    /// </summary>
    private float SpeedOf(AnimatorState state) => state.SpeedParameter < 0 ? state.Speed : state.Speed * _animator.Value(state.SpeedParameter);

    private bool Loops(AnimatorState state) => state.Clips.Length > 0 && _animator.Bind(state.Clips[0].Clip).Clip.Loops;

    private AnimatorStateInfo Describe(AnimatorState? state, double time) =>
        state == null ? default : new AnimatorStateInfo(state.ShortHash, state.FullHash, (float)time, LengthOf(state), SpeedOf(state), Loops(state));
}
