namespace Engine.Animation;

/// <summary>A controller that uses the states of another controller and replaces some of its clips.</summary>
public sealed partial class AnimatorOverride(AnimatorController plan, Dictionary<AnimationClip, AnimationClip> clips) : AnimatorController
{
    private AnimatorController _plan = plan;
    private Dictionary<AnimationClip, AnimationClip> _clips = clips;

    public override AnimatorParameter[] Parameters => _plan.Parameters;
    public override AnimatorLayer[] Layers => _plan.Layers;

    public override int FindParameter(int hash) => _plan.FindParameter(hash);

    public override AnimationClip Resolve(AnimationClip clip) => _clips.TryGetValue(clip, out var own) && own.Exists() ? own : _plan.Resolve(clip);

    /// <summary>The same replaced clips on another controller.</summary>
    internal AnimatorOverride On(AnimatorController plan) => new(plan, _clips);

    protected internal override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        var other = (AnimatorOverride)source;
        (_plan, _clips) = (other._plan, other._clips);
    }
}
