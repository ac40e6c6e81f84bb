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

    /// <summary>Computes the weight of each clip at a place between them; the weights add up to 1.</summary>
    internal void Weigh(Vector2 place, Span<float> weights)
    {
        var sum = 0f;
        for (var i = 0; i < Clips.Length; i++)
        {
            var weight = 1f;
            for (var j = 0; j < Clips.Length; j++)
            {
                var way = Clips[j].At - Clips[i].At;
                if (i != j && way != Vector2.Zero)
                    weight = MathF.Min(weight, 1 - Vector2.Dot(place - Clips[i].At, way) / way.LengthSquared());
            }

            weights[i] = MathF.Max(weight, 0);
            sum += weights[i];
        }

        for (var i = 0; i < Clips.Length; i++)
            weights[i] = sum > 0 ? weights[i] / sum : 1f / Clips.Length;
    }
}
