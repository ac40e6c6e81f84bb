/*
 * Turns chat messages about membership, rank and applications into changes of the clan cache.
 * ChatClient passes newly added live messages to AddMessage, and the missed part of the history to
 * CatchUp. Joins, departures and rank changes of other members go through Refresh, which loads the
 * whole clan and applies the single change itself only if that request fails. Applications are
 * edited directly in the cache. Loads are not awaited by the callers, so several may overlap.
 */
using Game.Account.Clans;
using Game.Account.Routes;
using Protos;

namespace Game.Metagame.Clans;

/// <summary>Updates the clan's members and applications from the messages in its chat.</summary>
internal sealed partial class ChatListenerController
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial MetagameClanClient Clan { get; }

    private static MetagameClanCache Cache => Caches.ClanCache;

    /// <summary>Processes a live message.</summary>
    public void AddMessage(ChatMessage message)
    {
        // A missing user becomes an empty one, so the cases below can read its fields without null
        // checks.
        var (requestor, target) = (message.Requestor ?? new UserInfo(), message.Target ?? new UserInfo());
        switch (message.Type)
        {
            case ChatMessageType.SystemMessageJoinedClan:
                Refresh(message, () => Cache.AddMember(Describe(target))).Forget();
                break;
            case ChatMessageType.SystemMessageApplicationAccepted:
                // Removed at once and not in the fallback, which only adds the member.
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

            // A player who changes a member's rank has already updated the cache.
            case ChatMessageType.SystemMessagePromoted when requestor.PublicId != Caches.Account.Player.Data.Id:
                Refresh(message, () => Cache.PromoteClanMember(target.PublicId)).Forget();
                break;
            case ChatMessageType.SystemMessageDemoted when requestor.PublicId != Caches.Account.Player.Data.Id:
                Refresh(message, () => Cache.DemoteClanMember(target.PublicId)).Forget();
                break;
        }
    }

    /// <summary>Processes messages missed during a match or a lost connection. If any of them changed the clan, its data is loaded again.</summary>
    public void CatchUp(IEnumerable<ChatMessage> missed)
    {
        // These ranges depend on the order of the enum's values: a type inserted within one would
        // also trigger the load. Ten missed messages still cause a single load, and unlike in
        // Refresh, nothing is applied locally if it fails.
        if (missed.Any(static message => message.Type is (>= ChatMessageType.SystemMessageJoinedClan and <= ChatMessageType.SystemMessageDemoted) or (>= ChatMessageType.SystemMessageChangedLeader and <= ChatMessageType.SystemMessageApplicationDenied)))
            Clan.GetClan(Cache.ClanId).Forget();
    }

    private static ClanMember Describe(UserInfo user) => new() { Id = user.PublicId, Name = user.Name, Rank = MetagameClanConfig.Member, Score = user.Score };

    private static void Remove(UserInfo user, ChatMessage message)
    {
        // When the player is the one who left, the clan is cleared without asking the server. The
        // flag is true for a kick and false for leaving.
        if (user.PublicId == Caches.Account.Player.Data.Id)
            Cache.ClearClan(kickedFromClan: message.Type == ChatMessageType.SystemMessageKickedOut);
        else
            Refresh(message, () => Cache.RemoveMember(user.PublicId)).Forget();
    }

    /// <summary>Loads the clan's data from the server.</summary>
    /// <param name="change">Applies the message itself if the server does not answer.</param>
    private static async Task Refresh(ChatMessage message, Action change)
    {
        var clanId = Cache.ClanId;
        try
        {
            await Clan.GetClan(clanId);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // The player changed clans during the request, so the change would alter the wrong
            // clan.
            if (clanId != Cache.ClanId)
                return;

            change();
            Cache.SetClanScore(message.ClanScore);
        }
    }
}
