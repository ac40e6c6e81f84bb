using System.Numerics;

namespace Game.Platform.Interpolation;

/// <summary>Smooths three angles in degrees, each along its own shortest turn and never wrapped.</summary>
public struct EulerAnglesInterpolator(Vector3 initialValue, float snapValue = float.PositiveInfinity)
{
    private Vector3 _velocity;

    public Vector3 CurrentValue { get; private set; } = initialValue;

    /// <summary>Sets the value and keeps its velocity.</summary>
    public void SetValue(Vector3 newValue) => CurrentValue = newValue;

    /// <summary>Follows the target for one frame; jumps when it is farther away than the snap value.</summary>
    public void UpdateValue(Vector3 newValue)
    {
        if (Vector3.DistanceSquared(newValue, CurrentValue) > snapValue * snapValue)
        {
            CurrentValue = newValue;
            _velocity = default;
            return;
        }

        var deltaTime = Runtime.Current.Time.Delta;
        CurrentValue = new Vector3(
            Damping.StepAngle(CurrentValue.X, newValue.X, ref _velocity.X, deltaTime),
            Damping.StepAngle(CurrentValue.Y, newValue.Y, ref _velocity.Y, deltaTime),
            Damping.StepAngle(CurrentValue.Z, newValue.Z, ref _velocity.Z, deltaTime));
    }
}
