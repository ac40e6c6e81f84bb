using System.Numerics;

namespace Engine;

/// <summary>The rotation of a transform, tweened to another one or by degrees.</summary>
internal sealed class RotationProperty(bool isLocal, bool isTurn) : TweenProperty<Transform>(
    transform => (isLocal ? transform.LocalRotation : transform.Rotation).AsVector4(),
    (transform, value) =>
    {
        if (isLocal)
            transform.LocalRotation = value.AsQuaternion();
        else
            transform.Rotation = value.AsQuaternion();
    })
{
    internal override Vector4 Between(Vector4 from, Vector4 to, float share) =>
        isTurn
            ? Quaternion.Normalize(from.AsQuaternion() * Rotation.FromEuler(to.AsVector3() * share)).AsVector4()
            : Quaternion.Slerp(from.AsQuaternion(), to.AsQuaternion(), share).AsVector4();
}
