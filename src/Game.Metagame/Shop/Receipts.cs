namespace Game.Metagame.Shop;

/// <summary>Matches payments with the server's results, whichever comes first.</summary>
internal sealed class Receipts
{
    private readonly Dictionary<string, TaskCompletionSource<bool>> _verdicts = [];
    private readonly HashSet<string> _expected = [];

    /// <summary>Waits until the server has told whether a payment was genuine. Has no timeout.</summary>
    public Task<bool> Wait(string transactionId) => Get(transactionId).Task;

    /// <summary>Registers a payment of this program run, even if no caller waits for its result.</summary>
    public void Expect(string transactionId)
    {
        _expected.Add(transactionId);
        Get(transactionId);
    }

    /// <summary>True if the payment was made in this program run.</summary>
    public bool IsExpected(string transactionId) => _expected.Contains(transactionId);

    /// <summary>Stores the server's result of a payment. Only the first result counts.</summary>
    /// <returns>False if the payment is unknown.</returns>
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
