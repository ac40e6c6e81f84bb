/*
 * Blends up to four bones for each point of the body, by the distance from the point to their
 * shapes. The constructor resolves bone names to indices, with _bones running parallel to _shapes.
 * At then only reads these arrays, which matters because Sculptor calls it from a parallel loop.
 */
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>Computes skinning weights, by which bones move the vertices, from the shapes near each vertex.</summary>
internal sealed class Rigger
{
    private const float JointWidth = 0.05f;

    private readonly Shape[] _shapes;
    private readonly int[] _bones;
    private readonly int[] _parents;

    public Rigger(IReadOnlyList<Bone> bones, IReadOnlyList<Shape> shapes)
    {
        var names = bones.Select(static bone => bone.Name).ToList();
        // A bone without a known parent gets -1, which matches no index in At.
        _parents = [.. bones.Select(bone => names.IndexOf(bone.Parent))];
        _shapes = [.. shapes.Where(static shape => shape.Role == ShapeRole.Body)];
        _bones = [.. _shapes.Select(shape => Math.Max(0, names.IndexOf(shape.Bone)))];
    }

    /// <summary>
    /// The weights at a point. Only the nearest bone and its neighbours count; otherwise a hand would pull at the hip next to it.
    /// </summary>
    public BoneWeights At(System.Numerics.Vector3 point)
    {
        Span<float> distances = stackalloc float[_parents.Length];
        distances.Fill(float.MaxValue);
        var nearest = 0;
        for (var i = 0; i < _shapes.Length; i++)
        {
            var bone = _bones[i];
            distances[bone] = MathF.Min(distances[bone], _shapes[i].Distance(point));
            if (distances[bone] < distances[nearest])
                nearest = bone;
        }

        Span<(int Bone, float Weight)> chosen = stackalloc (int, float)[4];
        chosen[0] = (nearest, 1);
        var count = 1;
        for (var bone = 0; bone < distances.Length && count < 4; bone++)
        {
            if (_parents[bone] != nearest && _parents[nearest] != bone)
                continue;

            // A neighbour 0.01 farther away than the nearest bone gets 0.8, squared 0.64, and as
            // the only neighbour ends up with 99 of 255; from 0.05 on, it gets nothing.
            var weight = 1 - (distances[bone] - distances[nearest]) / JointWidth;
            if (weight > 0)
                chosen[count++] = (bone, weight * weight);
        }

        var sum = 0f;
        foreach (var (_, weight) in chosen[..count])
            sum += weight;

        var result = new BoneWeights { Bone0 = (byte)chosen[0].Bone, Bone1 = (byte)chosen[1].Bone, Bone2 = (byte)chosen[2].Bone, Bone3 = (byte)chosen[3].Bone };
        result.Weight1 = (byte)(chosen[1].Weight / sum * 255);
        result.Weight2 = (byte)(chosen[2].Weight / sum * 255);
        result.Weight3 = (byte)(chosen[3].Weight / sum * 255);
        // The nearest bone takes what rounding down leaves over, so that the sum is exactly 255.
        result.Weight0 = (byte)(255 - result.Weight1 - result.Weight2 - result.Weight3);
        return result;
    }
}
