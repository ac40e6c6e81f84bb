namespace Game.Metagame;

/// <summary>In-flight requests: what the player has asked for and the server has not answered, each under the thing that is bought or claimed.</summary>
/// <remarks>Whoever asks for the same thing meanwhile, by a second tap or on another screen, waits for the same answer.</remarks>
public sealed class InFlight
{
    private readonly Dictionary<object, Task> _requests = [];
    private readonly Changes _changes = new();

    /// <summary>What is on its way, for screens that show it or sell it only once. Bindings follow.</summary>
    public IReadOnlyCollection<object> Things
    {
        get
        {
            _changes.Read();
            return _requests.Keys;
        }
    }

    /// <summary>Asks for something, unless that is on its way.</summary>
    /// <param name="thing">Names it by value: <c>new MissionReward(missionId)</c>, where that is a record.</param>
    /// <param name="ask">Pays, sends the request and takes in the answer.</param>
    public Task<T> Once<T>(object thing, Func<Task<T>> ask)
    {
        if (_requests.TryGetValue(thing, out var known))
            return (Task<T>)known;

        // It is known before it begins: whoever hears that the price is gone may ask again at once.
        var start = new TaskCompletionSource();
        var request = Ask(start.Task, thing, ask);
        _requests.Add(thing, request);
        _changes.Raise();
        start.SetResult();
        return request;
    }

    /// <inheritdoc cref="Once{T}"/>
    public Task Once(object thing, Func<Task> ask) => Once(thing, async () =>
    {
        await ask();
        return true;
    });

    private async Task<T> Ask<T>(Task start, object thing, Func<Task<T>> ask)
    {
        await start;
        try
        {
            return await ask();
        }
        finally
        {
            _requests.Remove(thing);
            _changes.Raise();
        }
    }
}
