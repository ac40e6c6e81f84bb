using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Match.Hosting;

/// <summary>Sends each request to a random one of the known metagame servers.</summary>
/// <remarks>The service discovery adds and removes servers from its own threads.</remarks>
public sealed class QuenzaClusterServer(IClusterBus bus, TimeSpan? timeOut = null) : IClusterServerInterface, IAsyncDisposable
{
    /// <summary>Short, because players wait for the answer before they can enter the match.</summary>
    private static readonly TimeSpan DefaultTimeOut = TimeSpan.FromSeconds(5);

    private readonly Lock _lock = new();
    private readonly List<string> _validServers = [];
    private Action? _ready;

    public Action Ready
    {
        set
        {
            lock (_lock)
            {
                if (_validServers.Count == 0)
                {
                    _ready = value;
                    return;
                }
            }

            value();
        }
    }

    public object? Connection => bus.Connection;

    public void AddServer(string serverId)
    {
        Action? ready;
        lock (_lock)
        {
            _validServers.Add(serverId);
            ready = _ready;
            _ready = null;
        }

        ready?.Invoke();
    }

    public void RemoveServer(string serverId)
    {
        lock (_lock)
            _validServers.Remove(serverId);
    }

    /// <summary>Closes the connection, by which the metagame learns that this match server is gone.</summary>
    public ValueTask DisposeAsync() => (bus as IAsyncDisposable)?.DisposeAsync() ?? default;

    public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
    {
        var servers = ListServers();
        if (servers.Length == 0)
            return Task.FromException<T>(new RequestException(QuenzaCodes.NotFound, "RPC call failed: no metagame server is known"));

        var request = args.ToByteArray();
        return Task.Run(() => Call<T>(servers, route, request));
    }

    /// <summary>Tries servers in turn, as the service discovery may still list some that are gone.</summary>
    private async Task<T> Call<T>(string[] servers, Route route, byte[] request) where T : IMessage<T>, new()
    {
        foreach (var serverId in servers[..^1])
        {
            try
            {
                return await Call<T>(serverId, route, request).ConfigureAwait(false);
            }
            catch (RequestException refusal) when (refusal.Code == QuenzaCodes.NotFound)
            {
                // This server is gone. The next one may still run.
            }
        }

        return await Call<T>(servers[^1], route, request).ConfigureAwait(false);
    }

    private async Task<T> Call<T>(string serverId, Route route, byte[] request) where T : IMessage<T>, new()
    {
        var limit = timeOut ?? DefaultTimeOut;
        using var cancellation = new CancellationTokenSource(limit);
        try
        {
            // WaitAsync also ends the wait for a bus that ignores the cancellation.
            var answer = await bus.Call(serverId, route, request, cancellation.Token).WaitAsync(cancellation.Token).ConfigureAwait(false);
            var message = new T();
            message.MergeFrom(answer);
            return message;
        }
        catch (OperationCanceledException) when (cancellation.IsCancellationRequested)
        {
            throw new RequestException(QuenzaCodes.Timeout, $"RPC call failed: {serverId} did not answer {route} within {limit.TotalSeconds} s");
        }
    }

    /// <summary>The known servers in their order, from a random one on.</summary>
    private string[] ListServers()
    {
        lock (_lock)
        {
            var first = _validServers.Count > 0 ? Runtime.Current.Random.Next(_validServers.Count) : 0;
            return [.. _validServers[first..], .. _validServers[..first]];
        }
    }
}
