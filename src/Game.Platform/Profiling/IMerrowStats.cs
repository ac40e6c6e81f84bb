namespace Game.Platform.Profiling;

/// <summary>Statistics that are updated with each value, and need a constant amount of memory. Enumerating them returns the results.</summary>
public interface IMerrowStats : IEnumerable<MerrowStat>
{
    void AddMeasurement(float measurement);
    int GetSampleAmount();
    void ClearData();
}

public readonly record struct MerrowStat(string Name, float Value);
