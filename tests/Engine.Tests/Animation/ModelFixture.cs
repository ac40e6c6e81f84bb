using System.Numerics;
using Engine.Animation;

namespace Engine.Tests.Animation;

/// <summary>Creates small models and the clips that move them.</summary>
internal static class ModelFixture
{
    /// <summary>An object with an arm of two bones; the lower one hangs a unit below the upper one.</summary>
    public static Animator CreateModel(AnimatorController controller)
    {
        var model = new SceneObject("Model");
        var upper = new SceneObject("Upper", model);
        new SceneObject("Lower", upper).Transform.LocalPosition = new Vector3(0, -1, 0);
        var animator = model.AddComponent<Animator>();
        animator.Controller = controller;
        return animator;
    }

    /// <summary>Moves one bone along X from one place to another.</summary>
    public static AnimationClip Slide(string bone, float from, float to, float length = 1, bool loops = false, params ClipEvent[] events) => new()
    {
        Length = length,
        Loops = loops,
        Events = events,
        Bones = [new BoneTrack(bone, [BonePose.Rest with { Move = new Vector3(from, 0, 0) }, BonePose.Rest with { Move = new Vector3(to, 0, 0) }])],
    };

    public static AnimatorState State(string name, AnimationClip? clip, params AnimatorTransition[] transitions) =>
        new("Base", name) { Clips = clip.Exists() ? [new BlendPoint(clip)] : [], Transitions = transitions };

    public static float Place(this Animator animator, string bone) => animator.Transform.FindDeep(bone)!.LocalPosition.X;
}
