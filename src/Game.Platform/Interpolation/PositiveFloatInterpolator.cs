namespace Game.Platform.Interpolation;

/// <summary>Smooths a number only while it falls; rises apply at once. If inverted, it is the other way round.</summary>
public struct PositiveFloatInterpolator(float initialValue, float snapValue = float.PositiveInfinity, bool inverted = false)
{
    private float _velocity;

    public float CurrentValue { get; private set; } = initialValue;

    /// <summary>Sets the value and keeps its velocity.</summary>
    public void SetValue(float newValue) => CurrentValue = newValue;

    /// <summary>Follows the target for one frame.</summary>
    public void UpdateValue(float newValue)
    {
        var distance = inverted ? newValue - CurrentValue : CurrentValue - newValue;
        if (distance < 0 || distance > snapValue)
        {
            CurrentValue = newValue;
            _velocity = 0;
            return;
        }

        CurrentValue = Damping.Step(CurrentValue, newValue, ref _velocity, Runtime.Current.Time.Delta);
    }
}
