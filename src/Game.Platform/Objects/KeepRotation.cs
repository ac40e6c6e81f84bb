using System.Numerics;
using Game.Platform.Collections;

namespace Game.Platform.Objects;

/// <summary>Keeps its object's world rotation when its parents rotate.</summary>
public sealed partial class KeepRotation : Behaviour
{
    [Field] private Vector3 _rotation;

    protected override void LateUpdate() => Transform.Rotation = Rotation.FromEuler(_rotation);
}
