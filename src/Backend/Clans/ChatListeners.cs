namespace Backend.Clans;

/// <summary>Who listens to which clan's chat.</summary>
internal sealed class ChatListeners
{
    private readonly Dictionary<string, HashSet<ChatConnection>> _clans = [];

    public IReadOnlyCollection<ChatConnection> Of(string clanId) => _clans.GetValueOrDefault(clanId, []);

    public void Add(string clanId, ChatConnection listener)
    {
        if (!_clans.TryGetValue(clanId, out var listeners))
            _clans.Add(clanId, listeners = []);

        listeners.Add(listener);
    }

    public void Remove(ChatConnection listener)
    {
        foreach (var (clanId, listeners) in _clans)
        {
            if (listeners.Remove(listener) && listeners.Count == 0)
                _clans.Remove(clanId);
        }
    }
}
