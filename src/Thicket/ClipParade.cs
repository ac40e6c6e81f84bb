using System.Numerics;
using Engine.Animation;
using Engine.Sculpting;

namespace Thicket;

/// <summary>Shows a clip at eight moments at once, each on another animal.</summary>
internal static class ClipParade
{
    private const float Distance = 1.5f;

    private static readonly string[] Animals = ["Lion", "Elephant", "Frog", "Crocodile", "Fox", "Penguin", "Owl", "Rhino"];

    /// <summary>Lines the animals up in two rows, and tells the space that they take.</summary>
    public static Bounds Create(AnimationClip clip)
    {
        var controller = Repeat(clip);
        for (var i = 0; i < Animals.Length; i++)
        {
            var animal = AssetDatabase.Current.Load<Model>(Animals[i])!.Create();
            animal.Transform.SetPose(new Vector3((i % 4 - 1.5f) * Distance, 0, (0.5f - i / 4) * Distance * 1.3f), Rotation.Yaw(205));
            var animator = animal.AddComponent<Animator>();
            animator.Controller = controller;
            animator.Play(Animator.HashOf(clip.Name), time: i / (float)Animals.Length);
        }

        return new Bounds(new Vector3(0, 0.8f, 0), new Vector3(1.8f, 0.8f, 1));
    }

    /// <summary>Plays one clip again and again, in a state of its name.</summary>
    public static AnimatorController Repeat(AnimationClip clip)
    {
        var state = new AnimatorState("Parade", clip.Name) { Clips = [new BlendPoint(clip)] };
        state.Transitions = clip.Loops ? [] : [new AnimatorTransition(state) { ExitTime = 1, Fade = 0 }];
        return new AnimatorController { Layers = [new AnimatorLayer("Parade") { States = [state] }] };
    }
}
