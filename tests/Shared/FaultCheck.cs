namespace Game.Testing;

/// <summary>Fails a test with the faults of the program under test. They say more than the assertion that would fail because of them.</summary>
/// <param name="find">Returns all faults so far.</param>
public sealed class FaultCheck(Func<IEnumerable<string>> find)
{
    private const int MostShown = 20;

    private bool _hasFailed;

    /// <summary>Whether the test provokes faults and checks them itself.</summary>
    public bool AreExpected { get; set; }

    public void Run()
    {
        // Fails only once, so that a clean-up after the failure does not hide its place.
        if (AreExpected || _hasFailed)
            return;

        var faults = find().Distinct().Take(MostShown).ToArray();
        if (faults.Length == 0)
            return;

        _hasFailed = true;
        Assert.Fail(string.Join('\n', faults));
    }
}
