using Game.LiveOps.Inbox;

namespace Game.Metagame.Inbox;

/// <summary>All that reaches the player: letters with presents, which his account has, and the pages of the makers.</summary>
public sealed class PlayerMailbox(AccountMailbox letters, IMailbox pages) : IMailbox
{
    public int UnreadCount => Enum.GetValues<MailCategory>().Sum(CountUnread);

    public int CountUnread(MailCategory category) => Find(category).CountUnread(category);

    /// <summary>Letters are shown by the game itself.</summary>
    public Mailbox? GetPages(MailCategory category) => Find(category).GetPages(category);

    public void Read(MailCategory category) => Find(category).Read(category);

    public void Initialize() => pages.Initialize();

    public void Dispose() => pages.Dispose();

    private IMailbox Find(MailCategory category) => category == MailCategory.Personal ? letters : pages;
}
