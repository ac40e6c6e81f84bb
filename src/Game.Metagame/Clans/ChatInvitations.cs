using Game.Account.Clans;
using Game.Account.Modes;

namespace Game.Metagame.Clans;

/// <summary>Evaluates team invitations in the clan's chat.</summary>
public static partial class ChatInvitations
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    /// <summary>True if the player can still join: the invitation has not expired, and the team has room.</summary>
    public static bool IsOpen(ChatMessage message) =>
        message.Type == ChatMessageType.SystemMessageTeamInvite && !ChatRules.IsExpired(message, Caches.Clock.Now()) && HasRoom(message.Requestor?.PublicId ?? "");

    /// <summary>The invitation that a message reports as accepted; null for other messages.</summary>
    public static ChatMessage? FindFollowed(IReadOnlyList<ChatMessage> messages, ChatMessage news) =>
        ChatRules.IsMetaMessage(news) && SystemMessageTeamInviteAcceptedData.Read(news.Message) is { InviteMessageId: { Length: > 0 } id }
            ? messages.FirstOrDefault(message => message.Type == ChatMessageType.SystemMessageTeamInvite && message.Id == id)
            : null;

    /// <summary>True if the team has room, or if that is unknown. Then the server will decide.</summary>
    private static bool HasRoom(string leaderId) =>
        Caches.ClanCache.GetMemberById(leaderId) is not { GameMode.Length: > 0 } leader
        || Caches.Account.Config.GameModeConfig.GetGameMode(leader.GameMode, MetagameGameModeConfig.SlotsAny) is not { } mode
        || leader.TeamSize < mode.TeamSize;
}
