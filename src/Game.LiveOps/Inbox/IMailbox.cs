namespace Game.LiveOps.Inbox;

/// <summary>The tabs of the player's inbox.</summary>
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
    /// <summary>The number of unread mails in all tabs.</summary>
    int UnreadCount { get; }

    int CountUnread(MailCategory category);

    /// <summary>The mailbox whose page shows a tab; null if there is no inbox.</summary>
    Mailbox? GetPages(MailCategory category);

    /// <summary>Marks all mails of a tab as read.</summary>
    void Read(MailCategory category);

    /// <summary>Loads the list of mails, at first and again whenever there may be new ones.</summary>
    void Load();
}

/// <summary>An empty inbox, for players without a server.</summary>
public sealed class NullMailbox : IMailbox
{
    public int UnreadCount => 0;
    public int CountUnread(MailCategory category) => 0;
    public Mailbox? GetPages(MailCategory category) => null;

    public void Read(MailCategory category)
    {
    }

    public void Load()
    {
    }

    public void Dispose()
    {
    }
}
