namespace Game.Metagame.AbTests;

/// <summary>An A/B test whose group the client itself draws, once for each installation.</summary>
/// <param name="WinningGroup">The group that everybody gets after the end of the test; null while it runs.</param>
public sealed record LocalABTest(string Name, IReadOnlyList<LocalABTest.TestGroup> Groups, string? WinningGroup = null)
{
    /// <summary>How the tutorial highlights the button to press.</summary>
    public static LocalABTest TutorialHighlight { get; } = new("TutorialHighlight", [new TestGroup("TutorialHand", 50), new TestGroup("TutorialShine", 50)], "TutorialHand");

    /// <param name="roll">A random number from 0 to 99.</param>
    public string Draw(int roll)
    {
        if (WinningGroup != null)
            return WinningGroup;

        var sum = 0;
        return Groups.First(group => (sum += group.Probability) > roll).Group;
    }

    /// <param name="Probability">In per cent. The groups of a test add up to 100.</param>
    public sealed record TestGroup(string Group, int Probability);
}
