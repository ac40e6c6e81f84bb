using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.AbTests;

/// <summary>Draws the groups of the client's own A/B tests and stores them.</summary>
public sealed partial class LocalABTestManager
{
    private const int Percent = 100;

    private readonly OrderedDictionary<string, LocalABTest> _tests = [];

    [Dependency] private partial RandomSource Random { get; }
    [Dependency] private static partial GameAnalytics Analytics { get; }

    public void AddTest(LocalABTest test)
    {
        if (test.Groups.Sum(static group => group.Probability) == Percent)
            _tests[test.Name] = test;
        else
            Log.Error($"<LocalABTestManager> Group probability does not sum to 100 for {test.Name}");
    }

    /// <summary>Draws a group for each test that has none yet.</summary>
    public void DrawTests()
    {
        foreach (var test in _tests.Values.Where(static test => !PlayerPreferences.IsABTestDrawn(test.Name)))
        {
            var group = test.Draw(Random.Next(Percent));
            PlayerPreferences.SetIsABTestDrawn(test.Name, group);
            if (test.WinningGroup == null)
                Analytics.Send(new TestAttribution(test.Name, group));
        }
    }

    /// <summary>The drawn group; empty if none has been drawn.</summary>
    public string GetGroup(string test) => PlayerPreferences.IsABTestDrawn(test) ? PlayerPreferences.GetABTestGroup(test) : "";

    /// <summary>Describes the groups for the server, which stores them in a new account.</summary>
    public LocalAbTestArgs Describe() => new()
    {
        AbTests = { _tests.Keys.Select(name => new LocalAbTestEntry { Name = name, Group = PlayerPreferences.GetABTestGroup(name) }) },
    };
}
