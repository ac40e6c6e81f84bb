namespace Game.Testing;

/// <summary>Fails a test with the faults of the program under test, which say more than the assertion that they would break.</summary>
/// <param name="find">Lists the faults until now.</param>
public sealed class FaultCheck(Func<IEnumerable<string>> find)
{
    private const int MostShown = 20;

    private bool _hasFailed;

    /// <summary>The test provokes faults and looks at them itself.</summary>
    public bool AreExpected { get; set; }

    public void Run()
    {
        // A test that cleans up after its failure shall not hide where it failed.
        if (AreExpected || _hasFailed)
            return;

        var faults = find().Distinct().Take(MostShown).ToArray();
        if (faults.Length == 0)
            return;

        _hasFailed = true;
        Assert.Fail(string.Join('\n', faults));
    }
}
