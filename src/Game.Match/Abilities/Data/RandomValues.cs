using System.Numerics;

namespace Game.Match.Abilities;

// Each program draws its own numbers, anew with every reading: they must not decide where anything goes.

/// <summary>Any number between two others, both included.</summary>
public sealed partial class RandomFloatNode() : PairNode<float, float, float>(
    static (least, most) => least + (most - least) * (float)Runtime.Current.Random.NextDouble());

/// <summary>Any direction on the ground.</summary>
public sealed partial class RandomDirectionVector3Node : ComputedDataNode<Vector3>
{
    protected override Vector3 Compute(IAbilityInstance abilityInstance)
    {
        var (sin, cos) = MathF.SinCos((float)(Runtime.Current.Random.NextDouble() * Math.Tau));
        return new Vector3(cos, 0, sin);
    }
}
