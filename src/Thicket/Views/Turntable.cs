namespace Thicket.Views;

/// <summary>Turns a model slowly, starting with its face to the camera.</summary>
internal sealed class Turntable : Behaviour
{
    private const float DegreesPerSecond = 30;

    private float _yaw = 170;

    protected override void Update()
    {
        Transform.Rotation = Rotation.Yaw(_yaw);
        _yaw = (_yaw + Runtime.Current.Time.Delta * DegreesPerSecond) % 360;
    }
}
