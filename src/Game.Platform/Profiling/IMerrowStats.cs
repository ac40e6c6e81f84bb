namespace Game.Platform.Profiling;

/// <summary>Sums up readings as they come, in a memory that does not grow. Whoever walks through it gets the figures.</summary>
public interface IMerrowStats : IEnumerable<MerrowStat>
{
    void AddMeasurement(float measurement);
    int GetSampleAmount();
    void ClearData();
}

public readonly record struct MerrowStat(string Name, float Value);
