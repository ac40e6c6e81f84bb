namespace Engine;

/// <summary>The device's battery, of which the system may tell slowly; any thread may ask.</summary>
public interface IBattery
{
    /// <summary>From 0 to 1; none on a device without one.</summary>
    float? Level { get; }
}
