using Backend.Storage;
using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Hosting;

/// <summary>One connection of a player, who may have to say yet who he is.</summary>
/// <param name="admitted">Hears that he has logged in, and whether he has ever finished a match.</param>
internal sealed class Session(World world, ServerConnection connection, Caller caller, Action<bool> admitted) : IConversation, IPushSender
{
    private static readonly EntranceRoutes Entrances = new();
    private static readonly PatientRoutes Patient = new();
    private static readonly PlayerRoutes Routes = new();
    private static readonly CheatRoutes Cheats = new();

    private string _playerId = "";
    private bool _isRetired;
    private DeedMemory _memory = new();

    /// <summary>When the player's program was last told how the whole account is.</summary>
    public long ToldAt { get; set; }

    /// <summary>What the player's program said of itself.</summary>
    public IReadOnlyDictionary<string, string> Options => connection.Options;

    /// <remarks>Answers leave in the order of the changes that they tell of, and so do pushes.</remarks>
    public async Task<IMessage> Answer(string route, ReadOnlyMemory<byte> args)
    {
        await caller.TakeTurn(waits: true).ConfigureAwait(false);
        return await (Patient.Knows(route) ? AnswerPatiently(route, args) : world.Answer(route, transaction => Answer(route, args, transaction), caller.Origin)).ConfigureAwait(false);
    }

    public void End() => world.Do(_ => Leave());

    public void Send<T>(Push<T> push, T message) where T : IMessage<T>, new() => connection.Send(push, message);

    /// <summary>Somebody logs in as this player, and is told of the account as it is: what is still asked here comes too late.</summary>
    public void Retire() => _isRetired = true;

    /// <summary>Sends away whoever is there as this player.</summary>
    public void Kick()
    {
        _playerId = "";
        _ = connection.Kick().AsTask();
    }

    /// <summary>Ends the connection. The player's program comes again, and hears then what the matter is.</summary>
    public void Disconnect() => _ = connection.DisposeAsync().AsTask();

    /// <param name="hasPlayed">He has finished a match at some time.</param>
    public void Enter(string playerId, bool hasPlayed)
    {
        if (_playerId != playerId)
            Leave();

        (_playerId, _isRetired, ToldAt, _memory) = (playerId, false, world.ReadTime(), new DeedMemory());
        world.Sessions.Enter(playerId, this);
        world.Get<Presence>().Tell(playerId);
        admitted(hasPlayed);
    }

    /// <summary>The player has finished a match.</summary>
    public void FinishMatch() => admitted(true);

    private bool Leave()
    {
        if (!world.Sessions.Leave(_playerId, this))
            return false;

        world.Get<Presence>().Tell(_playerId);
        return true;
    }

    private async Task<IMessage> AnswerPatiently(string route, ReadOnlyMemory<byte> args)
    {
        await world.Do(CheckAnnouncement, caller.Origin).ConfigureAwait(false);
        return await Patient.Answer(route, args, world).ConfigureAwait(false);
    }

    /// <exception cref="RequestException">Nobody is let in now, or not with this program.</exception>
    private bool CheckAnnouncement(Transaction transaction)
    {
        world.Options.FindAnnouncement().Check(transaction.Now, Options);
        return true;
    }

    private Task<IMessage> Answer(string route, ReadOnlyMemory<byte> args, Transaction transaction)
    {
        CheckAnnouncement(transaction);
        if (Entrances.Knows(route))
            return Entrances.Answer(route, args, new Entrance(transaction, this), transaction.Revoke);

        // An answer would say that it failed, and it may be something that was done before and is asked for again.
        if (_isRetired)
            _ = connection.Kick().AsTask();

        var player = (_isRetired ? null : transaction.Find(_playerId)) ?? throw new RequestException(QuenzaCodes.Unauthorized, "not logged in");
        if (connection.Deed is not { } deed || !(Routes.IsDeed(route) || Cheats.IsDeed(route)))
            return Answer(route, args, new Visit(transaction, player));

        var visit = new Visit(transaction, player);
        if (_memory.Recall(visit, deed) is { } known)
            return Task.FromResult(known);

        var answer = Answer(route, args, visit);
        if (answer.IsCompletedSuccessfully && !transaction.IsRevoked)
            _memory.Keep(visit, deed, answer.Result);

        return answer;
    }

    private Task<IMessage> Answer(string route, ReadOnlyMemory<byte> args, Visit visit) => world.Options.AllowsCheats && Cheats.Knows(route)
        ? Cheats.Answer(route, args, new Cheat(visit), visit.Transaction.Revoke)
        : Routes.Answer(route, args, visit, visit.Transaction.Revoke);
}

/// <summary>The routes of those who have not logged in.</summary>
[Handlers] internal sealed partial class EntranceRoutes : Dispatcher<Entrance>;

/// <summary>The routes of those who have not logged in, whose handlers may wait for others and touch accounts only by <see cref="World.Do"/>.</summary>
[Handlers] internal sealed partial class PatientRoutes : Dispatcher<World>;

/// <summary>The routes of players.</summary>
[Handlers] internal sealed partial class PlayerRoutes : Dispatcher<Visit>;

/// <summary>The routes of developers.</summary>
[Handlers] internal sealed partial class CheatRoutes : Dispatcher<Cheat>;
