/*
 * Writes values through PersistentDictionary and reads them back both from it and straight from
 * Preferences, with a clock that the test moves.
 */
using Engine;
using Game.Foundation;

namespace Game.Tests.Foundation;

public sealed class PersistentDictionaryTests : RuntimeTest
{
    private static readonly DateTime Start = new(2024, 3, 15, 14, 5, 9, 700, DateTimeKind.Utc);

    [Fact]
    public void Values_lie_under_the_prefix_and_the_key()
    {
        var now = Start;
        var stored = new PersistentDictionary("Analytics_p1", () => now);
        // A date that was never stored gives no difference.
        Assert.Equal(TimeSpan.Zero, stored.GetDateDiff("session"));

        stored.SetDate("session", Start);
        stored.IncrementCounter("runs");
        // Both increments share one key and start from nothing: 0 + 1 + 4 = 5.
        stored.IncrementIntValue("runs", 4);
        stored.IncrementFloatValue("spent", 0.5f);
        // The stored text drops the 700 milliseconds, hence the tolerance below.
        Assert.Equal("03/15/2024 14:05:09", Preferences.Current.GetString("Analytics_p1_session"));
        Assert.Equal(5, Preferences.Current.GetInt("Analytics_p1_runs"));
        Assert.Equal(0.5f, stored.GetFloat("spent", 9));
        Assert.Equal(9, stored.GetInt("other", 9));

        now += TimeSpan.FromHours(30);
        Assert.Equal(30, stored.GetDateDiff("session").TotalHours, 0.001);
    }
}
