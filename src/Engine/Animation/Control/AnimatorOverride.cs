namespace Engine.Animation;

/// <summary>A controller that follows the plan of another one with some clips of its own.</summary>
public sealed class AnimatorOverride : AnimatorController
{
    private readonly AnimatorController _plan;
    private readonly Dictionary<AnimationClip, AnimationClip> _clips;

    public AnimatorOverride(AnimatorController plan, Dictionary<AnimationClip, AnimationClip> clips)
    {
        _plan = plan;
        _clips = clips;
        Parameters = plan.Parameters;
        Layers = plan.Layers;
    }

    public override AnimationClip Resolve(AnimationClip clip) =>
        _clips.TryGetValue(clip, out var other) && other.Exists() ? other : _plan.Resolve(clip);
}
