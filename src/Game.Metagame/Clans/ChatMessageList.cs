using Game.Account.Clans;

namespace Game.Metagame.Clans;

/// <summary>The last messages of a chat in the order in which the server had them, each once and without gaps, though they come live as well as from the history.</summary>
public sealed class ChatMessageList
{
    private const int Most = 100;

    private List<ChatMessage> _messages = [];

    /// <summary>How many of them are from before the present connection. Something may have been missed since.</summary>
    private int _earlier;

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<ChatMessage> All => _messages;

    /// <summary>What comes from now on is live.</summary>
    public void BeginConnection() => _earlier = _messages.Count;

    /// <summary>Takes in a live message.</summary>
    /// <returns>False when it was there already, or is of no kind that this program knows.</returns>
    public bool Add(ChatMessage message)
    {
        if (!Enum.IsDefined(message.Type) || _messages.Contains(message))
            return false;

        Set([.. _messages, message]);
        return true;
    }

    /// <summary>Puts the history before what has come live since, and after what was known before as far as both meet.</summary>
    /// <param name="history">The oldest first.</param>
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
        var surplus = Math.Max(0, messages.Count - Most);
        messages.RemoveRange(0, surplus);
        (_messages, _earlier) = (messages, Math.Max(0, _earlier - surplus));
    }
}
