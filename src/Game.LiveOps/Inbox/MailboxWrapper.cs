/*
 * Loads the mails through one mailbox, while one more for each tab supplies that tab's page. When
 * a list arrives, the event of the first mailbox runs Count, which sorts the unread mails into
 * tabs and refreshes the stored counts. Read saves the progress through the same mailbox and
 * resets the count itself, because marking mails as read raises no event.
 */
using Game.Account.Inbox;

namespace Game.LiveOps.Inbox;

/// <summary>Distributes the publisher's mails to the tabs of the inbox, and counts the unread ones.</summary>
public sealed class MailboxWrapper : IMailbox
{
    private const string Path = "vennor-china";
    private const int SecondsOfNews = 7 * 24 * 60 * 60;

    private readonly Mailbox _mailbox = Create();
    private readonly Dictionary<MailCategory, Mailbox> _pages = new()
    {
        [MailCategory.News] = Create("main_template_news"),
        [MailCategory.Personal] = Create("main_template_claims"),
        [MailCategory.Community] = Create("main_template_community"),
        [MailCategory.Videos] = Create("main_template_videos"),
    };

    /// <summary>
    /// Indexed by the numeric value of the category, so these values must run from 0 without gaps.
    /// </summary>
    private readonly ObservableList<int> _unread = new(Enum.GetValues<MailCategory>().Select(static _ => 0));

    /// <summary>
    /// LoadMails sends no request while nobody listens to this event, so Load depends on this
    /// subscription.
    /// </summary>
    public MailboxWrapper() => _mailbox.OnMailUpdate += Count;

    public int UnreadCount => _unread.Sum();

    public int CountUnread(MailCategory category) => _unread[(int)category];

    public Mailbox GetPages(MailCategory category) => _pages[category];

    public void Read(MailCategory category)
    {
        // Includes news older than a week, which the count leaves out.
        _mailbox.ReadMails([.. GetUnread(category)]);
        _unread[(int)category] = 0;
    }

    public void Load() => _mailbox.LoadMails();

    /// <summary>
    /// A retry that is still waiting then finds no listener and ends.
    /// </summary>
    public void Dispose() => _mailbox.OnMailUpdate -= Count;

    private static Mailbox Create(string? template = null) => new(Path, template == null ? new Dictionary<string, string>() : new Dictionary<string, string> { ["template"] = template });

    /// <summary>
    /// The first match wins, and unknown types land in News.
    /// </summary>
    private static MailCategory CategoryOf(Mail mail) => mail.Type switch
    {
        var type when NewsTypes.Personal.Contains(type) => MailCategory.Personal,
        var type when NewsTypes.Community.Contains(type) => MailCategory.Community,
        var type when NewsTypes.Videos.Contains(type) => MailCategory.Videos,
        _ => MailCategory.News,
    };

    private IEnumerable<Mail> GetUnread(MailCategory category) => _mailbox.Mails.Where(mail => mail.IsNew && CategoryOf(mail) == category);

    /// <summary>Counts the unread mails of each tab. News are only counted for a week.</summary>
    private void Count(IReadOnlyList<Mail> mails)
    {
        // News released exactly 604800 seconds ago still count.
        var oldest = new DateTimeOffset(Runtime.Current.Time.UtcNow).ToUnixTimeSeconds() - SecondsOfNews;
        foreach (var category in _pages.Keys)
            _unread[(int)category] = GetUnread(category).Count(mail => category != MailCategory.News || mail.ReleaseEpoch >= oldest);
    }
}
