using System.Numerics;

namespace Game.Platform.Interpolation;

/// <summary>Smooths a point of the plane.</summary>
public struct Vector2Interpolator(Vector2 initialValue, float snapValue = float.PositiveInfinity)
{
    private Vector2 _velocity;

    public Vector2 CurrentValue { get; private set; } = initialValue;

    /// <summary>Sets the value and keeps its velocity.</summary>
    public void SetValue(Vector2 newValue) => CurrentValue = newValue;

    /// <summary>Follows the target for one frame; jumps when it is farther away than the snap value.</summary>
    public void UpdateValue(Vector2 newValue)
    {
        if (Vector2.DistanceSquared(newValue, CurrentValue) > snapValue * snapValue)
        {
            CurrentValue = newValue;
            _velocity = default;
            return;
        }

        CurrentValue = Damping.Step(CurrentValue, newValue, ref _velocity, Runtime.Current.Time.Delta);
    }
}
