using Backend.Storage;
using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Backend.Hosting;

/// <summary>One connection of a player, who may not be logged in yet.</summary>
/// <param name="admitted">Called after the login, with whether the player has ever finished a match.</param>
internal sealed class Session(World world, ServerConnection connection, Caller caller, Action<bool> admitted) : IConversation, IPushSender
{
    private static readonly EntranceRoutes Entrances = new();
    private static readonly PatientRoutes Patient = new();
    private static readonly PlayerRoutes Routes = new();
    private static readonly CheatRoutes Cheats = new();

    private string _playerId = "";
    private bool _isRetired;
    private DeedMemory _memory = new();

    /// <summary>Unix time at which the client last received the account or a part of it.</summary>
    public long ToldAt { get; set; }

    /// <summary>The options that the client sent when it connected.</summary>
    public IReadOnlyDictionary<string, string> Options => connection.Options;

    /// <inheritdoc cref="Caller.Origin"/>
    public string? Origin => caller.Origin;

    /// <remarks>Answers are sent in the order of the changes that they report, and so are pushes.</remarks>
    public async Task<IMessage> Answer(string route, ReadOnlyMemory<byte> args)
    {
        await caller.TakeTurn(waits: true).ConfigureAwait(false);
        return await (Patient.Knows(route) ? AnswerPatiently(route, args) : world.Answer(route, transaction => Answer(route, args, transaction), caller.Origin)).ConfigureAwait(false);
    }

    public void End()
    {
        // A connection without a login leaves nothing behind. While nothing can be stored, players open ever more of them.
        if (_playerId.Length > 0)
            world.Insist(_ => Leave());
    }

    public void Send<T>(Push<T> push, T message) where T : IMessage<T>, new() => connection.Send(push, message);

    /// <summary>Called when the player logs in on another connection. That login has
    /// already received the account, so later requests here must change nothing.</summary>
    public void Retire() => _isRetired = true;

    /// <summary>Logs the player out and closes the connection for good.</summary>
    public void Kick()
    {
        _playerId = "";
        _ = connection.Kick().AsTask();
    }

    /// <summary>Closes the connection. The client reconnects at once, and is then told the reason.</summary>
    public void SendAway()
    {
        Send(ILogin.SentAway, new DefaultAnswer());
        _ = connection.DisposeAsync().AsTask();
    }

    /// <param name="hasPlayed">True if the player has ever finished a match.</param>
    public void Enter(string playerId, bool hasPlayed)
    {
        if (_playerId != playerId)
            Leave();

        (_playerId, _isRetired, ToldAt, _memory) = (playerId, false, world.ReadTime(), new DeedMemory());
        world.Sessions.Enter(playerId, this);
        world.Get<Presence>().Tell(playerId);
        admitted(hasPlayed);
    }

    /// <summary>Records that the player has finished a match, which protects the connection on a full server.</summary>
    public void FinishMatch() => admitted(true);

    private void Leave()
    {
        if (world.Sessions.Leave(_playerId, this))
            world.Get<Presence>().Tell(_playerId);
    }

    private async Task<IMessage> AnswerPatiently(string route, ReadOnlyMemory<byte> args)
    {
        await world.Do(CheckAnnouncement, caller.Origin).ConfigureAwait(false);
        return await Patient.Answer(route, args, world).ConfigureAwait(false);
    }

    /// <exception cref="RequestException">The server is in maintenance, or the client is too old.</exception>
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

        // Close the connection rather than answer with an error: the request may be the retry of one that succeeded.
        if (_isRetired)
            _ = connection.Kick().AsTask();

        var player = (_isRetired ? null : transaction.Find(_playerId)) ?? throw new RequestException(QuenzaCodes.Unauthorized, "not logged in");
        if (Routes.Refreshes(route))
            ToldAt = transaction.Now;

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

/// <summary>Routes that need no login.</summary>
[Handlers] internal sealed partial class EntranceRoutes : Dispatcher<Entrance>;

/// <summary>Routes that need no login and whose handlers may await other
/// services. They access accounts only through <see cref="World.Do"/>.</summary>
[Handlers] internal sealed partial class PatientRoutes : Dispatcher<World>;

/// <summary>The routes of players.</summary>
[Handlers] internal sealed partial class PlayerRoutes : Dispatcher<Visit>;

/// <summary>The routes of cheats.</summary>
[Handlers] internal sealed partial class CheatRoutes : Dispatcher<Cheat>;
