using Backend.Hosting;
using Backend.Storage;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Matches;

/// <summary>What a match server says and asks, over a connection of its own or through a cluster.</summary>
internal sealed class RoomSession(World world) : IConversation
{
    /// <summary>For so many milliseconds a match server of a cluster may say nothing.</summary>
    private const int LongestSilence = 2500;

    private static readonly RoomRoutes Routes = new();

    private long _lastSign = long.MaxValue;

    /// <summary>When there was the last sign of life, by <see cref="Environment.TickCount64"/>. A connection of its own ends when there is none any more.</summary>
    public long LastSign
    {
        get => Interlocked.Read(ref _lastSign);
        set => Interlocked.Exchange(ref _lastSign, value);
    }

    /// <summary>Nobody knows at the moment how it fares, and it cannot ask who a player is.</summary>
    public bool IsSilent => Environment.TickCount64 - LastSign > LongestSilence;

    public Task<IMessage> Answer(string route, ReadOnlyMemory<byte> args) =>
        world.Answer(route, transaction => Routes.Answer(route, args, new RoomCall(transaction, this), transaction.Revoke));

    public void End() => world.Do(transaction =>
    {
        transaction.Shared<Matchmaking>().Close(this);
        return true;
    });
}

/// <summary>A request of a match server.</summary>
internal sealed record RoomCall(Transaction Transaction, RoomSession Room);

/// <summary>The routes of match servers.</summary>
[Handlers] internal sealed partial class RoomRoutes : Dispatcher<RoomCall>;
