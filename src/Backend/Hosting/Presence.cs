using Backend.Storage;
using Protos;

namespace Backend.Hosting;

/// <summary>Knows who is there, and who is in a match.</summary>
internal sealed class Presence(World world)
{
    /// <summary>Others hear of a player no more often, however often he changes: each time, that takes as long as all his friends and his clan together.</summary>
    private const double SecondsBetweenNews = 1;

    private readonly HashSet<string> _fighters = [];

    /// <summary>Those of whom the others have just heard, and whether there is more to tell by now.</summary>
    private readonly Dictionary<string, bool> _shown = [];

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
        if (_shown.TryAdd(playerId, false))
            world.Soon(transaction => Show(transaction, playerId));
        else
            _shown[playerId] = true;
    }

    private void Show(Transaction transaction, string playerId)
    {
        world.Later(SecondsBetweenNews, later =>
        {
            _shown.Remove(playerId, out var hasChanged);
            if (hasChanged)
            {
                _shown.Add(playerId, false);
                Show(later, playerId);
            }
        });
        Do(transaction, playerId, static part => part.Show());
    }

    private static void Do(Transaction transaction, string playerId, Action<IPresencePart> act)
    {
        if (transaction.Find(playerId) is not { } player)
            return;

        foreach (var part in Parts<IPresencePart>.Make(new Visit(transaction, player)))
            act(part);
    }
}
