using Backend.Storage;
using Microsoft.Data.Sqlite;
using Protos;

namespace Backend.Hosting;

/// <summary>Tracks which players are online and which are in a match.</summary>
internal sealed class Presence(World world)
{
    /// <summary>The shortest interval between two status messages about the same
    /// player, since each one goes to all friends and clan members.</summary>
    private const double SecondsBetweenNews = 1;

    /// <summary>The shortest time in seconds between two runs of the timer. Each run serves all players whose interval has passed.</summary>
    private const double MinPauseSeconds = 0.02;

    private readonly HashSet<string> _fighters = [];

    /// <summary>Players whose status was sent within the interval, with whether it has changed since.</summary>
    private readonly Dictionary<string, bool> _shown = [];

    /// <summary>The same players in the order in which their status was sent.</summary>
    private readonly Queue<(string PlayerId, long ShownAt)> _order = [];

    /// <summary>When the timer was last started; null while none is needed.</summary>
    private long? _timedAt;

    private TimeProvider Clock => world.Options.Clock;

    public OnlineStatus Find(string playerId) =>
        world.Sessions.Find(playerId) == null ? OnlineStatus.Offline
        : _fighters.Contains(playerId) ? OnlineStatus.Battle
        : OnlineStatus.Online;

    public void EnterMatch(string playerId)
    {
        if (_fighters.Add(playerId))
            Tell(playerId);
    }

    public void LeaveMatch(string playerId)
    {
        // Players who are offline stay so. They did not just leave.
        if (_fighters.Remove(playerId) && world.Sessions.Find(playerId) != null)
            Tell(playerId);
    }

    /// <summary>Runs the features' reactions to a player who has connected, disconnected, entered a match or left it.</summary>
    public void Tell(string playerId)
    {
        world.Soon(transaction => Do(transaction, playerId, static part => part.Move()));
        Show(playerId);
    }

    /// <inheritdoc cref="IPresencePart.Show"/>
    public void Show(string playerId)
    {
        if (_shown.ContainsKey(playerId))
            _shown[playerId] = true;
        else
        {
            Note(playerId);
            world.Soon(transaction =>
            {
                // This also tells of changes since the request to send. They would otherwise be repeated a second later.
                if (_shown.ContainsKey(playerId))
                    _shown[playerId] = false;

                Do(transaction, playerId, static part => part.Show());
            });
        }

        // A timer whose transaction failed, for instance on a full disk, never fires again: start a new one.
        if (_timedAt is not { } timedAt || Clock.GetElapsedTime(timedAt).TotalSeconds > 2 * SecondsBetweenNews)
            Await(SecondsBetweenNews);
    }

    private void Note(string playerId)
    {
        _shown.Add(playerId, false);
        _order.Enqueue((playerId, Clock.GetTimestamp()));
    }

    private void Await(double seconds)
    {
        var timedAt = Clock.GetTimestamp();
        _timedAt = timedAt;
        world.Later(Math.Max(MinPauseSeconds, seconds), transaction =>
        {
            // A late timer may have been replaced as lost.
            if (_timedAt == timedAt)
                ShowAgain(transaction);
        });
    }

    /// <summary>Sends the changed status of all players whose interval has passed.</summary>
    private void ShowAgain(Transaction transaction)
    {
        while (_order.TryPeek(out var first))
        {
            var left = SecondsBetweenNews - Clock.GetElapsedTime(first.ShownAt).TotalSeconds;
            if (left > 0)
            {
                Await(left);
                return;
            }

            _order.Dequeue();
            if (!_shown.Remove(first.PlayerId, out var hasChanged) || !hasChanged)
                continue;

            Note(first.PlayerId);
            Do(transaction, first.PlayerId, static part => part.Show());
        }

        _timedAt = null;
    }

    private void Do(Transaction transaction, string playerId, Action<IPresencePart> act)
    {
        if (transaction.Find(playerId) is not { } player)
            return;

        foreach (var part in Parts<IPresencePart>.Make(new Visit(transaction, player)))
        {
            try
            {
                act(part);
            }
            catch (Exception fault) when (fault is not SqliteException)
            {
                // The player's friends, clan and team each have to learn of it, and so do those of others.
                world.Options.Report($"{part.GetType().Name} has missed where a player is", fault);
            }
        }
    }
}
