using System.Globalization;
using Game.Account.Friends;

namespace Game.Platform.Preferences;

/// <summary>Friends, clans, chat and the inbox.</summary>
public static partial class PlayerPreferences
{
    private const int MostRecommendedFriends = 20;

    [OfPlayer("JustUnlockedClans")] public static partial bool HaveSeenSocialButtonHighlight { get; set; }
    [OfPlayer("LastSeenChatMessageTimestamp")] public static partial int LastSeenChatMessageTimestamp { get; set; }
    [OfPlayer("HasSeenNewFriendsMenu")] public static partial bool HasSeenNewFriendsMenu { get; set; }
    [OfPlayer("RecentUsedStickers")] public static partial string RecentUsedStickers { get; set; }
    [OfPlayer("ShouldRequestPlayerName")] public static partial bool ShouldRequestPlayerName { get; set; }
    [OfPlayer("HasSeenJoinClanLandingPopup")] private static partial bool HasSeenClanPopup { get; set; }
    [OfPlayer("HasSeenJoinClanLandingPopupOnLeague3")] private static partial bool HasSeenClanPopupOnLeague3 { get; set; }
    [OfPlayer("HasAddFriendButtonBeenClicked")] private static partial bool HasAddedFriend { get; set; }
    [OfPlayer("HasSeenLeaderBoards")] private static partial bool KnowsLeaderBoards { get; set; }

    public static bool CheckHasSeenJoinClanLandingPopup() => HasSeenClanPopup;

    public static void SetHasSeenJoinClanLandingPopup() => HasSeenClanPopup = true;

    public static bool CheckHasSeenJoinClanLandingPopupOnLeague3() => HasSeenClanPopupOnLeague3;

    public static void SetHasSeenJoinClanLandingPopupOnLeague3() => HasSeenClanPopupOnLeague3 = true;

    public static bool HasAddFriendButtonBeenClicked() => HasAddedFriend;

    public static void SetHasAddFriendButtonBeenClicked() => HasAddedFriend = true;

    /// <summary>True while the player has not seen the leaderboards yet.</summary>
    public static bool CheckHasSeenLeaderBoards() => !KnowsLeaderBoards;

    public static void SetHasSeenLeaderBoards() => KnowsLeaderBoards = true;

    /// <summary>When the server last authorised the player for the chat, as a binary date.</summary>
    public static long GetLastChatAuthorization(string playerId) => GetLong(ChatAuthorization(playerId), 0);

    public static void SetLastChatAuthorization(string playerId, long date) => SetLong(ChatAuthorization(playerId), date);

    public static RecommendedPlayerWrapper GetRecommendedFriendsList() => GetObject<RecommendedPlayerWrapper>(RecommendedFriends());

    /// <summary>Stores a player as a suggested friend. If there are too many, the oldest suggestion is removed.</summary>
    public static void AddRecommendedFriendToList(string playerId, RecommendedPlayerSource source, long timeNow)
    {
        var list = GetRecommendedFriendsList();
        var players = list.RecommendedPlayers ??= [];
        while (!players.ContainsKey(playerId) && players.Count >= MostRecommendedFriends)
            players.RemoveAt(0);

        players[playerId] = new RecommendedPlayer { PlayerId = playerId, Source = source, IncludedAt = timeNow };
        SetObject(RecommendedFriends(), list);
    }

    /// <summary>When the player last applied for a clan; none for never.</summary>
    public static DateTime? GetClanApplicationDate(string clanId) =>
        long.TryParse(GetString(ClanApplicationDate(clanId), ""), CultureInfo.InvariantCulture, out var date) ? DateTime.FromBinary(date) : null;

    public static void SetClanApplicationDate(string clanId, DateTime date) => SetString(ClanApplicationDate(clanId), date.ToBinary().ToString(CultureInfo.InvariantCulture));

    /// <summary>Allows another application after a clan has accepted the player, who may leave it again.</summary>
    public static void ForgetClanApplication(string clanId)
    {
        Store.Delete(ClanApplicationDate(clanId));
        Store.Save();
    }

    [OfPlayer("ClanApplicationDate_{clanId}")] private static partial string ClanApplicationDate(string clanId);

    /// <summary>The key of the moment up to which the player has read letters of a type.</summary>
    [OfPlayer("Vrel.Mailbox.lastSeen.{type}")] public static partial string LastSeenMail(string type);

    [OfPlayer("kLastChatAuthDate-{playerId}")] private static partial string ChatAuthorization(string playerId);
    [OfPlayer("RecommendedFriendsList")] private static partial string RecommendedFriends();
}
