using Game.Account.Clans;
using Game.Account.Routes;

namespace Game.Metagame.Clans;

/// <summary>What the members of the player's clan say to each other.</summary>
/// <remarks>A screen that reads it follows it.</remarks>
public interface IClanChat
{
    /// <summary>The player has a clan to talk to.</summary>
    bool CanConnect { get; }

    /// <summary>What he says would arrive. While it would not, the chat comes back by itself.</summary>
    bool IsConnected { get; }

    /// <summary>The oldest first. Those for which <see cref="ChatRules.IsMetaMessage"/> is true only tell something of others.</summary>
    IReadOnlyList<ChatMessage> Messages { get; }

    /// <summary>What the player has said and the clan may not have heard yet, the oldest first. It is said again by itself until somebody has.</summary>
    IReadOnlyList<ChatMessage> UnderWay { get; }

    /// <summary>How much others have said since the player last looked.</summary>
    int UnreadCount { get; }

    /// <summary>Follows the player from now on, through clans and matches.</summary>
    void Begin();

    void MarkMessagesAsRead();

    /// <summary>Says something to the clan, and ends when it has arrived.</summary>
    /// <exception cref="RequestException">It was not said, and the task fails at once: see <see cref="IsConnected"/> and <see cref="ChatRules.IsProper"/>.</exception>
    /// <exception cref="OperationCanceledException">There is nobody any more to whom it should be said.</exception>
    Task SendMessage(string text, ChatMessageType type = ChatMessageType.UserMessage);
}
