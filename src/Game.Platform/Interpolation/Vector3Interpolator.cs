using System.Numerics;

namespace Game.Platform.Interpolation;

/// <summary>Smooths a point in space.</summary>
public struct Vector3Interpolator(Vector3 initialValue, float snapValue = float.PositiveInfinity)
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

        CurrentValue = Damping.Step(CurrentValue, newValue, ref _velocity, Runtime.Current.Time.Delta);
    }
}
