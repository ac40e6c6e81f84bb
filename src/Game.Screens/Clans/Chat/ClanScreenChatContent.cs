using Engine.Ui;
using Game.Account.Clans;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Screens.Navigation;
using Game.Screens.Stickers;
using Game.Screens.Widgets;

namespace Game.Screens.Clans.Chat;

/// <summary>The clan's chat: its messages, and a field for the player's own text.</summary>
public sealed partial class ClanScreenChatContent : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial IClanChat Chat { get; }
    [Dependency] private static partial ChatOutbox Outbox { get; }
    [Dependency] private static partial ChatTeams Teams { get; }
    [Dependency] private static partial ChestHelper Helper { get; }
    [Dependency] private static partial Screens Screens { get; }

    [Part] private List _lines = null!;
    [Part] private InputField _draft = null!;

    /// <summary>Raised when an officer wants to decide on an application.</summary>
    [Field] public ObjectEvent OnDecide { get; private set; } = new();

    private readonly ChatLineMaker _maker = new();
    private View? _screen;
    private IOpened[] _covers = [];
    private int _unseen;

    [Bind] public IReadOnlyList<ChatLine> Lines => _maker.Make();

    /// <summary>What an empty chat says. Nothing until the clan's earlier messages have come.</summary>
    [Bind] public string Silence => Chat.HasHistory ? Localize("chat_empty") : "";

    [Bind]
    public string Draft
    {
        get => Outbox.Draft;
        set => Outbox.Draft = value;
    }

    [Bind] public int LongestMessage => ChatRules.LongestMessage;
    [Bind] public bool CanSend => Chat.IsConnected && ChatRules.IsProper(Draft);
    [Bind] public bool IsConnected => Chat.IsConnected;
    [Bind] public bool HasStickers => Caches.FeatureToggleCache.FeatureStatus.ClanChatStickers;
    [Bind] public bool CanInvite => Teams.CanInvite && Chat.IsConnected;

    /// <summary>Whether the player has scrolled up to earlier messages.</summary>
    [Bind] public bool IsAbove => !_lines.IsAtEnd;

    /// <summary>The number of new messages below the visible part.</summary>
    [Bind] public int Unread => IsAbove ? Chat.UnreadCount : 0;

    protected override void Start()
    {
        _screen = GetComponentInParent<View>();
        _covers = _screen.Exists() ? _screen.SceneObject.GetComponentsInChildren<IOpened>() : [];
        _ = new Reaction<int>(this, () => IsAbove ? 0 : Chat.UnreadCount, unread => _unseen = unread);
    }

    /// <summary>Marks everything as read while the end of the chat is in view and no popup or drawer covers it.</summary>
    protected override void LateUpdate()
    {
        if (_unseen > 0 && (!_screen.Exists() || _screen.Controller is not { } screen || screen.GetTopMostViewController() == screen) && !Array.Exists(_covers, static cover => cover.IsOpen))
            Chat.MarkMessagesAsRead();
    }

    [Handler] private void GoToEnd() => _lines.JumpToEnd();

    [Handler]
    private void Send()
    {
        _draft.ActivateInputField();
        if (!ChatRules.IsProper(Draft))
            return;

        _lines.JumpToEnd();
        Outbox.SendDraft();
    }

    [Handler] private void ChooseSticker() => SendSticker().Forget();

    private async Task SendSticker()
    {
        _maker.Stickers.UpdateModels();
        if (await Screens.Open<ChatStickerPopupViewController>(_maker.Stickers) is not { Chosen: { } sticker })
            return;

        var saying = Outbox.Say(sticker.Key, ChatMessageType.StickerMessage);
        if (_lines.Exists())
            _lines.JumpToEnd();

        if (await saying)
            _maker.Stickers.AddRecent(sticker.Key);
    }

    /// <summary>Opens the actions for a message, if there are any.</summary>
    [Handler]
    private void Ask(ChatTalk line)
    {
        var balloon = Array.Find(GetComponentsInChildren<ChatBalloon>(), balloon => balloon.Line == line);
        if (balloon.Exists() && ChatMessageTooltip.IsUseful(line))
            TooltipView.Explain<ChatMessageTooltip>(balloon.Author.RectTransform, content => content.Line = line, line.Author.IsOwn ? AnchorType.Left : AnchorType.Right, autoClose: false);
    }

    [Handler] private void Invite() => Teams.Invite().Forget();

    [Handler]
    private void Join(ChatInvitation invitation)
    {
        if (invitation.IsOpen)
            Teams.Join(invitation.Message).Forget();
    }

    [Handler]
    private void Help(ChatNews news)
    {
        if (news.Help is { } request)
            Helper.Help(request).Forget();
    }

    [Handler] private void Decide() => OnDecide.Invoke();

    [Handler]
    private void TakeShare(ChatNews news)
    {
        if (news.Package is { } package)
            Screens.Open<ClanPackagesBuyConfirmationPopupViewController>(package).Forget();
    }
}

/// <summary>The speech balloon around a message: <c>&lt;ChatBalloon line="{this}" onClick="Ask"/&gt;</c>.</summary>
public sealed partial class ChatBalloon : Button
{
    [Part] public ChatAuthorView Author { get; private set; } = null!;

    [Bind] public partial ChatTalk? Line { get; set; }
}
