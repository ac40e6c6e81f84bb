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
public abstract record ChatLine
{
    /// <summary>Returns the time of day at which a message was sent, on the player's clock.</summary>
    protected static string WriteTime(ChatMessage message) => TimeTexts.ShortTime(Runtime.Current.Time.ToLocal(DateTimeExtensions.FromEpoch(message.Timestamp)));
}

/// <summary>The heading above the messages of a day.</summary>
public sealed record ChatDay(string Text) : ChatLine;

/// <summary>The author of a message, with the present rank in the clan.</summary>
public sealed record ChatAuthor(string PublicId, string Name, bool IsOwn, bool IsMember, bool IsSubscriber, bool IsLeader, bool IsCoLeader)
{
    private static readonly Color MemberColor = new(0.42f, 0.27f, 0.78f);
    private static readonly Color SubscriberColor = new(0.74f, 0.42f, 0);
    private static readonly Color StrangerColor = new(0.54f, 0.5f, 0.6f);

    /// <summary>The colour of the name: golden for subscribers, and paler for authors who have left the clan.</summary>
    public Color Color => IsSubscriber ? SubscriberColor : IsMember ? MemberColor : StrangerColor;
}

/// <summary>A message from a member. The player's own messages stand on the right.</summary>
public abstract partial record ChatSpeech(ChatMessage Message, ChatAuthor Author) : ChatLine
{
    /// <summary>A message is marked as being sent only if that takes longer than this.</summary>
    private const int SecondsToArrive = 2;

    private const float NearPadding = 20;
    private const float FarPadding = 170;

    [Dependency] private static partial SafeClock Clock { get; }

    private readonly string _time = WriteTime(Message);

    /// <summary>Whether the server has not confirmed the message yet.</summary>
    public bool IsUnderWay { get; init; }

    /// <summary>The time of the message, or a note that it is still being sent.</summary>
    [Bind] public string Time => IsUnderWay && Clock.Now() >= Message.Timestamp + SecondsToArrive ? Localize("chat_on_its_way") : _time;

    public Padding Room => Author.IsOwn ? new Padding(FarPadding, NearPadding, 0, 0) : new Padding(NearPadding, FarPadding, 0, 0);
    public LayoutAlignment Side => Author.IsOwn ? LayoutAlignment.UpperRight : LayoutAlignment.UpperLeft;
}

/// <summary>A text message.</summary>
public sealed record ChatTalk(ChatMessage Message, ChatAuthor Author) : ChatSpeech(Message, Author)
{
    /// <remarks>Without line breaks, so that a single message cannot fill the whole window.</remarks>
    public string Text { get; } = Message.Blocked ? Localize("chat_removed_by_automoderator") : Message.Message.ReplaceLineEndings(" ");

    public bool IsRemoved => Message.Blocked;
}

public sealed record ChatSticker(ChatMessage Message, ChatAuthor Author, Sprite? Picture) : ChatSpeech(Message, Author);

/// <summary>An invitation to a team with free places, which members can accept for a while.</summary>
public sealed partial record ChatInvitation(ChatMessage Message, ChatAuthor Author) : ChatSpeech(Message, Author)
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    public string Text { get; } = Localize("chat_team_invite", Author.Name);

    /// <summary>Whether the player can join the team, and is not in it yet.</summary>
    [Bind] public bool IsOpen => ChatInvitations.IsOpen(Message) && Message.Message != Caches.TeamCache.ActualTeam.Id;

    [Bind] public PrimaryButtonType ButtonType => IsOpen ? PrimaryButtonType.Yellow : PrimaryButtonType.DisabledBlue;
}

/// <summary>An event in the clan. Requests for help, applications and purchases have a button to respond.</summary>
/// <param name="IsLatest">Whether it is the latest request of its kind by this player.</param>
public sealed partial record ChatNews(ChatMessage Message, bool IsLatest) : ChatLine
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    public string Text { get; } = ChatTexts.Describe(Message);

    public string Time { get; } = WriteTime(Message);

    /// <summary>The request for help with a chest, if the player can still help.</summary>
    [Bind]
    public ChestHelpRequest? Help => IsLatest && Message is { Type: ChatMessageType.SystemMessageAskedForHelp, Requestor.PublicId: var asking }
        ? Caches.ClanCache.Helps.Eligible.FirstOrDefault(request => request.PlayerId == asking)
        : null;

    /// <summary>The gold that the player gets for helping.</summary>
    [Bind] public string Coins => Help is { } help ? $"+{Config.GetRewardsForSpeedUpHelp(help.ChestType).FirstOrDefault()?.Amount ?? 0}" : "";

    /// <summary>Whether the player can decide on this application, and no officer has done so yet.</summary>
    [Bind]
    public bool IsApplicant => IsLatest && Message is { Type: ChatMessageType.SystemMessageAskedToJoin, Requestor.PublicId: var asking }
        && Caches.ClanCache is { PlayerInfo: { IsOwner: true } or { IsOfficer: true } } clan && clan.ClanApplications.Any(application => application.ApplicantId == asking);

    /// <summary>The clan package whose purchase the message announces, if the player can still take a share.</summary>
    [Bind]
    public ClanPurchase? Package => Message.Type == ChatMessageType.SystemMessageBoughtPack
        ? Caches.ClanCache.Packages.All.FirstOrDefault(purchase =>
            purchase is { Claimed: false, Remaining: > 0 } && !Caches.ClanCache.Packages.IsOwn(purchase) && purchase.ExpiresAt > Caches.Clock.Now()
            && Config.GetClanPurchaseConfig(purchase.Type) is { Rewards.Count: > 0 } schema && purchase.ExpiresAt - schema.Expiration == Message.Timestamp)
        : null;

    private static MetagameClanConfig Config => Caches.Account.Config.ClanConfig;
}
