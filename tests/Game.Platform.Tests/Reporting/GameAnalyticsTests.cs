using System.Reflection;
using System.Text.Json;
using Game.Platform.Reporting;
using Game.Platform.Tests.RemoteSettings;
using Google.Protobuf.WellKnownTypes;
using Protos;
using Protos.Catalog;

namespace Game.Platform.Tests.Reporting;

public sealed class GameAnalyticsTests : RuntimeTest, IAnalyticsPlayer, IAnalyticsLogger
{
    private readonly List<string> _unwanted = [];
    private readonly List<string> _heard = [];
    private readonly GameAnalytics _analytics;

    public GameAnalyticsTests()
    {
        Runtime.Set<IAnalyticsPlayer>(this);
        _analytics = Runtime.Get<GameAnalytics>();
        _analytics.AddLogger(this);
    }

    private enum Shelf
    {
        Top,
    }

    string IAnalyticsPlayer.PublicId => "ann";

    bool IAnalyticsPlayer.IsAnalyticsEventBlacklisted(string eventName) => _unwanted.Contains(eventName);

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) =>
        _heard.Add($"{eventId} {string.Join(' ', parameters.Select(static pair => $"{pair.Key}={pair.Value}"))}");

    [Fact]
    public void The_names_of_all_events_are_known_of_the_project_that_has_the_attribute_and_of_those_that_use_it()
    {
        Assembly[] assemblies = [typeof(GameAnalytics).Assembly, GetType().Assembly];
        var names = assemblies.SelectMany(static assembly => assembly.GetTypes()).Select(static type => type.GetCustomAttribute<AnalyticsEventAttribute>()?.Name).OfType<string>().Distinct().Order();
        Assert.Equal(names, AnalyticsEventAttribute.FindNames(assemblies).Order());
    }

    [Fact]
    public void An_event_carries_its_properties_in_order_and_whose_it_is()
    {
        var wallet = new Wallet(5, new Dictionary<string, int> { ["shells"] = 3 });
        _analytics.Send(new ShelfSeen("wrong", Shelf.Top, null, 1.5f, true, wallet));
        _analytics.Send(new AppStarted(7));
        Assert.Equal(
            [
                "EnterShelf publicId=ann ScreenName=Top Price=1.5 is_open=True balanceSoft=5 eventBalance_shells=3 corvixId= sdkChannel= subSdkChannel=",
                "AppStarted step=7",
            ],
            _heard);
        Assert.Equal(["publicId", "ScreenName", "Discount", "Price", "is_open", "balanceSoft", "eventBalance_*"], AnalyticsEventAttribute.FindParameters([GetType().Assembly], "EnterShelf").Take(7));
        Assert.Throws<ArgumentException>(() => _analytics.Send(wallet));
        Assert.Throws<ArgumentException>(() => _analytics.Send("EnterShelf"));
    }

    [Fact]
    public void A_message_says_what_differs_from_nothing()
    {
        _analytics.Send(new OfferPurchased { PlayerId = "ann \"7\"", OfferId = "huge" });
        _analytics.Send(new OfferDisplayed { Metadata = new Struct() });
        _analytics.Send(new TrackingSummary { Markers = { ["fps \"min\""] = "", ["b"] = "2" } });
        _analytics.Send(new Reward { Category = RewardCategory.Chest, Amount = 3, Priority = 0.1f });
        _analytics.Send(new RewardList { Rewards = { new Reward { Type = "a" }, new Reward() } });
        _analytics.Send(new FriendProfile { LastLogin = new Timestamp { Seconds = 5 } });
        Assert.Equal(
            [
                """catalog.dynamicoffers.OfferPurchased player_id=ann "7" offer_id=huge""",
                "catalog.dynamicoffers.OfferDisplayed metadata={}",
                """catalog.technicalperformance.TrackingSummary markers={"fps \"min\"":"","b":"2"}""",
                "protos.Reward category=chest amount=3 priority=0.1",
                """protos.RewardList rewards=[{"type":"a"},{}]""",
                "protos.FriendProfile lastLogin=1970-01-01T00:00:05Z",
            ],
            _heard);
    }

    [Fact]
    public void Events_of_a_match_wait_for_its_end_and_keep_their_order_and_time()
    {
        _analytics.StartRecording();
        var start = new DateTimeOffset(Runtime.Time.UtcNow).ToUnixTimeSeconds();
        _analytics.Send(new Hit(1));
        _analytics.Send(new Miss(2));
        _unwanted.Add("Hit");
        _analytics.Send(new Hit(3));
        _analytics.Send(new AppStarted(4));
        _analytics.Send(new Miss(5));
        Assert.Equal("AppStarted step=4", Assert.Single(_heard));

        _analytics.StopRecordingAndSendEvents();
        _analytics.StopRecordingAndSendEvents();
        Assert.Equal(["AppStarted step=4", "Miss shot=2", "Miss shot=5"], _heard.Select(static heard => string.Join(' ', heard.Split(' ').Take(2))));
        Assert.InRange(long.Parse(_heard[1].Split("__timestamp__=")[1]), start, start + 60);

        _analytics.Send(new Miss(6));
        Assert.DoesNotContain("__timestamp__", _heard[^1], StringComparison.Ordinal);
    }

    [Fact]
    public void A_listener_that_fails_or_leaves_disturbs_neither_the_game_nor_the_others()
    {
        _analytics.RemoveLogger(this);
        _analytics.AddLogger(new Leaving(_analytics));
        _analytics.AddLogger(this);
        _analytics.AddLogger(new RecordedAnalytics());
        _analytics.Send(new AppStarted(1));
        _analytics.Send(new AppStarted(2));
        Assert.Equal(["AppStarted step=1", "AppStarted step=2"], _heard);
        Assert.Single(Logged, static entry => entry.ToString().Contains("too much", StringComparison.Ordinal));
    }

    [Fact]
    public void A_disk_that_takes_no_events_is_mentioned_once()
    {
        Directory.CreateDirectory(Path.Combine(Runtime.Options.PersistentFolder, "events.jsonl"));
        _analytics.Send(new AppStarted(1));
        _analytics.Send(new AppStarted(2));
        Assert.Equal(["AppStarted step=1", "AppStarted step=2"], _heard);
        Assert.Contains("events.jsonl", Assert.Single(Logged).Text, StringComparison.Ordinal);
    }

    [Fact]
    public void Events_stand_in_a_local_file_that_does_not_grow_for_ever()
    {
        _analytics.StartRecording();
        _analytics.Send(new Named("a \"quoted\"\nname"));
        Runtime.SetPaused(true);
        Runtime.SetPaused(false);
        Assert.Single(_heard);
        _analytics.Send(new Miss(1));
        Assert.Single(_heard);
        var folder = Runtime.Options.PersistentFolder;
        var line = JsonDocument.Parse(Assert.Single(Read("events.jsonl"))).RootElement;
        Runtime.Quit();
        Assert.Equal(2, _heard.Count);
        Assert.Equal("Named", line.GetProperty("Event").GetString());
        Assert.Equal("a \"quoted\"\nname", line.GetProperty("Parameters").GetProperty("name").GetString());

        for (var i = 0; i < 50; i++)
            _analytics.Send(new Named(new string('x', 100_000)));

        Assert.InRange(Directory.GetFiles(folder, "events*").Sum(static file => new FileInfo(file).Length), 1_000_000, 2_300_000);

        string[] Read(string name)
        {
            using var reader = new StreamReader(new FileStream(Path.Combine(folder, name), FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
            return reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        }
    }

    [Fact]
    public void An_interaction_ties_events_together_until_it_stops()
    {
        const string none = "00000000-0000-0000-0000-000000000000";
        Assert.Equal((none, none), (_analytics.InteractionId, _analytics.GetInteractionId("shop")));
        _analytics.StartInteractionIfNeeded();
        var first = _analytics.InteractionId;
        _analytics.StartInteractionIfNeeded();
        _analytics.StartInteraction("shop");
        Assert.Equal(first, _analytics.InteractionId);
        Assert.NotEqual(none, _analytics.GetInteractionId("shop"));
        _analytics.StartInteraction();
        Assert.NotEqual(first, _analytics.InteractionId);
        _analytics.StopInteraction("shop");
        Assert.Equal(none, _analytics.GetInteractionId("shop"));
        Assert.NotEqual(none, _analytics.InteractionId);
    }

    [AnalyticsParameters]
    private sealed record Wallet(int BalanceSoft, [property: AnalyticsKey("eventBalance_")] Dictionary<string, int> Events);

    [AnalyticsEvent("EnterShelf", HasCapitalKeys = true)]
    private sealed record ShelfSeen(
        [property: AnalyticsKey("publicId")] string Claimed, Shelf ScreenName, int? Discount, float Price, [property: AnalyticsKey("is_open")] bool IsOpen, Wallet Wallet);

    [AnalyticsEvent("AppStarted", IsTechnical = true)]
    private sealed record AppStarted(int Step);

    [AnalyticsEvent("Hit")]
    private sealed record Hit(int Shot);

    [AnalyticsEvent("Miss")]
    private sealed record Miss(int Shot);

    [AnalyticsEvent("Named")]
    private sealed record Named(string Name);

    private sealed class Leaving(GameAnalytics analytics) : IAnalyticsLogger
    {
        public void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
        {
            analytics.RemoveLogger(this);
            throw new InvalidOperationException("too much");
        }
    }
}
