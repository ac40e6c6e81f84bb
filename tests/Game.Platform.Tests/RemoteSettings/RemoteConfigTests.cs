using System.Collections.Specialized;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Game.Testing;

namespace Game.Platform.Tests.RemoteSettings;

public sealed class RemoteConfigTests : RuntimeTest
{
    private readonly MovableClock _clock;
    private readonly List<(NameValueCollection Query, Action<bool, string> Answer)> _requests = [];
    private readonly List<string> _events = [];

    public RemoteConfigTests() : this(new MovableClock())
    {
    }

    private RemoteConfigTests(MovableClock clock) : base(clock)
    {
        _clock = clock;
        RemoteConfig.Changed += () => _events.Add("changed");
        RemoteConfig.ConfigUnchanged += () => _events.Add("unchanged");
        RemoteConfig.DownloadFinished += () => _events.Add("finished");
        RemoteConfig.DownloadFailed += () => _events.Add("failed");
    }

    [Fact]
    public void Sections_come_from_the_last_document_and_defaults_from_the_caller()
    {
        Start();
        var fallback = new Offer { Price = 7 };
        Assert.Same(fallback, RemoteConfig.Get("Offer", fallback));
        Answer("""{"Offer": {"Price": 3, "Names": ["a"]}, "Broken": [1]}""");
        Assert.Equal(3, RemoteConfig.Get<Offer>("Offer").Price);
        Assert.Same(RemoteConfig.Get<Offer>("Offer"), RemoteConfig.Get<Offer>("Offer"));
        Assert.Same(fallback, RemoteConfig.Get("Broken", fallback));
        Assert.Same(fallback, RemoteConfig.Get("Missing", fallback));

        Resume(after: 600);
        Assert.Empty(_requests);
        Resume(after: 61);
        Answer("""{"Offer": {"Price": 3, "Names": ["a"]}, "Broken": [1]}""");
        Resume(after: 661);
        Answer(null);
        Assert.Equal(["changed", "finished", "unchanged", "finished", "failed"], _events);
        Assert.Equal(3, RemoteConfig.Get<Offer>("Offer").Price);

        _clock.Pass(661);
        Runtime.SetFocused(false);
        Assert.Empty(_requests);
        Runtime.SetFocused(true);
        Assert.Single(_requests);
    }

    [Theory]
    [InlineData("")]
    [InlineData("<html>Sign in to the hotel's network</html>")]
    [InlineData("[]")]
    public void An_answer_that_is_no_document_replaces_none(string body)
    {
        Start();
        Answer("""{"Offer": {"Price": 3}}""");
        Resume(after: 661);
        Answer(body);
        Assert.Equal(["changed", "finished", "failed"], _events);
        Assert.Equal(3, RemoteConfig.Get<Offer>("Offer").Price);
    }

    [Fact]
    public void A_service_that_never_answers_is_asked_again()
    {
        Start();
        var (_, late) = Assert.Single(_requests);
        Resume(after: 661);
        Assert.Equal(2, _requests.Count);
        _requests.RemoveAt(0);
        Answer("""{"Offer": {"Price": 3}}""");
        late(true, """{"Offer": {"Price": 2}}""");
        Assert.Equal(3, RemoteConfig.Get<Offer>("Offer").Price);
    }

    [Fact]
    public void A_forced_update_keeps_the_document_until_the_new_one_is_there()
    {
        Start();
        Answer("""{"Offer": {"Price": 3}}""");
        _events.Clear();

        RemoteConfig.ForceUpdate();
        RemoteConfig.ForceUpdate();
        Assert.Equal(3, RemoteConfig.Get<Offer>("Offer").Price);
        Answer("""{"Offer": {"Price": 4}}""");
        Assert.Empty(_events);
        Answer(null);
        Assert.Equal(3, RemoteConfig.Get<Offer>("Offer").Price);
        RemoteConfig.ForceUpdate();
        Answer("""{"Offer": {"Price": 3}}""");
        Assert.Equal(["failed", "changed", "finished"], _events);
    }

    [Fact]
    public void Running_tests_are_told_to_the_service_once_each_and_to_the_analytics_once_ever()
    {
        var analytics = new RecordedAnalytics();
        Runtime.Get<Game.Platform.Reporting.GameAnalytics>().AddLogger(analytics);
        ABTest.Initialize();
        Start();
        Answer("""{"VrelABTests": {"tests": [{"name": "A", "group": "", "version": 2, "state": "on"}, {"name": "B", "group": "x", "version": 1, "state": "finished"}]}}""");
        Resume(after: 661);
        Assert.Equal("abt[A]=2", Tests());
        Answer("""{"VrelABTests": {"tests": [{"name": "A", "group": "", "version": 3, "state": "on"}]}}""");
        Resume(after: 661);
        Assert.Equal("abt[A]=3", Tests());
        Answer("""{"VrelABTests": {"tests": [{"name": "A", "group": "", "version": 3, "state": "on"}]}, "Other": 1}""");
        Assert.Equal(["ABTestAttribution A 2 (undef)", "ABTestAttribution A 3 (undef)"], analytics.Events.Where(static told => told.StartsWith("ABTest", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_player_without_tests_sends_new_ones_back_at_once()
    {
        Runtime.Current.Get<PreferenceStore>().SetInt("Vrel.ABTests.DisableTestsForUser", 1);
        Runtime.Current.Get<PreferenceStore>().SetString("ABTest.KnowTests", "broken");
        ABTest.Initialize();
        Start();
        Answer("""{"VrelABTests": {"tests": [{"name": "A", "group": "g", "version": 3, "state": "on"}]}}""");
        Assert.Equal("abt[A]=-3", Tests());
    }

    private void Start() => RemoteConfig.Initialize((_, _, _, _, answer, query) => _requests.Add((query, answer)));

    private void Answer(string? document)
    {
        var (_, answer) = Assert.Single(_requests);
        _requests.Clear();
        answer(document != null, document ?? "no connection");
    }

    private void Resume(double after)
    {
        Frames(1);
        Runtime.SetPaused(true);
        _clock.Pass(after);
        Runtime.SetPaused(false);
    }

    private string Tests()
    {
        var query = Assert.Single(_requests).Query;
        return string.Join(' ', query.AllKeys.Where(static name => name!.StartsWith("abt")).Select(name => $"{name}={query[name]}"));
    }

    public sealed class Offer
    {
        public int Price { get; set; }
        public List<string> Names { get; set; } = [];
    }
}
