/*
 * Blends the motion clips that have weight into one mix and lays it over the target's bones. If
 * the target has an animator, the mix goes into that animator's rig; otherwise the track makes a
 * rig on first use and keeps it.
 */
namespace Engine.Animation;

/// <summary>Plays clips on a model, on top of its animator.</summary>
public sealed partial class AnimationTrack : TimelineTrack
{
    private readonly PoseMix _mix = new();
    private readonly Dictionary<AnimationClip, ClipBinding> _bindings = [];
    private BoneRig? _ownRig;

    public override bool Accepts(TimelineClip clip) => clip is MotionClip;

    protected internal override bool Holds => true;

    protected internal override void Mix(TimelineDirector director, EngineObject? target)
    {
        var root = TimelineDirector.As<Transform>(target);
        if (!root.Exists())
            return;

        var animator = root.GetComponent<Animator>();
        var rig = animator.Exists() ? animator.Rig : _ownRig ??= new BoneRig(root);
        if (!animator.Exists())
            rig.Begin();

        _mix.Clear();
        foreach (var clip in Clips)
        {
            if (clip is not MotionClip { Weight: > 0 } motion || !motion.Clip.Exists())
                continue;

            // A clip's binding is reused until it is no longer current.
            if (!_bindings.TryGetValue(motion.Clip, out var binding) || !binding.IsCurrent)
                _bindings[motion.Clip] = binding = rig.Bind(motion.Clip);

            // Turns local time into a place in the clip: 3 seconds at speed 0.5 in a clip of 2
            // seconds give 0.75.
            _mix.Add(binding, motion.Clip.Wrap(motion.LocalTime * motion.Speed / motion.Clip.Length), motion.Weight);
        }

        _mix.LayOver(rig, 1);
        rig.Apply();
    }
}
