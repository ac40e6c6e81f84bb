using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame.Clans;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Clans.Chat;

/// <summary>What the player is about to say to his clan. It stays here until it has arrived, wherever he goes meanwhile; another clan is not meant.</summary>
public sealed partial class ChatOutbox
{
    private readonly Observable<(string ClanId, string Text)> _draft = new(("", ""));
    private readonly Observable<bool> _isSending = new();

    [Dependency] private static partial IClanChat Chat { get; }
    [Dependency] private static partial MetagameClanCache? Clan { get; }
    [Dependency] private static partial SceneWireframe Wireframe { get; }

    /// <summary>What he has written.</summary>
    public string Draft
    {
        get => _draft.Value.ClanId == Clan?.ClanId ? _draft.Value.Text : "";
        set => _draft.Value = (Clan?.ClanId ?? "", value);
    }

    /// <summary>The draft is on its way.</summary>
    public bool IsSending => _isSending.Value;

    public async Task SendDraft()
    {
        var text = Draft.Trim();
        if (IsSending || !ChatRules.IsProper(text))
            return;

        _isSending.Value = true;
        try
        {
            // What he has typed since then is for the next message.
            if (await Say(text, ChatMessageType.UserMessage) && Draft.TrimStart() is var rest && rest.StartsWith(text, StringComparison.Ordinal))
                Draft = rest[text.Length..].TrimStart();
        }
        finally
        {
            _isSending.Value = false;
        }
    }

    /// <summary>Says something as soon as the player may, who hears of it if that fails.</summary>
    /// <returns>It has arrived.</returns>
    public async Task<bool> Say(string text, ChatMessageType type, string failureKey = "chat_not_sent")
    {
        try
        {
            if (Chat.SecondsToWait > 0)
                await GameTask.Until(static () => Chat.SecondsToWait <= 0 || !Chat.IsConnected);

            await Chat.SendMessage(text, type);
            return true;
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage(Chat.IsConnected ? failureKey : "chat_offline", ToastMessageType.Error);
            return false;
        }
    }
}
