using Game.Account.Clans;

namespace Game.Metagame.Clans;

/// <summary>The latest messages of a chat in the server's order. Live messages and the history are merged without duplicates and gaps.</summary>
public sealed class ChatMessageList
{
    private const int MaxMessages = 100;

    private List<ChatMessage> _messages = [];

    /// <summary>The number of messages from before the present connection. Messages may be missing after them.</summary>
    private int _earlier;

    /// <summary>All messages, oldest first.</summary>
    public IReadOnlyList<ChatMessage> All => _messages;

    /// <summary>Marks the start of a connection: messages added from now on are live.</summary>
    public void BeginConnection() => _earlier = _messages.Count;

    /// <summary>Adds a live message.</summary>
    /// <returns>False if the message is already in the list, or its type is unknown.</returns>
    public bool Add(ChatMessage message)
    {
        if (!Enum.IsDefined(message.Type) || _messages.Contains(message))
            return false;

        Set([.. _messages, message]);
        return true;
    }

    /// <summary>Inserts the history before the live messages. Older messages are kept only if the history overlaps with them.</summary>
    /// <param name="history">Oldest first.</param>
    public void Merge(IReadOnlyList<ChatMessage> history)
    {
        ChatMessage[] known = [.. history.Where(static message => Enum.IsDefined(message.Type))];
        var joint = _messages.FindIndex(0, _earlier, known.Contains);
        var live = _messages.Skip(_earlier).Except(known);
        _earlier = 0;
        Set([.. _messages.Take(Math.Max(0, joint)), .. known, .. live]);
    }

    public void Clear()
    {
        _earlier = 0;
        Set([]);
    }

    private void Set(List<ChatMessage> messages)
    {
        var surplus = Math.Max(0, messages.Count - MaxMessages);
        messages.RemoveRange(0, surplus);
        (_messages, _earlier) = (messages, Math.Max(0, _earlier - surplus));
    }
}
