using Backend.Hosting;
using Backend.Storage;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Matches;

/// <summary>The session of a match server, over a connection of its own or through a cluster.</summary>
internal sealed class RoomSession(World world) : IConversation
{
    /// <summary>Milliseconds of silence after which a match server in a cluster gets no more players.</summary>
    private const int LongestSilence = 2500;

    private static readonly RoomRoutes Routes = new();

    private long _lastSign = long.MaxValue;

    /// <summary>Time of the last sign of life, by <see cref="Environment.TickCount64"/>.
    /// With a connection of its own, the connection itself is the sign.</summary>
    public long LastSign
    {
        get => Interlocked.Read(ref _lastSign);
        set => Interlocked.Exchange(ref _lastSign, value);
    }

    /// <summary>True if the match server may be unreachable. It gets no more players, since it could not ask about them.</summary>
    public bool IsSilent => Environment.TickCount64 - LastSign > LongestSilence;

    public Task<IMessage> Answer(string route, ReadOnlyMemory<byte> args) =>
        world.Answer(route, transaction => Routes.Answer(route, args, new RoomCall(transaction, this), transaction.Revoke));

    public void End() => world.Insist(transaction => transaction.Shared<Matchmaking>().Close(this));
}

/// <summary>A request from a match server.</summary>
internal sealed record RoomCall(Transaction Transaction, RoomSession Room);

/// <summary>The routes of match servers.</summary>
[Handlers] internal sealed partial class RoomRoutes : Dispatcher<RoomCall>;
