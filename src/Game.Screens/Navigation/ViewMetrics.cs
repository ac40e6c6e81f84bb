using Game.Platform.Reporting;

namespace Game.Screens.Navigation;

/// <summary>Measures the memory that screens take, in bytes.</summary>
public sealed partial class ViewMetrics
{
    [Dependency] private partial GameAnalytics Analytics { get; }

    private readonly Dictionary<string, long> _before = [];

    /// <summary>Notes the memory in use before a screen is created.</summary>
    public void SaveViewMetrics(string view) => _before[view] = GC.GetTotalMemory(forceFullCollection: false);

    /// <summary>Reports how much the memory has grown once the screen shows.</summary>
    public void PresentViewController(string view) =>
        Analytics.Send(new ViewCost(view, _before.Remove(view, out var before) ? before : -1, GC.GetTotalMemory(forceFullCollection: false)));

    /// <summary>The memory before and after a screen was created and shown, in bytes.</summary>
    /// <param name="MemoryBeforeLoad">-1 when it was not measured.</param>
    [AnalyticsEvent("PresentView")]
    private sealed record ViewCost(string ViewName, long MemoryBeforeLoad, long MemoryAfterLoad)
    {
        public long MemoryDelta => MemoryAfterLoad - MemoryBeforeLoad;
    }
}
