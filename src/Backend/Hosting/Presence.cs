using Backend.Storage;
using Protos;

namespace Backend.Hosting;

/// <summary>Knows who is there, and who is in a match.</summary>
internal sealed class Presence(World world)
{
    private readonly HashSet<string> _fighters = [];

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
    public void Tell(string playerId) => Do(playerId, static part =>
    {
        part.Move();
        part.Show();
    });

    /// <inheritdoc cref="IPresencePart.Show"/>
    public void Show(string playerId) => Do(playerId, static part => part.Show());

    private void Do(string playerId, Action<IPresencePart> act) => world.Soon(transaction =>
    {
        if (transaction.Find(playerId) is not { } player)
            return;

        foreach (var part in Parts<IPresencePart>.Make(new Visit(transaction, player)))
            act(part);
    });
}
