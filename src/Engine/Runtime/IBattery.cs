namespace Engine;

/// <summary>The device's battery. The system may answer slowly, so any thread may call it.</summary>
public interface IBattery
{
    /// <summary>The charge from 0 to 1; null on a device without a battery.</summary>
    float? Level { get; }
}
