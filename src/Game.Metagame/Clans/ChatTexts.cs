/*
 * Picks a localized text by message type and fills in the names of the users involved. Describe
 * resolves both names through NameOf first, which substitutes a localized placeholder for a
 * missing user or empty name, so the texts never receive a blank name.
 */
using Game.Account.Clans;

namespace Game.Metagame.Clans;

/// <summary>The texts of system messages in the clan's chat.</summary>
public static class ChatTexts
{
    /// <summary>The text of a message, with players' names escaped. Players' own messages are returned unchanged.</summary>
    public static string Describe(ChatMessage message)
    {
        // Resolved for every type, even those whose text uses one name or none.
        var (requestor, target) = (NameOf(message.Requestor), NameOf(message.Target));
        // The order of the names must match the placeholders of each text: a kick passes the
        // requestor and then the target, while an accepted team invitation passes the target
        // first. Types not listed return their raw message, which for a SystemMessageTeamInvite is
        // a team's id.
        return message.Type switch
        {
            ChatMessageType.SystemMessageJoinedClan => Localize("chat_joined_clan", target),
            ChatMessageType.SystemMessageAskedToJoin => Localize("chat_asked_to_join", requestor),
            ChatMessageType.SystemMessageLeftClan => Localize("chat_left_clan", requestor),
            ChatMessageType.SystemMessageKickedOut => Localize("chat_kicked_out", requestor, target),
            ChatMessageType.SystemMessagePromoted => Localize("chat_promoted", requestor, target),
            ChatMessageType.SystemMessageDemoted => Localize("chat_demoted", requestor, target),
            ChatMessageType.SystemMessageAskedForHelp => Localize("chat_asked_for_help", requestor),
            ChatMessageType.SystemMessageBoughtPack => Localize("chat_bought_pack", requestor),
            ChatMessageType.SystemMessageChangedLeader => Localize("chat_changed_leader", target),
            ChatMessageType.SystemMessageApplicationAccepted => Localize("chat_application_accepted", requestor, target),
            ChatMessageType.SystemMessageApplicationDenied => Localize("chat_application_denied", requestor, target),
            ChatMessageType.SystemMessageTeamInviteAccepted => Localize("chat_team_invite_accepted", target, requestor),
            _ => message.Message,
        };
    }

    /// <remarks>Buyers of clan packages may be anonymous.</remarks>
    private static string NameOf(UserInfo? user) => user is { Name.Length: > 0 } ? user.Name : Localize("anonymous");
}
