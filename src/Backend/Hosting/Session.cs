using Backend.Storage;
using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Hosting;

/// <summary>One connection of a player, who may have to say yet who he is.</summary>
internal sealed class Session(Ledger ledger, World world, ServerConnection connection) : IPushSender
{
    private static readonly EntranceRoutes Entrances = new();
    private static readonly PlayerRoutes Routes = new();

    /// <summary>Empty before he has logged in. Transactions alone read and change it.</summary>
    public string PlayerId { get; private set; } = "";

    public IReadOnlyDictionary<string, string> Options => connection.Options;

    public async Task Serve(CancellationToken cancellation)
    {
        try
        {
            await connection.Serve(Answer, cancellation).ConfigureAwait(false);
        }
        finally
        {
            await ledger.Do(() => new Entrance(world, this), static entrance => entrance.Leave()).ConfigureAwait(false);
        }
    }

    public void Send<T>(Push<T> push, T message) where T : IMessage<T>, new() => connection.Send(push, message);

    public void Kick()
    {
        PlayerId = "";
        _ = connection.Kick().AsTask();
    }

    public void Enter(string playerId)
    {
        if (PlayerId.Length > 0 && PlayerId != playerId)
            world.Sessions.Leave(PlayerId, this);

        PlayerId = playerId;
        world.Sessions.Enter(playerId, this);
    }

    /// <remarks>Answers leave in the order of the changes that they tell of, and between the pushes of others.</remarks>
    private Task<IMessage> Answer(string route, ReadOnlyMemory<byte> args) => Entrances.Knows(route)
        ? ledger.Do(() => new Entrance(world, this), entrance => Done(route, Entrances.Answer(route, args, entrance)), TaskCreationOptions.None)
        : ledger.Do(() => new Visit(world, this), visit => Done(route, Routes.Answer(route, args, visit)), TaskCreationOptions.None);

    private static IMessage Done(string route, Task<IMessage> answer) =>
        answer.IsCompleted ? answer.GetAwaiter().GetResult() : throw new InvalidOperationException($"The handler of {route} waits for something, and everybody else for him.");
}

/// <summary>The routes of those who have not logged in.</summary>
[Handlers] internal sealed partial class EntranceRoutes : Dispatcher<Entrance>;

/// <summary>The routes of players.</summary>
[Handlers] internal sealed partial class PlayerRoutes : Dispatcher<Visit>;
