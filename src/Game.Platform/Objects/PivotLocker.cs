using System.Numerics;
using Game.Platform.Collections;

namespace Game.Platform.Objects;

/// <summary>Keeps its object at one end of a reference object that is scaled along its Z axis.</summary>
public abstract partial class PivotLocker(Vector3 end) : Behaviour
{
    [Field] private Transform? _referenceTransform;

    protected override void Update()
    {
        if (_referenceTransform.Exists())
            Transform.LocalPosition = end * (_referenceTransform.LocalScale.Z * 0.5f);
    }
}

public sealed class ForwardPivotLocker() : PivotLocker(Vector3.UnitZ);

public sealed class BackPivotLocker() : PivotLocker(-Vector3.UnitZ);
