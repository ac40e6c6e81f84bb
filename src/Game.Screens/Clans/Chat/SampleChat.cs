/*
 * Keeps a whole clan chat in memory: the messages, the player's sends that are still under way,
 * and the mark up to which everything is read. Begin first prepares the account, the feature
 * switches and the team cache, then fills the chat through Hear, which moderates each message and
 * appends it. SendMessage ends in the same Hear once Delay is over, unless Refusal makes it fail
 * first. Lists are replaced and not altered in place, so each change gives the observables a new
 * value.
 */
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Screens.Stickers;
using Protos;

namespace Game.Screens.Clans.Chat;

/// <summary>A busy clan chat for sample views of screens. The player's own messages arrive at once.</summary>
public sealed partial class SampleChat : IClanChat
{
    private const int MostMessages = 100;
    private const int Minute = 60;
    private const int Day = 24 * 60 * Minute;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    private readonly Observable<IReadOnlyList<ChatMessage>> _messages = new([]);
    private readonly Observable<IReadOnlyList<ChatMessage>> _underWay = new([]);
    private readonly Observable<long> _read = new();

    public bool CanConnect => Caches.ClanCache.HasClan;
    public bool IsConnected => Connection.Value;
    public bool HasHistory => IsConnected;
    public IReadOnlyList<ChatMessage> Messages => _messages.Value;
    public IReadOnlyList<ChatMessage> UnderWay => _underWay.Value;
    /// <summary>
    /// Own messages do not count, and the comparison is strict: with a read mark of 500, a member's
    /// message from 500 is read and one from 501 is unread.
    /// </summary>
    public int UnreadCount => Messages.Count(message => message.Timestamp > _read.Value && message.Requestor?.PublicId != Caches.PlayerCache.PublicId);

    public Observable<bool> Connection { get; } = new(true);

    /// <summary>The error with which every message of the player fails; null if they succeed.</summary>
    public RequestException? Refusal { get; set; }

    /// <summary>The player's messages arrive when this task ends.</summary>
    public Task Delay { get; set; } = Task.CompletedTask;

    /// <summary>Creates the chat of a busy clan, in which a member leads a team with free places.</summary>
    public static SampleChat Begin()
    {
        var chat = new SampleChat();
        StickerSamples.Furnish(Caches.Account);
        var features = Caches.FeatureToggleCache.FeatureStatus;
        (features.ClanChatStickers, features.ClanPartyInvite, features.ReportButton) = (true, true, true);
        Caches.TeamCache.UpdateCache(new Team { Id = "k7m2q", GameMode = "trio", OwnerId = "ann", Members = { new TeamMember { Id = "ann", Name = "勇敢的小狮子" } } });
        // One reading of the clock is the base of the offsets below. The clan cache must already
        // hold the package "gift", whose times are needed for the news of the purchase.
        var (now, bought) = (Caches.Clock.Now(), Caches.ClanCache.Packages.Find("gift")!);
        // This is 86400 + 2400 = 88800 seconds before now.
        chat.Hear("mate2", "昨晚那局太险了，最后就剩我一个", now - Day - 40 * Minute);
        chat.Hear("mate1", "I saw it! You hid in the bush the whole time :D", now - Day - 38 * Minute);
        chat.Hear("ann", "苟到最后才是王者", now - Day - 37 * Minute);
        chat.Hear("mate2", "default_type0", now - Day - 36 * Minute, ChatMessageType.StickerMessage);
        chat.Hear("eve", "", now - 95 * Minute, ChatMessageType.SystemMessageAskedToJoin);
        // The end of the package minus its lifetime gives the moment of purchase, so this news
        // agrees with the package in the cache.
        chat.Hear("mate1", "", bought.ExpiresAt - Caches.Account.Config.ClanConfig.GetClanPurchaseConfig(bought.Type)!.Expiration, ChatMessageType.SystemMessageBoughtPack);
        chat.Hear("mate6", "谢谢 Bo 的礼包！", now - 58 * Minute);
        chat.Hear("gone", "Bye everybody, it was fun. See you in the arena, and do not forget: whoever stands still in the red zone is lunch.", now - 50 * Minute);
        chat.Hear("mate2", "You bastards!", now - 49 * Minute);
        chat.Hear("mate3", "", now - 12 * Minute, ChatMessageType.SystemMessageAskedForHelp);
        chat.Hear("mate0", "old00", now - 9 * Minute, ChatMessageType.SystemMessageTeamInvite);
        chat.Hear("ann", "Who plays a round? <b>Trio</b>, I take the rhino.", now - 3 * Minute);
        chat.Hear("mate3", "default_type1", now - 2 * Minute, ChatMessageType.StickerMessage);
        chat.Hear("mate0", "q4x9p", now - Minute, ChatMessageType.SystemMessageTeamInvite);
        chat.Hear("mate0", "来了来了，等我吃完西瓜", now - 20);
        // Hear only appends, and the time of the purchase depends on the package, so the list is
        // sorted once all messages are in.
        chat._messages.Value = [.. chat.Messages.OrderBy(static message => message.Timestamp)];
        return chat;
    }

    /// <summary>Adds a message by a member.</summary>
    public ChatMessage Hear(string memberId, string text, long? at = null, ChatMessageType type = ChatMessageType.UserMessage) => Hear(Make(memberId, text, type, at));

    public void Forget() => _messages.Value = [];

    /// <summary>
    /// Implemented explicitly because a class cannot declare two parameterless Begin methods, one
    /// static and one not.
    /// </summary>
    void IClanChat.Begin()
    {
    }

    /// <summary>
    /// Needs at least one message, since Max has no result for an empty list. The chat screen calls
    /// this only while it counts unseen messages.
    /// </summary>
    public void MarkMessagesAsRead() => _read.Value = Messages.Max(static message => message.Timestamp);

    public async Task SendMessage(string text, ChatMessageType type = ChatMessageType.UserMessage)
    {
        if (Refusal != null)
            throw Refusal;

        var message = Make(Caches.PlayerCache.PublicId, text, type);
        _underWay.Value = [.. UnderWay, message];
        await Delay;
        // UnderWay is read again after the wait, so messages sent in the meantime stay in the
        // list.
        _underWay.Value = [.. UnderWay.Where(other => other != message)];
        Hear(message);
    }

    /// <summary>
    /// A member missing from the clan cache still gets a name here, which covers the applicant
    /// "eve" and the former member "gone".
    /// </summary>
    private static ChatMessage Make(string memberId, string text, ChatMessageType type, long? at = null) => new()
    {
        Type = type,
        Message = text,
        Timestamp = at ?? Caches.Clock.Now(),
        Requestor = new UserInfo { PublicId = memberId, Name = Caches.ClanCache.GetMemberName(memberId) ?? (memberId == "eve" ? "小浣熊" : "Old Badger") },
    };

    private ChatMessage Hear(ChatMessage message)
    {
        message = ChatRules.Moderate(message);
        // Keeps the latest 99 messages and adds the new one, so the list stops growing at 100.
        _messages.Value = [.. Messages.TakeLast(MostMessages - 1), message];
        return message;
    }
}
