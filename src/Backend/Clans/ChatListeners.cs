using System.Threading.Channels;

namespace Backend.Clans;

/// <summary>Who is connected with the chat, every player once, and which clan he listens to.</summary>
internal sealed class ChatListeners
{
    private readonly Dictionary<string, ChatConnection> _players = [];
    private readonly Dictionary<string, HashSet<ChatConnection>> _clans = [];
    private readonly Channel<(ChatConnection[] Listeners, byte[] Packet)> _news = Channel.CreateUnbounded<(ChatConnection[], byte[])>(new UnboundedChannelOptions { SingleReader = true });

    public ChatListeners() => _ = Task.Run(Deliver);

    public IReadOnlyCollection<ChatConnection> Of(string clanId) => _clans.GetValueOrDefault(clanId, []);

    /// <summary>Brings a packet to all of them, after those before it.</summary>
    public void Tell(ChatConnection[] listeners, byte[] packet) => _news.Writer.TryWrite((listeners, packet));

    /// <summary>Whoever was there as this player before has to leave.</summary>
    public void Enter(ChatConnection player)
    {
        if (_players.TryGetValue(player.PlayerId, out var earlier))
        {
            Remove(earlier);
            earlier.Kick();
        }

        _players[player.PlayerId] = player;
    }

    /// <summary>Lets a player hear this clan, and no other one any more; false when he has come again since.</summary>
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

    /// <summary>Ends a player's connection with the chat.</summary>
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

    /// <summary>One thread writes to a whole clan: to wake another one for each member takes longer than what it would do.</summary>
    private async Task Deliver()
    {
        await foreach (var (listeners, packet) in _news.Reader.ReadAllAsync().ConfigureAwait(false))
            Array.ForEach(listeners, listener => listener.Hear(packet));
    }
}
