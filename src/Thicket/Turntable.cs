using Engine;

namespace Thicket;

/// <summary>Turns a model slowly, starting with its face to the camera.</summary>
internal sealed class Turntable : Behaviour
{
    private const float DegreesPerSecond = 30;

    protected override void Update() =>
        Transform.Rotation = Rotation.Yaw(170 + (float)(Runtime.Current.Time.Now * DegreesPerSecond % 360));
}
