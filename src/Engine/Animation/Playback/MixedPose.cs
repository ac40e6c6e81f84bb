using System.Numerics;

namespace Engine.Animation;

/// <summary>The sum of what several clips want of one bone.</summary>
internal struct MixedPose
{
    private Quaternion _turn;
    private Vector3 _move;
    private Vector3 _scale;

    /// <summary>How much of the bone's way the clips decide together.</summary>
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
