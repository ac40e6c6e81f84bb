using Game.Account.Clans;
using Game.Account.Modes;

namespace Game.Metagame.Clans;

/// <summary>Tells what has become of the teams to which members invite in the clan's chat.</summary>
public static partial class ChatInvitations
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    /// <summary>Whether others can still join. As long as the team has room, those who were faster keep nobody out.</summary>
    public static bool IsOpen(ChatMessage message) =>
        message.Type == ChatMessageType.SystemMessageTeamInvite && !ChatRules.IsExpired(message, Caches.Clock.Now()) && HasRoom(message.Requestor?.PublicId ?? "");

    /// <summary>The invitation that somebody has followed, of which this message tells; none for others.</summary>
    public static ChatMessage? FindFollowed(IReadOnlyList<ChatMessage> messages, ChatMessage news) =>
        ChatRules.IsMetaMessage(news) && SystemMessageTeamInviteAcceptedData.Read(news.Message) is { InviteMessageId: { Length: > 0 } id }
            ? messages.FirstOrDefault(message => message.Type == ChatMessageType.SystemMessageTeamInvite && message.Id == id)
            : null;

    /// <summary>What is not known of a team, the server will say.</summary>
    private static bool HasRoom(string leaderId) =>
        Caches.ClanCache.GetMemberById(leaderId) is not { GameMode.Length: > 0 } leader
        || Caches.Account.Config.GameModeConfig.GetGameMode(leader.GameMode, MetagameGameModeConfig.SlotsAny) is not { } mode
        || leader.TeamSize < mode.TeamSize;
}
