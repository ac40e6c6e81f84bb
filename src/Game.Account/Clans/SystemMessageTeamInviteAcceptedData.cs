using System.Text.Json;

namespace Game.Account.Clans;

/// <summary>The content of a <see cref="ChatMessageType.MetaSystemMessageTeamInviteAccepted"/>:
/// a player has joined the team to which an earlier message invites.</summary>
public sealed record SystemMessageTeamInviteAcceptedData
{
    /// <summary>The id of the message with the invitation.</summary>
    public string InviteMessageId { get; init; } = "";

    /// <summary>The name of the player who has joined.</summary>
    public string AccepteeName { get; init; } = "";

    /// <summary>Parses a message's text; null if it is damaged.</summary>
    public static SystemMessageTeamInviteAcceptedData? Read(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<SystemMessageTeamInviteAcceptedData>(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public string Write() => JsonSerializer.Serialize(this);
}
