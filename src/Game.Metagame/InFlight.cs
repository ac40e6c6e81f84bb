namespace Game.Metagame;

/// <summary>Requests that the server has not answered yet (in flight), by the thing that is bought or claimed.</summary>
/// <remarks>A second request for the same thing, by another tap or from another screen, gets the same answer.</remarks>
public sealed class InFlight : IDisposable
{
    private readonly Dictionary<object, Task> _requests = [];
    private readonly Changes _changes = new();
    private readonly TaskCompletionSource _end = new();

    /// <summary>The things that are requested now. Screens use them to show progress
    /// and to prevent a second purchase. Bindings update when they change.</summary>
    public IReadOnlyCollection<object> Things
    {
        get
        {
            _changes.Read();
            return _requests.Keys;
        }
    }

    /// <summary>Runs a request, unless one for the same thing is under way. Then its answer is returned.</summary>
    /// <param name="thing">Identifies the request by value, as a record does: <c>new MissionReward(missionId)</c>.</param>
    /// <param name="ask">Takes the price, sends the request and applies the answer.</param>
    public Task<T> Once<T>(object thing, Func<Task<T>> ask)
    {
        if (_requests.TryGetValue(thing, out var known))
            return (Task<T>)known;

        // Add the request before it starts: taking the price may notify screens that ask for the same thing again at once.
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

    /// <summary>Ends all requests for their callers, because the game restarts. Some wait for more than the server, such as payments.</summary>
    public void Dispose() => _end.TrySetException(new RestartException());

    private async Task<T> Ask<T>(Task start, object thing, Func<Task<T>> ask)
    {
        await start;
        try
        {
            var answer = ask();
            if (await Task.WhenAny(answer, _end.Task) != answer)
            {
                // Nobody awaits this answer any more, but a fault in its handling must reach the log.
                answer.Forget();
                await _end.Task;
            }

            return await answer;
        }
        finally
        {
            _requests.Remove(thing);
            _changes.Raise();
        }
    }
}
