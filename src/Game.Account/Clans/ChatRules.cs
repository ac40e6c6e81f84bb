using Game.Account.Players;

namespace Game.Account.Clans;

/// <summary>The rules for messages in clan chats.</summary>
public static class ChatRules
{
    /// <summary>The maximum length of a text, in characters.</summary>
    public const int LongestMessage = 500;

    /// <summary>The number of messages that can be sent at once. Afterwards, one can follow every <see cref="SecondsPerMessage"/>.</summary>
    public const int MessagesAtOnce = 5;

    public const double SecondsPerMessage = 2;

    private const int SecondsToJoin = 5 * 60;

    /// <summary>True if a text can be sent: neither blank nor too long.</summary>
    public static bool IsProper(string text) => !string.IsNullOrWhiteSpace(text) && text.Length <= LongestMessage;

    /// <summary>The message as the clan sees it. A text with forbidden words is
    /// removed, and only the fact that the player wrote something remains.</summary>
    public static ChatMessage Moderate(ChatMessage message) =>
        message.ShouldModerate && ForbiddenWords.AreInText(message.Message) ? message with { Blocked = true, Message = "" } : message with { Blocked = false };

    /// <summary>True if a message only updates an earlier one and is not shown itself.</summary>
    public static bool IsMetaMessage(ChatMessage message) => message.Type == ChatMessageType.MetaSystemMessageTeamInviteAccepted;

    /// <summary>True if a team invitation in the chat has expired.</summary>
    /// <param name="now">Unix seconds.</param>
    public static bool IsExpired(ChatMessage message, long now) => message.Type == ChatMessageType.SystemMessageTeamInvite && message.Timestamp < now - SecondsToJoin;
}

/// <summary>The client's rate limit for chat messages (token bucket). It lets the player wait before the server refuses a message.</summary>
/// <param name="atOnce">The number of messages that can be sent at once.</param>
public sealed class ChatPace(int atOnce)
{
    private double _allowance = atOnce;
    private double _countedAt;

    /// <param name="now">Seconds of any monotonic clock.</param>
    public double SecondsToWait(double now) => Math.Max(0, (1 - Count(now)) * ChatRules.SecondsPerMessage);

    /// <summary>Counts a message.</summary>
    public void Say(double now) => (_allowance, _countedAt) = (Count(now) - 1, now);

    private double Count(double now) => Math.Min(atOnce, _allowance + ((now - _countedAt) / ChatRules.SecondsPerMessage));
}
