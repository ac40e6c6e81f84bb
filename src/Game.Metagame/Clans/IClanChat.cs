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

    /// <summary>How much others have said since the player last looked.</summary>
    int UnreadCount { get; }

    /// <summary>How long the player has to wait before he may say something more. Nobody hears what comes too fast.</summary>
    double SecondsToWait { get; }

    /// <summary>Follows the player from now on, through clans and matches.</summary>
    void Begin();

    void MarkMessagesAsRead();

    /// <summary>Says something to the clan, and ends when it has arrived. Until then whoever has typed it should keep it.</summary>
    /// <exception cref="RequestException">It has not arrived, or may not: see <see cref="IsConnected"/>, <see cref="SecondsToWait"/> and <see cref="ChatRules.IsProper"/>.</exception>
    Task SendMessage(string text, ChatMessageType type = ChatMessageType.UserMessage);
}
