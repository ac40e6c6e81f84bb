namespace Backend.Matches;

/// <summary>The parties that wait for a match, in the order in which they came.</summary>
/// <remarks>At a full server, thousands wait and search again every few seconds. So no method looks at each of them, except <see cref="All"/>.</remarks>
internal sealed class WaitingParties
{
    private readonly LinkedList<Entry> _entries = [];
    private readonly Dictionary<string, LinkedListNode<Entry>> _byPlayer = [];

    /// <summary>The players without any room to go to, by game mode.</summary>
    private readonly Dictionary<string, int> _withoutRoom = [];

    /// <summary>A copy, so that parties can be removed meanwhile.</summary>
    public Party[] All => [.. _entries.Select(static entry => entry.Party)];

    public bool Contains(Party party) => FindNode(party) != null;

    /// <summary>The party in which a player waits; null if the player does not wait.</summary>
    public Party? Find(string playerId) => _byPlayer.GetValueOrDefault(playerId)?.Value.Party;

    /// <summary>Adds a party. None of its players may be waiting already.</summary>
    public void Add(Party party)
    {
        var node = _entries.AddLast(new Entry(party));
        foreach (var playerId in party.PlayerIds)
            _byPlayer.Add(playerId, node);
    }

    public void Remove(Party party)
    {
        if (FindNode(party) is not { } node)
            return;

        SetWithoutRoom(party, false);
        _entries.Remove(node);
        foreach (var playerId in party.PlayerIds)
            _byPlayer.Remove(playerId);
    }

    /// <summary>Notes whether a waiting party needs a further room.</summary>
    public void SetWithoutRoom(Party party, bool isWithoutRoom)
    {
        if (FindNode(party) is not { } node || node.Value.IsWithoutRoom == isWithoutRoom)
            return;

        node.Value.IsWithoutRoom = isWithoutRoom;
        _withoutRoom[party.Mode.Key] = CountWithoutRoom(party.Mode.Key) + (isWithoutRoom ? party.PlayerIds.Count : -party.PlayerIds.Count);
    }

    /// <summary>The number of players who need a further room of a game mode.</summary>
    public int CountWithoutRoom(string mode) => _withoutRoom.GetValueOrDefault(mode);

    private LinkedListNode<Entry>? FindNode(Party party) =>
        _byPlayer.GetValueOrDefault(party.PlayerIds[0]) is { } node && ReferenceEquals(node.Value.Party, party) ? node : null;

    private sealed class Entry(Party party)
    {
        public Party Party => party;
        public bool IsWithoutRoom { get; set; }
    }
}
