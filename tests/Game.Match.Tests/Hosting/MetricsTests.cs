/*
 * Checks what StatsdMetricsReporter sends, using a UDP socket on the local machine as the
 * collector. The tests report, dispose the reporter and only then read from the socket with
 * Receive, which splits the packets into lines.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Game.Match.Hosting;
using Game.Testing;

namespace Game.Match.Tests.Hosting;

public sealed class MetricsTests : RuntimeTest
{
    private static readonly Dictionary<string, string> Solo = new() { ["game_mode"] = "solo" };

    /// <summary>
    /// Port 0 lets the system choose a free port. The timeout makes a lost packet fail the test
    /// instead of blocking it for good.
    /// </summary>
    private readonly UdpClient _statsd = new(new IPEndPoint(IPAddress.Loopback, 0)) { Client = { ReceiveTimeout = 60_000 } };

    private int Port => ((IPEndPoint)_statsd.Client.LocalEndPoint!).Port;

    [Fact]
    public void Measurements_reach_statsd_by_name_with_their_tags()
    {
        var reporter = new StatsdMetricsReporter("127.0.0.1", Port, "game.", new Dictionary<string, string> { ["stack"] = "blue" });
        MetricsReporters.Add(reporter);
        MetricsReporters.ReportCount("referees.start_match", Solo, 1);
        MetricsReporters.ReportSummary("frame_time", new Dictionary<string, string>(), 0.0165);
        reporter.Dispose();
        // Counts end in c and summaries in ms. The reporter's own tags come before those of the
        // report.
        Assert.Equal(["game.referees.start_match:1|c|#stack:blue,game_mode:solo", "game.frame_time:0.0165|ms|#stack:blue"], Receive(2, out _));
    }

    [Fact]
    public void Many_share_a_packet_and_none_is_cut()
    {
        // The end of the block disposes the reporter, so that all reports are out before they are
        // read.
        using (var reporter = new StatsdMetricsReporter("127.0.0.1", Port, "", new Dictionary<string, string>()))
        {
            for (var i = 0; i < 100; i++)
                reporter.ReportCount("shots", Solo, i);
        }

        Assert.Equal(Enumerable.Range(0, 100).Select(static i => $"shots:{i}|c|#game_mode:solo"), Receive(100, out var packets));
        // A hundred lines in at most 20 packets means at least five per packet on average. The
        // lower limit makes sure that the reports are split at least once, so a cut line would
        // show.
        Assert.InRange(packets, 2, 20);
    }

    [Fact]
    public void Nobody_who_collects_is_no_matter()
    {
        // Read before the socket is closed, as its address is gone afterwards.
        var port = Port;
        _statsd.Dispose();
        using var reporter = new StatsdMetricsReporter("127.0.0.1", port, "", new Dictionary<string, string>());
        // Nothing listens on the port any more, and neither the reports nor the disposal may
        // throw.
        for (var i = 0; i < 1000; i++)
            reporter.ReportCount("shots", Solo, i);
    }

    [Fact]
    public void Whoever_names_no_port_hears_which_setting_is_wrong()
    {
        // The address lacks a port, and the message must name the setting so that it can be found.
        var defines = new ServerDefines { StatsdAddr = "localhost" };
        Assert.Contains("STATSD_ADDR", Assert.Throws<SettingException>(() => StatsdMetricsReporter.Create(defines, "game")).Message);
    }

    public override void Dispose()
    {
        _statsd.Dispose();
        base.Dispose();
    }

    /// <param name="packets">The number of packets: reports that were sent one after the other need not be in the same packet.</param>
    private List<string> Receive(int count, out int packets)
    {
        List<string> lines = [];
        IPEndPoint? sender = null;
        // Reads until there are enough lines. Surplus lines in the last packet are kept, so
        // duplicates there would fail the comparison.
        for (packets = 0; lines.Count < count; packets++)
            lines.AddRange(Encoding.UTF8.GetString(_statsd.Receive(ref sender)).Split('\n'));

        return lines;
    }
}
