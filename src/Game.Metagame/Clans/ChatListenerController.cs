using Game.Account.Clans;
using Game.Account.Routes;
using Protos;

namespace Game.Metagame.Clans;

/// <summary>Keeps what is known of the player's clan up to date by what its chat tells of members and applicants.</summary>
internal sealed partial class ChatListenerController
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial MetagameClanClient Clan { get; }

    private static MetagameClanCache Cache => Caches.ClanCache;

    /// <summary>Hears a live message.</summary>
    public void AddMessage(ChatMessage message)
    {
        var (requestor, target) = (message.Requestor ?? new UserInfo(), message.Target ?? new UserInfo());
        switch (message.Type)
        {
            case ChatMessageType.SystemMessageJoinedClan:
                Refresh(message, () => Cache.AddMember(Describe(target))).Forget();
                break;
            case ChatMessageType.SystemMessageApplicationAccepted:
                Cache.RemoveApplication(target.PublicId);
                Refresh(message, () => Cache.AddMember(Describe(target))).Forget();
                break;
            case ChatMessageType.SystemMessageLeftClan:
                Remove(requestor, message);
                break;
            case ChatMessageType.SystemMessageKickedOut:
                Remove(target, message);
                break;
            case ChatMessageType.SystemMessageAskedToJoin:
                Cache.AddApplication(new ClanApplication { ApplicantId = requestor.PublicId, ApplicantName = requestor.Name });
                break;
            case ChatMessageType.SystemMessageApplicationDenied:
                Cache.RemoveApplication(target.PublicId);
                break;

            // Whoever changes a rank has seen it change.
            case ChatMessageType.SystemMessagePromoted when requestor.PublicId != Caches.Account.Player.Data.Id:
                Refresh(message, () => Cache.PromoteClanMember(target.PublicId)).Forget();
                break;
            case ChatMessageType.SystemMessageDemoted when requestor.PublicId != Caches.Account.Player.Data.Id:
                Refresh(message, () => Cache.DemoteClanMember(target.PublicId)).Forget();
                break;
        }
    }

    /// <summary>Hears what was said while the player did not listen, such as during a match. How the clan is now, only the server knows.</summary>
    public void CatchUp(IEnumerable<ChatMessage> missed)
    {
        if (missed.Any(static message => message.Type is (>= ChatMessageType.SystemMessageJoinedClan and <= ChatMessageType.SystemMessageDemoted) or (>= ChatMessageType.SystemMessageChangedLeader and <= ChatMessageType.SystemMessageApplicationDenied)))
            Clan.GetClan(Cache.ClanId).Forget();
    }

    private static ClanMember Describe(UserInfo user) => new() { Id = user.PublicId, Name = user.Name, Rank = MetagameClanConfig.Member, Score = user.Score };

    private static void Remove(UserInfo user, ChatMessage message)
    {
        if (user.PublicId == Caches.Account.Player.Data.Id)
            Cache.ClearClan(kickedFromClan: true);
        else
            Refresh(message, () => Cache.RemoveMember(user.PublicId)).Forget();
    }

    /// <summary>Asks how the clan is now.</summary>
    /// <param name="change">Does what is known of it, should nobody answer.</param>
    private static async Task Refresh(ChatMessage message, Action change)
    {
        var clanId = Cache.ClanId;
        try
        {
            await Clan.GetClan(clanId);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            if (clanId != Cache.ClanId)
                return;

            change();
            Cache.SetClanScore(message.ClanScore);
        }
    }
}
