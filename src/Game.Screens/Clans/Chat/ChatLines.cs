using Engine.Ui;
using Game.Account.Clans;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Platform.Clock;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Clans.Chat;

/// <summary>A line of the clan's chat.</summary>
public abstract record ChatLine;

/// <summary>Stands above what was said on another day than the lines before.</summary>
public sealed record ChatDay(string Text) : ChatLine;

/// <summary>Who has said something, as the clan knows him now.</summary>
public sealed record ChatAuthor(string PublicId, string Name, bool IsOwn, bool IsMember, bool IsSubscriber, bool IsLeader, bool IsCoLeader)
{
    private static readonly Color MemberColor = new(0.42f, 0.27f, 0.78f);
    private static readonly Color StrangerColor = new(0.54f, 0.5f, 0.6f);

    /// <summary>Whoever has left the clan pales.</summary>
    public Color Color => IsMember ? MemberColor : StrangerColor;
}

/// <summary>Something that a member has said: his own stands on the right.</summary>
public abstract partial record ChatSpeech(ChatMessage Message, ChatAuthor Author) : ChatLine
{
    /// <summary>What arrives sooner needs no word about that.</summary>
    private const int SecondsToArrive = 2;

    private const float Near = 20;
    private const float Far = 170;

    [Dependency] private static partial SafeClock Clock { get; }

    private readonly string _time = TimeTexts.ShortTime(Runtime.Current.Time.ToLocal(DateTimeExtensions.FromEpoch(Message.Timestamp)));

    /// <summary>The clan may not have heard it yet.</summary>
    public bool IsUnderWay { get; init; }

    /// <summary>When it was said, or that it is still on its way.</summary>
    [Bind] public string Time => IsUnderWay && Clock.Now() >= Message.Timestamp + SecondsToArrive ? Localize("chat_on_its_way") : _time;

    public Padding Room => Author.IsOwn ? new Padding(Far, Near, 0, 0) : new Padding(Near, Far, 0, 0);
    public LayoutAlignment Side => Author.IsOwn ? LayoutAlignment.UpperRight : LayoutAlignment.UpperLeft;
}

/// <summary>Words.</summary>
public sealed record ChatTalk(ChatMessage Message, ChatAuthor Author) : ChatSpeech(Message, Author)
{
    /// <remarks>Line breaks would let somebody fill the whole window with one message.</remarks>
    public string Text { get; } = Message.Blocked ? Localize("chat_removed_by_automoderator") : Message.Message.ReplaceLineEndings(" ");

    public bool IsRemoved => Message.Blocked;
}

/// <summary>A sticker.</summary>
public sealed record ChatSticker(ChatMessage Message, ChatAuthor Author, Sprite? Picture) : ChatSpeech(Message, Author);

/// <summary>A team that has room, which one can join for a while.</summary>
public sealed partial record ChatInvitation(ChatMessage Message, ChatAuthor Author) : ChatSpeech(Message, Author)
{
    public string Text { get; } = Localize("chat_team_invite", Author.Name);

    [Bind] public bool IsOpen => ChatInvitations.IsOpen(Message);
    [Bind] public PrimaryButtonType ButtonType => IsOpen ? PrimaryButtonType.Yellow : PrimaryButtonType.DisabledBlue;
}

/// <summary>What has happened in the clan. Who asks for something, or has brought something for everybody, can be answered here.</summary>
/// <param name="IsLatest">Its author has not asked for the same again since.</param>
public sealed partial record ChatNews(ChatMessage Message, bool IsLatest) : ChatLine
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    public string Text { get; } = ChatTexts.Describe(Message);

    /// <summary>The chest with which the player can help now.</summary>
    [Bind]
    public ChestHelpRequest? Help => IsLatest && Message is { Type: ChatMessageType.SystemMessageAskedForHelp, Requestor.PublicId: var asking }
        ? Caches.ClanCache.Helps.Eligible.FirstOrDefault(request => request.PlayerId == asking)
        : null;

    /// <summary>The gold that helping brings.</summary>
    [Bind] public string Coins => Help is { } help ? $"+{Config.GetRewardsForSpeedUpHelp(help.ChestType).FirstOrDefault()?.Amount ?? 0}" : "";

    /// <summary>The player decides whether this one joins, and nobody has yet.</summary>
    [Bind]
    public bool IsApplicant => IsLatest && Message is { Type: ChatMessageType.SystemMessageAskedToJoin, Requestor.PublicId: var asking }
        && Caches.ClanCache is { PlayerInfo: { IsOwner: true } or { IsOfficer: true } } clan && clan.ClanApplications.Any(application => application.ApplicantId == asking);

    /// <summary>The package that was bought at this moment, while there is a share for the player.</summary>
    [Bind]
    public ClanPurchase? Package => Message.Type == ChatMessageType.SystemMessageBoughtPack
        ? Caches.ClanCache.Packages.All.FirstOrDefault(purchase =>
            purchase is { Claimed: false, Remaining: > 0 } && !Caches.ClanCache.Packages.IsOwn(purchase) && purchase.ExpiresAt > Caches.Clock.Now()
            && Config.GetClanPurchaseConfig(purchase.Type) is { Rewards.Count: > 0 } schema && purchase.ExpiresAt - schema.Expiration == Message.Timestamp)
        : null;

    private static MetagameClanConfig Config => Caches.Account.Config.ClanConfig;
}
