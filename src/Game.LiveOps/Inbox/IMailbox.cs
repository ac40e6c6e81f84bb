namespace Game.LiveOps.Inbox;

/// <summary>The parts of the player's inbox.</summary>
public enum MailCategory
{
    News,
    Personal,
    Community,
    Videos,
}

/// <summary>The player's inbox.</summary>
public interface IMailbox : IDisposable
{
    /// <summary>The new mails of all parts.</summary>
    int UnreadCount { get; }

    int CountUnread(MailCategory category);

    /// <summary>What shows a part; none where there is no inbox.</summary>
    Mailbox? GetPages(MailCategory category);

    /// <summary>The player has looked at a part.</summary>
    void Read(MailCategory category);

    /// <summary>Fetches the mails for the first time.</summary>
    void Initialize();
}

/// <summary>The inbox of a player who has no server.</summary>
public sealed class NullMailbox : IMailbox
{
    public int UnreadCount => 0;
    public int CountUnread(MailCategory category) => 0;
    public Mailbox? GetPages(MailCategory category) => null;

    public void Read(MailCategory category)
    {
    }

    public void Initialize()
    {
    }

    public void Dispose()
    {
    }
}
