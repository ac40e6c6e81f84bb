using Game.Platform.Reporting;

namespace Game.Platform.Tests.Reporting;

[Trait("Starts", "servers")]
public sealed class CollectorTests : RuntimeTest
{
    private static readonly string Home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    private readonly LocalServer _server = new();

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData("http://example.com/events")]
    [InlineData("")]
    public void Events_stay_here_unless_a_private_way_leads_out(string url)
    {
        Runtime.Set(new OstrelData { Url = url });
        Send("a");
        Assert.Equal(["events.jsonl"], Directory.GetFiles(Runtime.Options.PersistentFolder, "events*").Select(Path.GetFileName));
    }

    [Fact]
    public void A_collector_gets_each_event_once_whenever_it_answers()
    {
        Runtime.Set(new OstrelData { Url = _server.Address + "/events", EventThreshold = 3, UploadInterval = 1e9 });
        Send("a");
        Until(() => _server.Received.Count == 1);
        Send("b");
        Send("c");
        _server.Answers["/events"] = "";
        Send("d");
        Until(() => _server.Received.Count == 2);
        foreach (var name in "efg")
            Send(name.ToString());

        Until(() => _server.Received.Count == 3);
        Assert.Equal(["a", "abcd", "efg"], _server.Received.Select(static lines => string.Concat(lines.Split('\n').Where(static line => line.Length > 0).Select(static line => line.Split("\"Event\":\"")[1][0]))));
        Assert.All(_server.Received, static lines => Assert.DoesNotContain(Home, lines, StringComparison.Ordinal));
    }

    private void Send(string name) => Runtime.Get<GameAnalytics>().SendEvent(name, new Dictionary<string, string> { ["path"] = Path.Combine(Home, "bundle") });

    private void Until(Func<bool> condition)
    {
        Assert.True(SpinWait.SpinUntil(() => { Frames(1); return condition(); }, TimeSpan.FromSeconds(60)));
    }
}
