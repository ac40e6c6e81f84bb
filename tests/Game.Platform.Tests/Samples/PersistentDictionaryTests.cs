using Game.Platform.Samples;
using Game.Testing;

namespace Game.Platform.Tests.Samples;

public sealed class PersistentDictionaryTests() : RuntimeTest(new MovableClock())
{
    [Fact]
    public void Values_lie_under_the_prefix_and_the_key()
    {
        var stored = new PersistentDictionary("Analytics_p1");
        stored.IncrementCounter("runs");
        stored.IncrementIntValue("runs", 4);
        stored.IncrementFloatValue("spent", 0.5f);
        Assert.Equal(5, Runtime.Current.Get<PreferenceStore>().GetInt("Analytics_p1_runs"));
        Assert.Equal(0.5f, stored.GetFloat("spent", 9));
        Assert.Equal(9, stored.GetInt("other", 9));
    }

    [Fact]
    public void Dates_are_whole_seconds_in_the_same_words_everywhere()
    {
        var stored = new PersistentDictionary("Analytics_p1");
        Assert.Equal(TimeSpan.Zero, stored.GetDateDiff("session"));

        stored.SetDate("session", new DateTime(2030, 4, 30, 6, 0, 9, 700, DateTimeKind.Utc));
        Assert.Equal("04/30/2030 06:00:09", Runtime.Current.Get<PreferenceStore>().GetString("Analytics_p1_session"));
        Assert.Equal(new TimeSpan(1, 5, 59, 51), stored.GetDateDiff("session"));
    }
}
