namespace Game.Metagame.Shop;

/// <summary>Brings payments together with what the server says of them, whichever comes first.</summary>
internal sealed class Receipts
{
    private readonly Dictionary<string, TaskCompletionSource<bool>> _verdicts = [];
    private readonly HashSet<string> _expected = [];

    /// <summary>Waits until the server has said whether a payment was genuine, however long that takes.</summary>
    public Task<bool> Wait(string transactionId) => Get(transactionId).Task;

    /// <summary>Knows a payment, although nobody may wait for word of it.</summary>
    public void Expect(string transactionId)
    {
        _expected.Add(transactionId);
        Get(transactionId);
    }

    /// <summary>This run of the program has paid.</summary>
    public bool IsExpected(string transactionId) => _expected.Contains(transactionId);

    /// <summary>Takes in what the server says; the first word counts.</summary>
    /// <returns>False for a payment that nobody here has heard of.</returns>
    public bool Hear(string transactionId, bool isValid)
    {
        var isKnown = _verdicts.ContainsKey(transactionId);
        Get(transactionId).TrySetResult(isValid);
        return isKnown;
    }

    private TaskCompletionSource<bool> Get(string transactionId)
    {
        if (!_verdicts.TryGetValue(transactionId, out var verdict))
            _verdicts.Add(transactionId, verdict = new TaskCompletionSource<bool>());

        return verdict;
    }
}
