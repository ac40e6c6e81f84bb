/*
 * Passes each metric on to a list of reporters, which an injected object holds so that the static
 * methods reach it without an argument. Reporters run one after another on the caller's thread, in
 * the order they were added. With none added, a report does nothing.
 */
namespace Game.Match.Hosting;

/// <summary>Sends metrics to every reporter that the running server has.</summary>
public static partial class MetricsReporters
{
    [Dependency] private static partial Reporters Shared { get; }

    public static void Add(IMetricsReporter reporter) => Shared.All.Add(reporter);

    public static void ReportCount(string name, IReadOnlyDictionary<string, string> tags, double value)
    {
        foreach (var reporter in Shared.All)
            reporter.ReportCount(name, tags, value);
    }

    public static void ReportSummary(string name, IReadOnlyDictionary<string, string> tags, double value)
    {
        foreach (var reporter in Shared.All)
            reporter.ReportSummary(name, tags, value);
    }

    private sealed class Reporters : IDisposable
    {
        public List<IMetricsReporter> All { get; } = [];

        /// <summary>
        /// Disposes only the reporters that implement IDisposable, since the interface does not
        /// demand it.
        /// </summary>
        public void Dispose() => All.OfType<IDisposable>().ToList().ForEach(static reporter => reporter.Dispose());
    }
}
