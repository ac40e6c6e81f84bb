using Game.Account.Routes;
using Game.Match.Hosting;
using Google.Protobuf;

namespace Game.Match.Tests;

/// <summary>A cluster whose answers a test writes, by route; whatever it does not know fails.</summary>
internal sealed class ScriptedCluster : IClusterServerInterface
{
    public Dictionary<string, Func<IMessage, IMessage>> Answers { get; } = [];

    /// <summary>The routes that were called.</summary>
    public List<string> Calls { get; } = [];

    /// <summary>No answer comes before this has ended.</summary>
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
