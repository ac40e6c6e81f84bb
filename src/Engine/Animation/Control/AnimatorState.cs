using System.Numerics;

namespace Engine.Animation;

/// <summary>A state of a layer: it plays one clip, a blend of several, or nothing.</summary>
public sealed class AnimatorState
{
    public AnimatorState(string layer, string name)
    {
        Name = name;
        ShortHash = Animator.HashOf(name);
        FullHash = Animator.HashOf($"{layer}.{name}");
    }

    public string Name { get; }
    public int ShortHash { get; }

    /// <summary>The hash of "Layer.State".</summary>
    public int FullHash { get; }

    /// <summary>The clips that the state blends by their places; a state without clips leaves the pose of the lower layers as it is.</summary>
    public BlendPoint[] Clips { get; set; } = [];

    /// <summary>Indices of the parameters that choose between the clips; -1 for none.</summary>
    public int BlendX { get; set; } = -1;
    public int BlendY { get; set; } = -1;

    public float Speed { get; set; } = 1;

    /// <summary>Index of the parameter that multiplies the speed; -1 for none.</summary>
    public int SpeedParameter { get; set; } = -1;

    public AnimatorTransition[] Transitions { get; set; } = [];

    /// <summary>The originals; every animator works with its own copies.</summary>
    public AnimatorStateBehaviour[] Behaviours { get; set; } = [];

    /// <summary>Computes the weight of each clip at a place between them (gradient band interpolation); the weights add up to 1.</summary>
    internal void Weigh(Vector2 place, Span<float> weights)
    {
        var (sum, goal) = (0f, Describe(place));
        for (var i = 0; i < Clips.Length; i++)
        {
            var (weight, from) = (1f, Describe(Clips[i].At));
            for (var j = 0; j < Clips.Length; j++)
            {
                var way = Subtract(Describe(Clips[j].At), from);
                if (i != j && way != Vector3.Zero)
                    weight = MathF.Min(weight, 1 - Vector3.Dot(Subtract(goal, from), way) / way.LengthSquared());
            }

            weights[i] = MathF.Max(weight, 0);
            sum += weights[i];
        }

        for (var i = 0; i < Clips.Length; i++)
            weights[i] = sum > 0 ? weights[i] / sum : 1f / Clips.Length;
    }

    /// <summary>
    /// Splits a place into its direction (X, Y) and its distance from the centre (Z). They count separately, so that a clip in the centre
    /// has no part in full movement between two directions. With only one parameter, the places are on a line and have no distance.
    /// </summary>
    private Vector3 Describe(Vector2 place) =>
        BlendY < 0 ? new Vector3(place.X, 0, 1) : place == Vector2.Zero ? Vector3.Zero : new Vector3(Vector2.Normalize(place), place.Length());

    /// <remarks>The centre has no direction, so only the distance differs.</remarks>
    private static Vector3 Subtract(Vector3 to, Vector3 from) => to.Z == 0 || from.Z == 0 ? new Vector3(0, 0, to.Z - from.Z) : to - from;
}
