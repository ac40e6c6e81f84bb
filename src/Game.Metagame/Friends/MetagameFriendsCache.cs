using Game.Account.AbTests;
using Game.Account.Modes;
using Game.Account.TrophyRoad;
using Google.Protobuf.Collections;
using Protos;

namespace Game.Metagame.Friends;

/// <summary>The player's friends and friend requests.</summary>
public sealed class MetagameFriendsCache(MetagameCacheCollection caches) : MetagameCache<MetagameFriendsCache, GetRelationshipsResponse>(caches)
{
    private const string InGame = "game";
    private const int ShortIdLength = 8;

    public IReadOnlyList<FriendProfile> FriendsList => Data.Friends;

    /// <summary>Received requests, newest first.</summary>
    public IReadOnlyList<FriendProfile> RequestsReceivedList => Data.ReceivedFriendshipRequests;

    /// <summary>Sent requests. For some, only the short id that the player has typed is known.</summary>
    public IReadOnlyList<FriendProfile> RequestsSentList => Data.SentFriendshipRequests;

    /// <summary>True if the player has fewer than the maximum number of friends.</summary>
    public bool IsAcceptAllowed => Data.Friends.Count < Config.RelationshipConfig.MaxRelationships;

    /// <summary>Replaces all friends and requests. A player who is listed twice, because of also
    /// being a friend on another platform, is kept once, with the data from there.</summary>
    public override void UpdateCache(GetRelationshipsResponse? data) => base.UpdateCache(data == null ? null : new GetRelationshipsResponse
    {
        Friends = { data.Friends.OrderBy(static friend => friend.Source == InGame).DistinctBy(static friend => friend.Id) },
        ReceivedFriendshipRequests = { data.ReceivedFriendshipRequests.DistinctBy(static friend => friend.Id) },
        SentFriendshipRequests = { data.SentFriendshipRequests.DistinctBy(static friend => friend.Id) },
    });

    /// <summary>Adds a friend, or updates one.</summary>
    public void AddFriend(FriendProfile profile)
    {
        if (!Merge(Data.Friends, profile))
            Data.Friends.Add(profile);

        Touch();
    }

    /// <summary>Adds a received request.</summary>
    public void AddRequest(FriendProfile profile)
    {
        if (!Merge(Data.ReceivedFriendshipRequests, profile))
            Data.ReceivedFriendshipRequests.Insert(0, profile);

        Touch();
    }

    /// <summary>Turns a received request into a friend.</summary>
    public void AddFriendFromRequestList(FriendProfile profile)
    {
        using var _ = Account.Hold();
        AddFriend(profile);
        RemoveRequestReceivedFromCache(profile.Id);
    }

    /// <param name="playerId">The other player's id, or its beginning.</param>
    public void AddRequestSent(string playerId)
    {
        if (GetRequestSentByPartialId(playerId) != null)
            return;

        Data.SentFriendshipRequests.Add(new FriendProfile { Id = playerId });
        Touch();
    }

    public void RemoveFriendFromCache(string friendId) => Remove(Data.Friends, friendId);

    public void RemoveRequestReceivedFromCache(string friendId) => Remove(Data.ReceivedFriendshipRequests, friendId);

    public void RemoveRequestSentFromCache(string friendId)
    {
        using var _ = Account.Hold();
        Remove(Data.SentFriendshipRequests, friendId);
        Remove(Data.SentFriendshipRequests, friendId[..Math.Min(ShortIdLength, friendId.Length)]);
    }

    public FriendProfile? GetFriendById(string id) => FriendsList.FirstOrDefault(friend => friend.Id == id);

    public FriendProfile? GetRequestReceivedById(string id) => RequestsReceivedList.FirstOrDefault(friend => friend.Id == id);

    public FriendProfile? GetRequestSentById(string id) => RequestsSentList.FirstOrDefault(friend => friend.Id == id);

    public FriendProfile? GetFriendByPartialId(string id) => FindByPartialId(FriendsList, id);

    public FriendProfile? GetRequestReceivedByPartialId(string id) => FindByPartialId(RequestsReceivedList, id);

    public FriendProfile? GetRequestSentByPartialId(string id) => FindByPartialId(RequestsSentList, id);

    /// <summary>The friends who are not in the player's team.</summary>
    public IReadOnlyList<FriendProfile> GetAvailableFriends()
    {
        var team = Caches.TeamCache.ActualTeam;
        return [.. FriendsList.Where(friend => !team.ContainsMemberWithId(friend.Id))];
    }

    public IReadOnlyList<FriendProfile> GetOnlineFriends() => [.. GetAvailableFriends().Where(static friend => friend.OnlineStatus == OnlineStatus.Online)];

    /// <summary>True if a friend can be invited to the team: online, and alone.</summary>
    public bool IsFriendsAvailableForInvite(string friendId, int friendTeamSize, OnlineStatus onlineStatus) =>
        friendId != Account.Player.Data.Id && friendTeamSize == 1 && onlineStatus == OnlineStatus.Online && !Caches.TeamCache.ActualTeam.ContainsMemberWithId(friendId);

    /// <summary>True if the friend has not unlocked the team's game mode, or the mode that the team would change to.</summary>
    /// <param name="unlockedFeatures">The features that the friend must unlock, and whether they are unlocked.</param>
    public bool IsFriendGameModeLocked(int friendLeague, IDictionary<string, bool> unlockedFeatures)
    {
        var team = Caches.TeamCache;
        var slot = team.ActualGameMode is { TeamSize: 1 } ? TeamSlot : team.ActualGameModeSlot;
        return slot?.IsLocked(friendLeague, FeatureRules.IsUnlocked(unlockedFeatures, slot.Requirements?.FeatureUnlocked)) ?? false;
    }

    /// <summary>True if the player has unlocked the team modes.</summary>
    public bool IsGameModeUnlocked() => FeatureRules.IsUnlocked(Account, TeamSlot?.Requirements?.FeatureUnlocked);

    private MetagameGameModeSlot? TeamSlot => Config.GameModeConfig.FallbackTeamGameModeSlot(Caches.TeamCache.ActualTeamTeamGameModeSlotsGroup());

    private static FriendProfile? FindByPartialId(IEnumerable<FriendProfile> profiles, string id) => profiles.FirstOrDefault(friend => friend.Id.StartsWith(id, StringComparison.Ordinal));

    /// <summary>Updates a profile with news, in which empty fields mean no change.</summary>
    /// <returns>False if the list has no profile with this id.</returns>
    private static bool Merge(RepeatedField<FriendProfile> profiles, FriendProfile news)
    {
        if (profiles.FirstOrDefault(friend => friend.Id == news.Id) is not { } known)
            return false;

        var merged = known.Clone();
        merged.Name = news.Name.Length > 0 ? news.Name : known.Name;
        merged.ActiveChar = news.ActiveChar.Length > 0 ? news.ActiveChar : known.ActiveChar;
        merged.Source = news.Source.Length > 0 ? news.Source : known.Source;
        merged.ProfileLink = news.ProfileLink.Length > 0 ? news.ProfileLink : known.ProfileLink;
        merged.LastLogin = news.LastLogin is { Seconds: > 0 } ? news.LastLogin : known.LastLogin;
        merged.Score = news.Score > 0 ? news.Score : known.Score;
        merged.TeamSize = news.TeamSize > 0 ? news.TeamSize : known.TeamSize;
        merged.OnlineStatus = news.OnlineStatus;
        profiles[profiles.IndexOf(known)] = merged;
        return true;
    }

    private void Remove(RepeatedField<FriendProfile> profiles, string id)
    {
        if (profiles.FirstOrDefault(friend => friend.Id == id) is not { } known)
            return;

        profiles.Remove(known);
        Touch();
    }

    private void Touch() => Account.Get<GetRelationshipsResponse>().Touch();
}
