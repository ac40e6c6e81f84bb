using Game.Platform.Reporting;

namespace Game.Screens.Navigation;

/// <summary>Measures the memory that screens take.</summary>
public sealed partial class ViewMetrics
{
    [Dependency] private partial GameAnalytics Analytics { get; }

    private readonly Dictionary<string, long> _before = [];

    /// <summary>Notes the memory in use before a screen is made.</summary>
    public void SaveViewMetrics(string view) => _before[view] = GC.GetTotalMemory(forceFullCollection: false);

    /// <summary>Reports the difference now that it shows.</summary>
    public void PresentViewController(string view) =>
        Analytics.Send(new ViewCost(view, _before.Remove(view, out var before) ? before : -1, GC.GetTotalMemory(forceFullCollection: false)));

    /// <summary>What it cost to make and show a screen, in bytes.</summary>
    /// <param name="MemoryBeforeLoad">-1 when nobody noted it.</param>
    [AnalyticsEvent("PresentView")]
    private sealed record ViewCost(string ViewName, long MemoryBeforeLoad, long MemoryAfterLoad)
    {
        public long MemoryDelta => MemoryAfterLoad - MemoryBeforeLoad;
    }
}
