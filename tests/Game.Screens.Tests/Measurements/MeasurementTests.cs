/*
 * Feeds frames of known length to the screen watch and reads back the reports it makes. The class
 * is its own analytics logger: events collect in _events, and Told picks those of one name, oldest
 * first. Begin has to run before a screen is followed, because it saves the token without which
 * nothing is measured.
 */
using System.Globalization;
using Game.Metagame.Players;
using Game.Platform.Reporting;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Startup;

namespace Game.Screens.Tests.Measurements;

public sealed class MeasurementTests : ScreenTest, IAnalyticsLogger
{
    private readonly List<(string Event, IReadOnlyDictionary<string, string> Parameters)> _events = [];

    public MeasurementTests()
    {
        Runtime.Get<GameAnalytics>().AddLogger(this);
        Runtime.Set(new Player("localhost"));
    }

    private IScreenWatch Watch => Runtime.Get<IScreenWatch>();

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) => _events.Add((eventId, parameters));

    [Fact]
    public void A_screen_is_measured_until_the_next_one_appears()
    {
        Begin();
        // Disposing the result doesn't end the measurement, since the frames after it are still
        // counted.
        Watch.Follow(typeof(First))?.Dispose();
        // Twenty frames of 0.02 seconds are 50 per second, and ten of 0.04 are 25. The histogram
        // counts them by milliseconds, as 20:20 and 40:10.
        Frames(20, 0.02);
        Frames(10, 0.04);
        Open<ShopViewController>(Account);
        Assert.Equal("ShopController", Told("PresentViewDuration")[^1]["source"]);

        var told = Assert.Single(Told("FramerateSamples"));
        var rates = told["fpsSamples"].Split(';').Select(Read).ToArray();
        Assert.Equal(("first", 50, 25), (told["source"], MathF.Round(rates[0]), MathF.Round(rates[^1])));
        Assert.Equal(rates.Average(), Read(told["fpsAvg"]), 0.01);
        var times = Assert.Single(Told("FramerateHistogram"));
        Assert.Equal(("20", "40", "20:20;40:10"), (times["frameTimeMin"], times["frameTimeMax"], times["histogram"]));
    }

    [Fact]
    public void A_measurement_ends_by_itself()
    {
        Begin();
        Watch.Follow(typeof(Second))?.Dispose();
        // Frames of 50 and 62.5 milliseconds take turns for 22.5 seconds in all. That completes
        // the histogram but not the samples, which need part of the next 20 seconds.
        for (var i = 0; i < 400; i++)
            Frames(1, i % 2 == 0 ? 0.05 : 0.0625);

        Assert.Single(Told("FramerateHistogram"));
        Assert.Empty(Told("FramerateSamples"));
        Frames(400, 0.05);
        Assert.Single(Told("FramerateHistogram"));
        Assert.Single(Told("FramerateSamples"));
    }

    [Fact]
    public void Who_learns_the_game_is_not_measured()
    {
        Runtime.Get<IPerformanceMonitors>().Begin();
        // No token was saved here, so Follow returns null.
        Assert.Null(Watch.Follow(typeof(Second)));
    }

    private void Begin()
    {
        Runtime.Get<Player>().Save("token", "12345678");
        Runtime.Get<IPerformanceMonitors>().Begin();
    }

    private static float Read(string number) => float.Parse(number, CultureInfo.InvariantCulture);

    private IReadOnlyDictionary<string, string>[] Told(string name) => [.. _events.Where(told => told.Event == name).Select(static told => told.Parameters)];

    [Measured("first")] private sealed class First;
    [Measured("home")] private sealed class Second;
}
