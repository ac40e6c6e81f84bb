using Game.Platform.Reporting;
using Game.Testing;

namespace Game.Platform.Tests.Reporting;

public sealed class CrashReportFileTests : RuntimeTest
{
    [Fact]
    public void A_report_tells_whom_it_befell_and_what_led_up_to_it()
    {
        var reports = (CrashReportFile)Runtime.Get<ICrashMonitor>();
        reports.SetPlayer("ann", new Dictionary<string, string> { ["fiu"] = "x" });
        for (var i = 0; i < 60; i++)
            reports.Log($"step {i};");

        reports.LogMessage("boom", screenshot: false, new Dictionary<string, string> { ["Source"] = "here" }, CrashReportSeverity.Error);
        reports.LogMessage("again", screenshot: false, null, CrashReportSeverity.Error);
        var text = File.ReadAllText(reports.Path);
        Assert.All(["boom", "player: ann", "fiu: x", "Source: here", "step 59;", "step 10;", "again"], part => Assert.Contains(part, text, StringComparison.Ordinal));
        Assert.DoesNotContain("step 9;", text, StringComparison.Ordinal);
        Assert.Equal(text.IndexOf("step 59;", StringComparison.Ordinal), text.LastIndexOf("step 59;", StringComparison.Ordinal));
    }
}
