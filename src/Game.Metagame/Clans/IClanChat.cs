using Game.Account.Clans;
using Game.Account.Routes;

namespace Game.Metagame.Clans;

/// <summary>The chat of the player's clan.</summary>
/// <remarks>Bindings that read its properties are updated when they change.</remarks>
public interface IClanChat
{
    /// <summary>True if the player has a clan.</summary>
    bool CanConnect { get; }

    /// <summary>True if messages can be sent. Otherwise the chat reconnects by itself.</summary>
    bool IsConnected { get; }

    /// <summary>True once the clan's earlier messages are known. Before that, an empty list does not mean that nobody has said anything.</summary>
    bool HasHistory { get; }

    /// <summary>All messages, oldest first. Those for which <see
    /// cref="ChatRules.IsMetaMessage"/> is true only update others and are not shown.</summary>
    IReadOnlyList<ChatMessage> Messages { get; }

    /// <summary>The player's own messages that are not confirmed yet, oldest first. They are sent again until the server confirms them.</summary>
    IReadOnlyList<ChatMessage> UnderWay { get; }

    /// <summary>The number of messages from others since the player last opened the chat.</summary>
    int UnreadCount { get; }

    /// <summary>Starts the chat. From then on it follows the player's clan by itself, and pauses during matches.</summary>
    void Begin();

    void MarkMessagesAsRead();

    /// <summary>Sends a message to the clan. Completes when the server has confirmed it.</summary>
    /// <exception cref="RequestException">The message cannot be sent, see <see
    /// cref="IsConnected"/> and <see cref="ChatRules.IsProper"/>. Thrown at once.</exception>
    /// <exception cref="OperationCanceledException">The player has left the clan, or the invitation in the message has become invalid.</exception>
    Task SendMessage(string text, ChatMessageType type = ChatMessageType.UserMessage);
}
