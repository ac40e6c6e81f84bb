using System.Numerics;

namespace Engine;

/// <summary>The local rotation of a transform, tweened by degrees.</summary>
internal sealed class TurnProperty() : TweenProperty<Transform>(
    static transform => transform.LocalRotation.AsVector4(),
    static (transform, value) => transform.LocalRotation = value.AsQuaternion())
{
    internal override Vector4 Between(Vector4 from, Vector4 to, float share) =>
        Quaternion.Normalize(from.AsQuaternion() * Rotation.FromEuler(to.AsVector3() * share)).AsVector4();
}
