using System.Numerics;

namespace Game.Screens.Widgets;

/// <summary>Rotates its object continuously.</summary>
public sealed partial class SimpleRotator : Behaviour
{
    private Quaternion _originalRotation;
    private bool _running;

    [Field] public Vector3 Axis { get; set; } = Vector3.UnitZ;

    /// <summary>The speed in degrees per second.</summary>
    [Field] public float RotationSpeed { get; set; } = 45;

    /// <summary>Stops, and restores the object's original rotation.</summary>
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
        if (!_running)
            return;

        // The rounding errors of all frames add up, and would shrink the object within a day.
        var turn = Quaternion.CreateFromAxisAngle(Vector3.Normalize(Axis), float.DegreesToRadians(RotationSpeed * Runtime.Current.Time.Delta));
        Transform.LocalRotation = Quaternion.Normalize(Transform.LocalRotation * turn);
    }
}
