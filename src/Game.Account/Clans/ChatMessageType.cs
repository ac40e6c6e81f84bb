namespace Game.Account.Clans;

/// <summary>What a message of the clan chat is about. Players send some; all others come from the server alone.</summary>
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

    /// <summary>Never sent: what an invitation turns into once it was accepted.</summary>
    SystemMessageTeamInviteAccepted = 17,
}
