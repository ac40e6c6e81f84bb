using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame.Clans;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Clans.Chat;

/// <summary>What the player is about to say to his clan. It stays here until he says it, wherever he goes meanwhile; another clan is not meant.</summary>
public sealed partial class ChatOutbox
{
    private readonly Observable<(string ClanId, string Text)> _draft = new(("", ""));

    [Dependency] private static partial IClanChat Chat { get; }
    [Dependency] private static partial MetagameClanCache? Clan { get; }
    [Dependency] private static partial SceneWireframe Wireframe { get; }

    /// <summary>What he has written.</summary>
    public string Draft
    {
        get => _draft.Value.ClanId == Clan?.ClanId ? _draft.Value.Text : "";
        set => _draft.Value = (Clan?.ClanId ?? "", value);
    }

    public void SendDraft()
    {
        var text = Draft.Trim();
        if (!ChatRules.IsProper(text))
            return;

        // What the chat does not take fails at once, and stays in the field.
        if (Say(text, ChatMessageType.UserMessage) is not { IsCompleted: true, Result: false })
            Draft = "";
    }

    /// <summary>Says something, or tells the player that it cannot be said now.</summary>
    /// <returns>It has arrived. Until then, the chat shows it as on its way.</returns>
    public async Task<bool> Say(string text, ChatMessageType type, string failureKey = "chat_not_sent")
    {
        try
        {
            await Chat.SendMessage(text, type);
            return true;
        }
        catch (OperationCanceledException)
        {
            return false;
        }
        catch (RequestException)
        {
            Wireframe.ShowMessage(Chat.IsConnected ? failureKey : "chat_offline", ToastMessageType.Error);
            return false;
        }
    }
}
