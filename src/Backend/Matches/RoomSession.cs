using Backend.Hosting;
using Backend.Storage;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Matches;

/// <summary>The connection of a match server.</summary>
internal sealed class RoomSession(World world) : IConversation
{
    private static readonly RoomRoutes Routes = new();

    public Task<IMessage> Answer(string route, ReadOnlyMemory<byte> args) =>
        world.Answer(route, transaction => Routes.Answer(route, args, new RoomCall(transaction, this)));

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
