using System.Text.Json;

namespace Game.Account.Clans;

/// <summary>What a <see cref="ChatMessageType.MetaSystemMessageTeamInviteAccepted"/> says: somebody has joined the team that another message invites to.</summary>
public sealed record SystemMessageTeamInviteAcceptedData
{
    /// <summary>The message that invites.</summary>
    public string InviteMessageId { get; init; } = "";

    /// <summary>Who has joined.</summary>
    public string AccepteeName { get; init; } = "";

    /// <summary>Reads it from a message's text; none when that is damaged.</summary>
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
