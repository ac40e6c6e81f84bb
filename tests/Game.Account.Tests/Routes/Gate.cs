using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Game.Account.Tests.Routes;

/// <summary>A door whose keeper lets in whom he knows.</summary>
[Routes("test.gateHandler")]
public interface IGate
{
    Task<DefaultAnswer> Knock(DefaultArgs name);

    [Route("open"), RefusesByCode(QuenzaCodes.Created)] Task<DefaultAnswer> Enter(DefaultArgs name);

    [RefusesByCode, Panics] Task<DefaultAnswer> Pay(DefaultArgs name);

    Task<TimestampUTCAnswer> TellTime();
}

/// <param name="Known">Whom the keeper knows.</param>
internal sealed record Keeper(string Known, ulong Time);

internal sealed class GateHandler(Keeper keeper) : IGate
{
    public async Task<DefaultAnswer> Knock(DefaultArgs name) => name.Parameter == keeper.Known ? new DefaultAnswer() : throw new RequestException(QuenzaCodes.Banned, "go away");

    public async Task<DefaultAnswer> Enter(DefaultArgs name) => name.Parameter == "new" ? new DefaultAnswer { Code = QuenzaCodes.Created } : await Knock(name);

    public Task<DefaultAnswer> Pay(DefaultArgs name) => Knock(name);

    public async Task<TimestampUTCAnswer> TellTime() => new() { TimestampUtc = keeper.Time };
}

[Handlers] internal sealed partial class GateRoutes : Dispatcher<Keeper>;

/// <summary>Takes requests to the keeper as the bytes that a connection would carry.</summary>
internal sealed class Path(Keeper keeper) : IRequestSender
{
    private readonly GateRoutes _routes = new();

    /// <summary>What was asked, and what came back.</summary>
    public List<(string Route, string Answer)> Seen { get; } = [];

    public async Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
    {
        Seen.Add((route.Name, "error"));
        var answer = await _routes.Answer(route.Name, args.ToByteArray(), keeper);
        Seen[^1] = (route.Name, answer is DefaultAnswer { Code: var code } ? code : "");
        return new MessageParser<T>(static () => new T()).ParseFrom(answer.ToByteArray());
    }
}
