namespace Game.Match.Arena;

/// <summary>Rotates its object around its own Z axis, such as the sails of a windmill.</summary>
public sealed partial class Spinner : Behaviour, IOrnament
{
    [Field] private float _degreesPerSecond = 30;

    protected override void Update() =>
        Transform.LocalRotation = Rotation.FromEuler(0, 0, (float)(Runtime.Current.Time.Now * _degreesPerSecond % 360));
}
