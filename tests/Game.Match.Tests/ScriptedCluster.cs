using Game.Account.Routes;
using Game.Match.Hosting;
using Google.Protobuf;

namespace Game.Match.Tests;

/// <summary>A cluster with answers that the test sets for each route. Requests to other routes fail.</summary>
internal sealed class ScriptedCluster : IClusterServerInterface
{
    public Dictionary<string, Func<IMessage, IMessage>> Answers { get; } = [];

    /// <summary>The routes of all requests.</summary>
    public List<string> Calls { get; } = [];

    /// <summary>Delays all answers until this task has ended.</summary>
    public Task Thinking { get; set; } = Task.CompletedTask;

    public Action Ready
    {
        set => value();
    }

    public void AddServer(string serverId)
    {
    }

    public void RemoveServer(string serverId)
    {
    }

    public async Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
    {
        Calls.Add(route.Name);
        await Thinking;
        return Answers.TryGetValue(route.Name, out var answer) ? (T)answer(args) : throw new RequestException(QuenzaCodes.NotFound, $"method not found: {route}");
    }
}
