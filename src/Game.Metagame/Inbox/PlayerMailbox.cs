using Game.LiveOps.Inbox;

namespace Game.Metagame.Inbox;

/// <summary>The player's whole inbox: letters with rewards from the account, and pages from the operators.</summary>
public sealed class PlayerMailbox(AccountMailbox letters, IMailbox pages) : IMailbox
{
    public int UnreadCount => Enum.GetValues<MailCategory>().Sum(CountUnread);

    public int CountUnread(MailCategory category) => Find(category).CountUnread(category);

    /// <summary>The pages of a category; null for letters, which the game shows itself.</summary>
    public Mailbox? GetPages(MailCategory category) => Find(category).GetPages(category);

    public void Read(MailCategory category) => Find(category).Read(category);

    public void Load() => pages.Load();

    public void Dispose() => pages.Dispose();

    private IMailbox Find(MailCategory category) => category == MailCategory.Personal ? letters : pages;
}
