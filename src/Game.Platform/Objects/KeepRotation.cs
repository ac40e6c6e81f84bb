using System.Numerics;
using Game.Platform.Collections;

namespace Game.Platform.Objects;

/// <summary>Holds its object's world rotation, whatever its parents do.</summary>
public sealed partial class KeepRotation : Behaviour
{
    [Field] private Vector3 _rotation;

    protected override void LateUpdate() => Transform.Rotation = Rotation.FromEuler(_rotation);
}
