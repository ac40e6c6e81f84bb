using Backend.Storage;
using Microsoft.Data.Sqlite;
using Protos;

namespace Backend.Hosting;

/// <summary>Knows who is there, and who is in a match.</summary>
internal sealed class Presence(World world)
{
    /// <summary>Others hear of a player no more often, however often he changes: each time, that takes as long as all his friends and his clan together.</summary>
    private const double SecondsBetweenNews = 1;

    /// <summary>Many wait at the same time, and share a timer.</summary>
    private const double ShortestPause = 0.02;

    private readonly HashSet<string> _fighters = [];

    /// <summary>Those of whom the others have just heard, and whether there is more to tell by now.</summary>
    private readonly Dictionary<string, bool> _shown = [];

    /// <summary>The same players, the first one first.</summary>
    private readonly Queue<(string PlayerId, long ShownAt)> _order = [];

    /// <summary>Since when the timer runs; none while nobody needs it.</summary>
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
        if (_fighters.Remove(playerId))
            Tell(playerId);
    }

    /// <summary>Lets everybody whom it concerns know that the player has come, or gone.</summary>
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
            world.Soon(transaction => Do(transaction, playerId, static part => part.Show()));
        }

        // The timer's work is lost when the disk fails just then.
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
        world.Later(Math.Max(ShortestPause, seconds), transaction =>
        {
            // One that was late only, and not lost, has been replaced.
            if (_timedAt == timedAt)
                ShowAgain(transaction);
        });
    }

    /// <summary>Tells what is new of those of whom the others last heard long enough ago.</summary>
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
            try
            {
                Do(transaction, first.PlayerId, static part => part.Show());
            }
            catch (Exception fault) when (fault is not SqliteException)
            {
                // All others are still to be shown.
                world.Options.Report("Nobody hears how a player is", fault);
            }
        }

        _timedAt = null;
    }

    private static void Do(Transaction transaction, string playerId, Action<IPresencePart> act)
    {
        if (transaction.Find(playerId) is not { } player)
            return;

        foreach (var part in Parts<IPresencePart>.Make(new Visit(transaction, player)))
            act(part);
    }
}
