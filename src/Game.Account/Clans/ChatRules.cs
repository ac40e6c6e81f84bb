using Game.Account.Players;

namespace Game.Account.Clans;

/// <summary>What players may say in their clans' chats.</summary>
public static class ChatRules
{
    /// <summary>The longest text, in letters.</summary>
    public const int LongestMessage = 500;

    /// <summary>So many messages may come at once, and after that one each <see cref="SecondsPerMessage"/>.</summary>
    public const int MessagesAtOnce = 5;

    public const double SecondsPerMessage = 2;

    private const int SecondsToJoin = 5 * 60;

    /// <summary>Whether a text can be said at all.</summary>
    public static bool IsProper(string text) => !string.IsNullOrWhiteSpace(text) && text.Length <= LongestMessage;

    /// <summary>What the clan hears of a message: where it has words that nobody wants to read, only that something was said.</summary>
    public static ChatMessage Moderate(ChatMessage message) =>
        message.ShouldModerate && ForbiddenWords.AreInText(message.Message) ? message with { Blocked = true, Message = "" } : message with { Blocked = false };

    /// <summary>Whether a message tells something of another one, and is none that anybody reads.</summary>
    public static bool IsMetaMessage(ChatMessage message) => message.Type == ChatMessageType.MetaSystemMessageTeamInviteAccepted;

    /// <summary>Whether it is too late to join the team that a message invites to.</summary>
    /// <param name="now">Unix seconds.</param>
    public static bool IsExpired(ChatMessage message, long now) => message.Type == ChatMessageType.SystemMessageTeamInvite && message.Timestamp < now - SecondsToJoin;
}

/// <summary>Counts what somebody says (rate limit, token bucket), so that he can wait until he may say more.</summary>
/// <param name="atOnce">How much he may say after a long silence.</param>
public sealed class ChatPace(int atOnce)
{
    private double _allowance = atOnce;
    private double _countedAt;

    /// <param name="now">Seconds on any clock that only runs forward.</param>
    public double SecondsToWait(double now) => Math.Max(0, (1 - Count(now)) * ChatRules.SecondsPerMessage);

    /// <summary>Something is said.</summary>
    public void Say(double now) => (_allowance, _countedAt) = (Count(now) - 1, now);

    private double Count(double now) => Math.Min(atOnce, _allowance + ((now - _countedAt) / ChatRules.SecondsPerMessage));
}
