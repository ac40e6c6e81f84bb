namespace Game.Account.Clans;

/// <summary>The type of a chat message. Players send some types; all others come only from the server.</summary>
public enum ChatMessageType
{
    UserMessage = 1,
    SystemMessageJoinedClan = 2,
    SystemMessageAskedToJoin = 3,
    SystemMessageLeftClan = 4,
    SystemMessageKickedOut = 5,
    SystemMessagePromoted = 6,
    SystemMessageDemoted = 7,
    SystemMessageAskedForHelp = 8,
    SystemMessageBoughtPack = 9,
    SystemMessageChangedLeader = 10,
    SystemMessageApplicationAccepted = 11,
    SystemMessageApplicationDenied = 12,
    StickerMessage = 13,
    SystemMessageTeamInvite = 14,
    EmptyMessage = 15,
    MetaSystemMessageTeamInviteAccepted = 16,

    /// <summary>An accepted invitation. Never sent: the client gives this type to an invitation once it was accepted.</summary>
    SystemMessageTeamInviteAccepted = 17,
}
