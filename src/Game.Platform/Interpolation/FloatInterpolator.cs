namespace Game.Platform.Interpolation;

/// <summary>Smooths a number. Changes below or above certain limits apply at once.</summary>
public struct FloatInterpolator(float initialValue, float maxDelta = float.PositiveInfinity, float epsilon = 0)
{
    private float _velocity;

    public float CurrentValue { get; private set; } = initialValue;

    /// <summary>Sets the value and keeps its velocity.</summary>
    public void SetValue(float newValue) => CurrentValue = newValue;

    /// <summary>Follows the target for one frame.</summary>
    public void UpdateValue(float newValue)
    {
        var distance = MathF.Abs(newValue - CurrentValue);
        if (distance < epsilon || distance > maxDelta)
        {
            CurrentValue = newValue;
            _velocity = 0;
            return;
        }

        CurrentValue = Damping.Step(CurrentValue, newValue, ref _velocity, Runtime.Current.Time.Delta);
    }
}
