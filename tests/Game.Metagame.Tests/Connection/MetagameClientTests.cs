/*
 * Checks what the client tells the game about its connection: the order of pushes and answers, the
 * news of an end, timeouts, and silence during a match. A test connects, may set Answers to decide
 * how the server side replies, sends requests with Ask, and lets the client work through Until,
 * Wait or Frames. Server is the far end, used to push, kick or drop the line, and News collects
 * the changes that the client announces.
 */
using Game.Account.Routes;
using Game.Platform.Phases;
using Game.Platform.Reporting;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Connection;

public sealed class MetagameClientTests : ConnectionTest
{
    private static readonly Push<DefaultAnswer> Greeting = new("test.greeting");

    [Fact]
    public void What_the_server_says_arrives_in_its_order()
    {
        Connect();
        List<string> heard = [];
        Client.Subscribe(Greeting, push => heard.Add(push.Code));
        Answers = (_, _) =>
        {
            // The push leaves before the answer is returned, so "before" has to be heard first.
            // Listen notes the answer in the same list, which makes the order visible.
            Server!.Send(Greeting, new DefaultAnswer { Code = "before" });
            return Task.FromResult<IMessage>(new DefaultAnswer { Code = "answer" });
        };
        Listen().Forget();
        Until(() => heard.Count == 2);
        Assert.Equal(["before", "answer"], heard);

        Client.Unsubscribe(Greeting);
        Server!.Send(Greeting, new DefaultAnswer { Code = "unheard" });
        // Messages arrive in order, so once this answer is here, "unheard" and the "before" that
        // Answers sends with it have arrived too. The count of 2 shows that neither reached the
        // removed handler.
        Wait(Ask(""));
        Assert.Equal(2, heard.Count);
        Assert.Equal(["build", "bundle_id", "host", "locale", "region"], Server.Options.Keys.Order());

        // A handler that fails keeps no later message from being heard.
        Client.Subscribe(Greeting, push =>
        {
            heard.Add(push.Code);
            throw new InvalidOperationException();
        });
        Wait(Ask(""));
        // Pushes that arrive without a handler are kept for the next one. "unheard" and the first
        // "before" come from the time without a subscription, the second "before" from the request
        // just made. All three are heard although the handler throws each time.
        Assert.Equal(["unheard", "before", "before"], heard[2..]);

        async Task Listen() => heard.Add((await Ask("")).Code);
    }

    /// <summary>
    /// The first value chooses how the connection ends, the rest are the news expected from it. An
    /// end that the game orders itself with Disconnect has none.
    /// </summary>
    [Theory]
    [InlineData("disconnect")]
    [InlineData("force", "Disconnected")]
    [InlineData("kick", "Kicked")]
    [InlineData("lose", "Disconnected")]
    public void An_end_is_news_unless_it_was_ordered(string how, params string[] news)
    {
        Connect();
        // The answer never comes, so the request is certainly open when the connection ends and
        // has to be failed by the client.
        Answers = static (_, _) => new TaskCompletionSource<IMessage>().Task;
        var unanswered = Ask("");
        switch (how)
        {
            case "disconnect": Client.Disconnect(); break;
            case "force": Client.ForceDisconnect(); break;
            case "kick": Server!.Kick().AsTask().Forget(); break;
            case "lose": Server!.DisposeAsync().AsTask().Forget(); break;
        }

        Until(() => unanswered.IsCompleted);
        Assert.Equal(QuenzaCodes.Unknown, Assert.IsType<RequestException>(unanswered.Exception!.InnerException).Code);
        // Gives a late or repeated report the time to show up before the news are compared.
        Frames(2);
        Assert.Equal(news, News);
        Assert.False(Client.IsConnected);

        // Lost connections are normal. One line tells of them, however many requests were open.
        Assert.Equal([.. news.Select(static one => (LogType.Warning, one))], Logged.Where(static entry => entry.Type > LogType.Info).Select(static entry => (entry.Type, entry.Text.Split(':')[0])));

        // Whichever way the connection ended, the same client can be connected again, and that is
        // news in each case.
        Client.Reconnect();
        Until(() => Client.IsConnected);
        Assert.Equal([.. news, "Reconnected"], News);
    }

    [Fact]
    public void A_connection_is_reported_from_its_start_to_its_end()
    {
        var analytics = new Reported();
        Runtime.Get<GameAnalytics>().AddLogger(analytics);
        Connect();
        Client.Disconnect();

        // A second disconnect reports nothing, as when the game goes to the background and comes back.
        Client.Disconnect();
        Assert.Equal(
            ["MetagameClientConnect Locale", "MetagameClientNetworkStateChanged Operation=Connect NetworkState=Connected Locale", "MetagameClientDisconnect Locale"],
            analytics.Events.Where(static told => told.StartsWith("Metagame", StringComparison.Ordinal)));
    }

    /// <summary>
    /// With these codes the request itself is cancelled, not failed, so its caller has no error to
    /// show. The reason goes to Changed instead, together with the metadata that the server
    /// attached.
    /// </summary>
    [Theory]
    [InlineData(QuenzaCodes.NeedUpdate, "UpdateNeeded QOR-010")]
    [InlineData(QuenzaCodes.Maintenance, "Maintenance QOR-503")]
    [InlineData(QuenzaCodes.Migration, "Migration QOR-530")]
    public void Whom_the_server_turns_away_hears_nothing_of_his_request(string code, string news)
    {
        Connect();
        Answers = (_, _) => throw new RequestException(code) { Metadata = new Dictionary<string, string> { ["until"] = "noon" } };
        Client.Changed += (_, error) => Assert.Equal("noon", error!.Metadata["until"]);
        var request = Ask("");
        Until(() => request.IsCompleted);
        Assert.True(request.IsCanceled);
        Until(() => !Client.IsConnected);
        Assert.Equal([news], News);
    }

    [Fact]
    public void Whoever_still_waits_or_asks_when_the_server_turns_everybody_away_hears_why()
    {
        Connect();
        // Ask sends its text as Code. The empty one is refused with Maintenance, while any other
        // stays unanswered, so one request is still waiting when the refusal arrives.
        Answers = static (_, args) => DefaultAnswer.Parser.ParseFrom(args.Span).Code == "" ? throw new RequestException(QuenzaCodes.Maintenance) : new TaskCompletionSource<IMessage>().Task;
        var (turnedAway, waits) = (Ask(""), Ask("something else"));
        Until(() => turnedAway.IsCompleted);
        // This request starts only after the refusal has been handled. It must fail with the same
        // code as the waiting one, not hang or be cancelled.
        var late = Ask("too late");
        Until(() => waits.IsCompleted && late.IsCompleted);
        foreach (var request in (Task[])[waits, late])
            Assert.Equal(QuenzaCodes.Maintenance, Assert.IsType<RequestException>(request.Exception!.InnerException).Code);
    }

    [Fact]
    public void Nobody_waits_for_ever_and_a_line_that_is_silent_for_so_long_ends()
    {
        Connect();
        Answers = static (_, _) => new TaskCompletionSource<IMessage>().Task;
        var (health, other) = (Client.HealthCheck(), Ask(""));
        // The health check gives up within this first stretch while an ordinary request still
        // waits. That one fails with Timeout in the longer second stretch, and the client then
        // drops the line.
        Frames(3, seconds: 1);
        Assert.Equal((true, false), (health.IsFaulted, other.IsCompleted));
        Frames(20, seconds: 1);
        Assert.Equal(QuenzaCodes.Timeout, Assert.IsType<RequestException>(other.Exception!.InnerException).Code);
        Until(() => News.Count > 0);
        Assert.Equal("Disconnected", Assert.Single(News));
    }

    [Fact]
    public void A_match_can_have_the_network_for_itself()
    {
        Connect();
        Runtime.Get<GameStateObserverController>().SetGameState(GameState.Gameplay);
        Assert.False(Client.IsSilenced);

        // Gameplay alone did not silence the client; it also takes this setting. The result is
        // checked after a further change of state, with Gameplay not yet unset.
        Runtime.Get<PreferenceStore>().SetString("RemoteConfig.CacheData", """{"NetworkingConfig":{"ShouldSilenceMetagameDuringGameplay":true}}""");
        Runtime.Get<GameStateObserverController>().SetGameState(GameState.Matchmaking);
        Assert.True(Client.IsSilenced);
        // A silenced client cancels a request at once, so no waiting is needed before the check.
        Assert.True(Ask("").IsCanceled);
        Server!.DisposeAsync().AsTask().Forget();
        Until(() => !Client.IsConnected);
        Assert.Empty(News);

        // The client reports the lost connection only after the match: without this event the game would not reconnect.
        Runtime.Get<GameStateObserverController>().UnsetGameState(GameState.Gameplay);
        Assert.False(Client.IsSilenced);
        Assert.Equal(["Disconnected"], News);
    }

    /// <summary>Notes analytics events without the parameters that all of them have.</summary>
    private sealed class Reported : IAnalyticsLogger
    {
        public List<string> Events { get; } = [];

        /// <summary>
        /// TakeWhile relies on the order of the parameters: an event's own come first, and the
        /// common ones start at publicId. Locale is noted by name only, so the expected text does
        /// not depend on its value.
        /// </summary>
        public void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) =>
            Events.Add($"{eventId} {string.Join(' ', parameters.TakeWhile(static pair => pair.Key != "publicId").Select(static pair => pair.Key == "Locale" ? pair.Key : $"{pair.Key}={pair.Value}"))}");
    }
}
