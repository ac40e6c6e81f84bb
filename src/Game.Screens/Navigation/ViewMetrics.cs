using Game.Platform.Logs;

namespace Game.Screens.Navigation;

/// <summary>What it cost to make and show a screen, in bytes.</summary>
/// <param name="MemoryBeforeLoad">-1 when nobody noted it.</param>
public readonly record struct ViewCost(string ViewName, long MemoryBeforeLoad, long MemoryAfterLoad)
{
    public long MemoryDelta => MemoryAfterLoad - MemoryBeforeLoad;
}

/// <summary>Measures the memory that screens take.</summary>
[Service<IPerformanceAnalytics>]
public sealed class ViewMetrics : IPerformanceAnalytics
{
    private readonly Dictionary<string, long> _before = [];

    /// <summary>Raised for every screen that shows.</summary>
    public event Action<ViewCost>? ViewPresented;

    public void SaveViewMetrics(string view) => _before[view] = GC.GetTotalMemory(forceFullCollection: false);

    public void PresentViewController(string view)
    {
        var cost = new ViewCost(view, _before.Remove(view, out var before) ? before : -1, GC.GetTotalMemory(forceFullCollection: false));
        LogUtils.LogMetric($"{view} is shown and took {cost.MemoryDelta / 1024} kB.");
        ViewPresented?.Invoke(cost);
    }
}
