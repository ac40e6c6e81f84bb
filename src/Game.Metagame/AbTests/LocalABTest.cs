namespace Game.Metagame.AbTests;

/// <summary>A test whose groups this program draws itself, once for each installation.</summary>
/// <param name="WinningGroup">The test is over, and everybody gets this group.</param>
public sealed record LocalABTest(string Name, IReadOnlyList<LocalABTest.TestGroup> Groups, string? WinningGroup = null)
{
    /// <summary>How the tutorial points at what is to be pressed.</summary>
    public static LocalABTest TutorialHighlight { get; } = new("TutorialHighlight", [new TestGroup("TutorialHand", 50), new TestGroup("TutorialShine", 50)], "TutorialHand");

    /// <param name="roll">From 0 to 99.</param>
    public string Draw(int roll)
    {
        if (WinningGroup != null)
            return WinningGroup;

        var sum = 0;
        return Groups.First(group => (sum += group.Probability) > roll).Group;
    }

    /// <param name="Probability">In percent; those of a test add up to 100.</param>
    public sealed record TestGroup(string Group, int Probability);
}
