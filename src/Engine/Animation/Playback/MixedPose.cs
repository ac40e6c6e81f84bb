using System.Numerics;

namespace Engine.Animation;

/// <summary>The weighted sum of the poses that several clips give to one bone.</summary>
internal struct MixedPose
{
    private Quaternion _turn;
    private Vector3 _move;
    private Vector3 _scale;

    /// <summary>The sum of the clips' weights for this bone.</summary>
    public float Weight { get; private set; }

    public void Add(in BonePose pose, float weight)
    {
        _turn += pose.Turn * (Quaternion.Dot(_turn, pose.Turn) < 0 ? -weight : weight);
        _move += pose.Move * weight;
        _scale += pose.Scale * weight;
        Weight += weight;
    }

    public void Add(in MixedPose other, float weight)
    {
        _turn += other._turn * (Quaternion.Dot(_turn, other._turn) < 0 ? -weight : weight);
        _move += other._move * weight;
        _scale += other._scale * weight;
        Weight += other.Weight * weight;
    }

    public readonly BonePose Mean => new(Quaternion.Normalize(_turn), _move / Weight, _scale / Weight);
}
