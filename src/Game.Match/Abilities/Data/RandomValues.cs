using System.Numerics;

namespace Game.Match.Abilities;

// Server and clients draw different numbers, and a new one for each read. Use them for looks only, never for positions that matter.

/// <summary>A random number between two others, both included.</summary>
public sealed partial class RandomFloatNode() : PairNode<float, float, float>(
    static (least, most) => least + (most - least) * (float)Runtime.Current.Random.NextDouble());

/// <summary>A random horizontal direction.</summary>
public sealed partial class RandomDirectionVector3Node : ComputedDataNode<Vector3>
{
    protected override Vector3 Compute(IAbilityInstance abilityInstance)
    {
        var (sin, cos) = MathF.SinCos((float)(Runtime.Current.Random.NextDouble() * Math.Tau));
        return new Vector3(cos, 0, sin);
    }
}
