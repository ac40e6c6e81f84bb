/*
 * Checks which analytics events BlastModule sends and with which parameters. The test registers
 * itself as a logger with GameAnalytics, so whatever passes the allow list of the AnalyticsWrapper
 * comes back through LogEvent and is kept as one line of text in _events.
 */
using Game.LiveOps.Modules;
using Game.Platform.Reporting;

namespace Game.LiveOps.Tests.Modules;

public sealed class BlastModuleTests : RuntimeTest, IAnalyticsLogger
{
    private readonly List<string> _events = [];

    public BlastModuleTests() => Runtime.Get<GameAnalytics>().AddLogger(this);

    [Fact]
    public void It_reports_what_the_allow_list_lets_through()
    {
        // A null list lets these events through, whereas the empty list further down holds
        // everything back, which is why the count stays at 2.
        var module = new BlastModule(AnalyticsWrapper.WithList(Runtime.Get<GameAnalytics>(), allowList: null));
        // Without an error both error parameters are still sent, as empty texts.
        module.ShowBlastFailure(3, 12, error: null);
        module.FlipSymbolFailure(3, 12, 7, new BlastError("QOR-412", "down already"));
        Assert.Equal(
            [
                "liveops_sdk:blast:show_failure blast_id=3 board_id=12 error_message= error_type= sdk_version=1.1.0",
                "liveops_sdk:blast:flip_symbol_failure blast_id=3 board_id=12 error_message=down already error_type=QOR-412 sdk_version=1.1.0 symbol_index=7",
            ],
            _events);

        new BlastModule(AnalyticsWrapper.WithList(Runtime.Get<GameAnalytics>(), [])).ShowBlastDismiss(3, 12);
        Assert.Equal(2, _events.Count);
    }

    /// <summary>
    /// Keys without an underscore are dropped, and the rest are sorted by ordinal, so the text does
    /// not depend on the order in which parameters were added.
    /// </summary>
    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) =>
        _events.Add($"{eventId} {string.Join(' ', parameters.Where(static entry => entry.Key.Contains('_')).OrderBy(static entry => entry.Key, StringComparer.Ordinal).Select(static entry => $"{entry.Key}={entry.Value}"))}");
}
