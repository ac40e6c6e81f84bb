using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame.Clans;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Clans.Chat;

/// <summary>The player's draft for the clan chat. It survives changes of the screen until it is sent, but not a change of the clan.</summary>
public sealed partial class ChatOutbox
{
    private readonly Observable<(string ClanId, string Text)> _draft = new(("", ""));

    [Dependency] private static partial IClanChat Chat { get; }
    [Dependency] private static partial MetagameClanCache? Clan { get; }
    [Dependency] private static partial SceneWireframe Wireframe { get; }

    /// <summary>The unsent text.</summary>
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

        // A refusal comes at once, and then the text stays in the field.
        if (Say(text, ChatMessageType.UserMessage) is not { IsCompleted: true, Result: false })
            Draft = "";
    }

    /// <summary>Sends a message, or tells the player that it cannot be sent now.</summary>
    /// <returns>Whether the message has arrived. Until then the chat shows it as being sent.</returns>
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
