using System.Threading.Channels;

namespace Backend.Clans;

/// <summary>The players connected to the chat, one connection each, with the clan that each one listens to.</summary>
internal sealed class ChatListeners
{
    private readonly Dictionary<string, ChatConnection> _players = [];
    private readonly Dictionary<string, HashSet<ChatConnection>> _clans = [];
    private readonly Channel<(ChatConnection[] Listeners, byte[] Packet)> _news = Channel.CreateUnbounded<(ChatConnection[], byte[])>(new UnboundedChannelOptions { SingleReader = true });

    public ChatListeners() => _ = Task.Run(Deliver);

    public IReadOnlyCollection<ChatConnection> Of(string clanId) => _clans.GetValueOrDefault(clanId, []);

    /// <summary>Queues a packet for several listeners, in order.</summary>
    public void Tell(ChatConnection[] listeners, byte[] packet) => _news.Writer.TryWrite((listeners, packet));

    /// <summary>Adds a connection and closes an earlier one of the same player.</summary>
    public void Enter(ChatConnection player)
    {
        if (_players.TryGetValue(player.PlayerId, out var earlier))
        {
            Remove(earlier);
            earlier.Kick();
        }

        _players[player.PlayerId] = player;
    }

    /// <summary>Subscribes a player to one clan in place of the previous one. False if the player has a newer connection.</summary>
    public bool Listen(string clanId, ChatConnection player)
    {
        if (_players.GetValueOrDefault(player.PlayerId) != player)
            return false;

        Leave(player);
        player.ClanId = clanId;
        if (!_clans.TryGetValue(clanId, out var listeners))
            _clans.Add(clanId, listeners = []);

        return listeners.Add(player);
    }

    /// <summary>Closes a player's chat connection.</summary>
    public void SendAway(string playerId) => _players.GetValueOrDefault(playerId)?.Kick();

    public void Remove(ChatConnection player)
    {
        Leave(player);
        if (_players.GetValueOrDefault(player.PlayerId) == player)
            _players.Remove(player.PlayerId);
    }

    private void Leave(ChatConnection player)
    {
        if (_clans.TryGetValue(player.ClanId, out var listeners) && listeners.Remove(player) && listeners.Count == 0)
            _clans.Remove(player.ClanId);
    }

    /// <summary>Writes to all members of a clan from one thread, since waking a thread for each member costs more than the write.</summary>
    private async Task Deliver()
    {
        await foreach (var (listeners, packet) in _news.Reader.ReadAllAsync().ConfigureAwait(false))
            Array.ForEach(listeners, listener => listener.Hear(packet));
    }
}
