using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Game.Account.Tests.Routes;

/// <summary>Test routes of a gate: its keeper lets in only the person whose name he knows.</summary>
[Routes("test.gateHandler")]
public interface IGate
{
    Task<DefaultAnswer> Knock(DefaultArgs name);

    [Route("open"), RefusesByCode(QuenzaCodes.Created)] Task<DefaultAnswer> Enter(DefaultArgs name);

    [RefusesByCode, Panics] Task<DefaultAnswer> Pay(DefaultArgs name);

    Task<TimestampUTCAnswer> TellTime();
}

/// <param name="Known">The name of the person who may pass.</param>
internal sealed record Keeper(string Known, ulong Time);

internal sealed class GateHandler(Keeper keeper) : IGate
{
    public async Task<DefaultAnswer> Knock(DefaultArgs name) => name.Parameter == keeper.Known ? new DefaultAnswer() : throw new RequestException(QuenzaCodes.Banned, "go away");

    public async Task<DefaultAnswer> Enter(DefaultArgs name) => name.Parameter == "new" ? new DefaultAnswer { Code = QuenzaCodes.Created } : await Knock(name);

    public Task<DefaultAnswer> Pay(DefaultArgs name) => Knock(name);

    public async Task<TimestampUTCAnswer> TellTime() => new() { TimestampUtc = keeper.Time };
}

[Handlers] internal sealed partial class GateRoutes : Dispatcher<Keeper>;

/// <summary>Sends requests to the keeper in the serialized form that a connection would carry.</summary>
internal sealed class Path(Keeper keeper) : IRequestSender
{
    private readonly GateRoutes _routes = new();

    /// <summary>The routes of all requests with the codes of their answers.</summary>
    public List<(string Route, string Answer)> Seen { get; } = [];

    public async Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
    {
        Seen.Add((route.Name, "error"));
        var answer = await _routes.Answer(route.Name, args.ToByteArray(), keeper);
        Seen[^1] = (route.Name, answer is DefaultAnswer { Code: var code } ? code : "");
        return new MessageParser<T>(static () => new T()).ParseFrom(answer.ToByteArray());
    }
}
