using System.Numerics;
using Engine.Animation;
using Engine.Sculpting;

namespace Thicket.Views;

/// <summary>Shows eight moments of a clip at once, each on another animal.</summary>
internal static partial class ClipParade
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const float Distance = 1.5f;

    private static readonly string[] Animals = ["Lion", "Elephant", "Frog", "Crocodile", "Fox", "Penguin", "Owl", "Rhino"];

    /// <summary>Places the animals in two rows and returns their bounds. None if the clip does not exist.</summary>
    /// <param name="name">The name of a clip, such as "Run". "Crab.Run" shows it on one animal only.</param>
    public static Bounds? Show(string name)
    {
        var dot = name.IndexOf('.');
        if (Assets.Load<AnimationClip>(name[(dot + 1)..]) is not { } clip)
            return null;

        var animals = Animals;
        if (dot > 0)
            Array.Fill(animals = new string[Animals.Length], name[..dot]);

        for (var i = 0; i < animals.Length; i++)
        {
            if (Assets.Load<Model>(animals[i]) is not { } model)
                return null;

            var animal = model.Create();
            animal.Transform.SetPose(new Vector3((i % 4 - 1.5f) * Distance, 0, (0.5f - i / 4) * Distance * 1.3f), Rotation.Yaw(205));
            var animator = animal.AddComponent<Animator>();
            animator.Controller = Repeat(model, clip);
            animator.Play(Animator.HashOf(clip.Name), time: i / (float)animals.Length);
        }

        return new Bounds(new Vector3(0, 0.8f, 0), new Vector3(1.8f, 0.8f, 1));
    }

    /// <summary>Repeats a clip, or the animal's own version of it, in a state of the same name.</summary>
    public static AnimatorController Repeat(Model animal, AnimationClip clip)
    {
        var name = clip.Name;
        if (animal.Moves.Exists())
            clip = animal.Moves.Resolve(clip);

        var state = new AnimatorState("Parade", name) { Clips = [new BlendPoint(clip)] };
        state.Transitions = clip.Loops ? [] : [new AnimatorTransition(state) { ExitTime = 1, Fade = 0 }];
        return new AnimatorController { Layers = [new AnimatorLayer("Parade") { States = [state] }] };
    }
}
