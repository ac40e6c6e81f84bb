using System.Numerics;

namespace Game.Screens.Widgets;

/// <summary>Turns its object on and on.</summary>
public sealed partial class SimpleRotator : Behaviour
{
    private Quaternion _originalRotation;
    private bool _running;

    [Field] public Vector3 Axis { get; set; } = Vector3.UnitZ;

    /// <summary>Degrees a second.</summary>
    [Field] public float RotationSpeed { get; set; } = 45;

    /// <summary>Goes back to how the object stood before.</summary>
    [Handler]
    public void Stop()
    {
        if (!_running)
            return;

        _running = false;
        Transform.LocalRotation = _originalRotation;
    }

    protected override void Start() => (_running, _originalRotation) = (true, Transform.LocalRotation);

    protected override void Update()
    {
        if (_running)
            Transform.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.Normalize(Axis), float.DegreesToRadians(RotationSpeed * Runtime.Current.Time.Delta));
    }
}
