namespace Game.Platform.Interpolation;

/// <summary>Smooths an angle in degrees along the shortest turn. The value is not wrapped: it can exceed 360 or fall below 0.</summary>
public struct AngleInterpolator(float initialValue, float snapValue = float.PositiveInfinity)
{
    private float _velocity;

    public float CurrentValue { get; private set; } = initialValue;

    /// <summary>Sets the value and keeps its velocity.</summary>
    public void SetValue(float newValue) => CurrentValue = newValue;

    /// <summary>Follows the target for one frame; jumps when it is farther away than the snap value.</summary>
    public void UpdateValue(float newValue)
    {
        if (MathF.Abs(newValue - CurrentValue) > snapValue)
        {
            CurrentValue = newValue;
            _velocity = default;
            return;
        }

        CurrentValue = Damping.StepAngle(CurrentValue, newValue, ref _velocity, Runtime.Current.Time.Delta);
    }
}
