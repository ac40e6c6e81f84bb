using Game.Account.Clans;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Platform.Clock;
using Game.Platform.Texts;
using Game.Screens.Stickers;

namespace Game.Screens.Clans.Chat;

/// <summary>Turns chat messages into the lines of the chat window, with headings for days and the ranks of the authors.</summary>
internal sealed partial class ChatLineMaker
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial IClanChat Chat { get; }

    /// <summary>The local time, rounded to minutes, so that day names are not recomputed all the time.</summary>
    private readonly Derived<DateTime> _now = new(static () => Runtime.Current.Time.LocalNow is var now ? now.AddTicks(-(now.Ticks % TimeSpan.TicksPerMinute)) : default);

    private HashSet<ChatLine> _known = [];
    private StickersViewModel? _stickers;

    /// <summary>The stickers that the player can send.</summary>
    public StickersViewModel Stickers => _stickers ??= new StickersViewModel(Caches, [.. Caches.Account.Config.Source.ConfigChars.Select(static character => character.Id)]);

    /// <summary>Creates the lines, the oldest first. An unchanged line keeps its object, so that the list does not measure it again.</summary>
    public IReadOnlyList<ChatLine> Make()
    {
        var (lines, known, asked, arrived) = (new List<ChatLine>(), new HashSet<ChatLine>(), FindLastRequests(), new HashSet<(string Invitation, string? Player)>());
        var members = Caches.ClanCache.ClanMembers.ToLookup(static member => member.Id);
        DateTime? before = null;
        foreach (var said in Chat.Messages)
        {
            if ((ChatRules.IsMetaMessage(said) ? DescribeArrival(said) : said) is { } message)
                AddDated(message, Describe(message));
        }

        foreach (var message in Chat.UnderWay)
        {
            if (Describe(message) is ChatSpeech speech)
                AddDated(message, speech with { IsUnderWay = true });
        }

        _known = known;
        return lines;

        void AddDated(ChatMessage message, ChatLine line)
        {
            var moment = Runtime.Current.Time.ToLocal(DateTimeExtensions.FromEpoch(message.Timestamp));
            if (before is { } last && last.Day != moment.Day)
                Add(new ChatDay(NameDay(moment)));

            Add(line);
            before = moment;
        }

        // Another client has written the message. The server verifies only its sender, so the names are looked up here.
        ChatMessage? DescribeArrival(ChatMessage news) => ChatInvitations.FindFollowed(Chat.Messages, news) is { } invitation && arrived.Add((invitation.Id, news.Requestor?.PublicId))
            ? news with { Type = ChatMessageType.SystemMessageTeamInviteAccepted, Requestor = invitation.Requestor, Target = news.Requestor }
            : null;

        void Add(ChatLine line)
        {
            var same = _known.TryGetValue(line, out var old) ? old : line;
            known.Add(same);
            lines.Add(same);
        }

        ChatLine Describe(ChatMessage message) => message.Type switch
        {
            ChatMessageType.UserMessage => new ChatTalk(message, FindAuthor(message)),
            ChatMessageType.StickerMessage => new ChatSticker(message, FindAuthor(message), Stickers.GetStickerByKey(message.Message).Sprite),
            ChatMessageType.SystemMessageTeamInvite => new ChatInvitation(message, FindAuthor(message)),
            _ => new ChatNews(message, asked.Contains(message.Id)),
        };

        ChatAuthor FindAuthor(ChatMessage message)
        {
            var user = message.Requestor ?? new UserInfo();
            var member = members[user.PublicId].FirstOrDefault();
            return new ChatAuthor(user.PublicId, user.Name, user.PublicId == Caches.PlayerCache.PublicId, member != null, member?.Subscriber == true, member?.IsOwner == true, member?.IsOfficer == true);
        }
    }

    private static HashSet<string> FindLastRequests() =>
    [
        .. Chat.Messages.Where(static message => message.Type is ChatMessageType.SystemMessageAskedForHelp or ChatMessageType.SystemMessageAskedToJoin)
            .GroupBy(static message => (message.Type, message.Requestor?.PublicId))
            .Select(static requests => requests.Last().Id),
    ];

    private string NameDay(DateTime moment) =>
        moment.Date == _now.Value.Date ? Localize("chat_today")
        : moment.Date == _now.Value.Date.AddDays(-1) ? Localize("chat_yesterday")
        : TimeTexts.ShortDate(moment);
}
