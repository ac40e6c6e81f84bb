using System.Numerics;

namespace Game.Match.Arena;

/// <summary>One bat of a flock.</summary>
public sealed partial class BatSoftBoidCell : Behaviour
{
    [Dependency] private static partial RandomSource Random { get; }

    private const float StepsPerSecond = 60;

    private Transform? _center;
    private Vector3 _centerRange;
    private Vector3 _axisMin;
    private Vector3 _axisMax;
    private Vector2 _speedMinMax;

    public void SetUpCell(Transform center, Vector3 centerRange, Vector3 axisMin, Vector3 axisMax, Vector2 speedMinMax) =>
        (_center, _centerRange, _axisMin, _axisMax, _speedMinMax) = (center, centerRange, axisMin, axisMax, speedMinMax);

    protected override void Update()
    {
        if (!_center.Exists())
            return;

        var point = _center.Position + Between(-_centerRange, _centerRange);
        var axis = Between(_axisMin, _axisMax);
        var degrees = Between(_speedMinMax.X, _speedMinMax.Y) * Runtime.Current.Time.Delta * StepsPerSecond;
        if (axis != Vector3.Zero)
            Transform.Position = point + Vector3.Transform(Transform.Position - point, Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), float.DegreesToRadians(degrees)));

        // The centre is on the bat's right side, so that the bat leans into the curve.
        var right = _center.Position - Transform.Position;
        var ahead = Vector3.Cross(right, Vector3.UnitY);
        if (ahead != Vector3.Zero)
            Transform.Rotation = Rotation.Look(ahead, Vector3.Cross(ahead, right));
    }

    private static float Between(float low, float high) => low + (high - low) * (float)Random.NextDouble();

    private static Vector3 Between(Vector3 low, Vector3 high) => new(Between(low.X, high.X), Between(low.Y, high.Y), Between(low.Z, high.Z));
}
