using Game.Account.Friends;

namespace Game.Platform.Preferences;

/// <summary>Friends, clans and chat.</summary>
public static partial class PlayerPreferences
{
    private const string RecommendedFriendsKey = "RecommendedFriendsList";
    private const int MostRecommendedFriends = 20;

    public static bool HaveSeenSocialButtonHighlight => IsOne("JustUnlockedClans");

    public static int LastSeenChatMessageTimestamp
    {
        get => GetInt("LastSeenChatMessageTimestamp", 0);
        set => SetInt("LastSeenChatMessageTimestamp", value);
    }

    public static bool HasSeenNewFriendsMenu
    {
        get => IsOne("HasSeenNewFriendsMenu");
        set => SetFlag("HasSeenNewFriendsMenu", value);
    }

    public static string RecentUsedStickers
    {
        get => GetString("RecentUsedStickers", "");
        set => SetString("RecentUsedStickers", value);
    }

    public static bool ShouldRequestPlayerName
    {
        get => IsSet("ShouldRequestPlayerName");
        set => SetFlag("ShouldRequestPlayerName", value);
    }

    public static bool CheckHasSeenJoinClanLandingPopup() => IsOne("HasSeenJoinClanLandingPopup");

    public static void SetHasSeenJoinClanLandingPopup() => SetFlag("HasSeenJoinClanLandingPopup", true);

    public static bool CheckHasSeenJoinClanLandingPopupOnLeague3() => IsOne("HasSeenJoinClanLandingPopupOnLeague3");

    public static void SetHasSeenJoinClanLandingPopupOnLeague3() => SetFlag("HasSeenJoinClanLandingPopupOnLeague3", true);

    public static bool HasAddFriendButtonBeenClicked() => IsOne("HasAddFriendButtonBeenClicked");

    public static void SetHasAddFriendButtonBeenClicked() => SetFlag("HasAddFriendButtonBeenClicked", true);

    /// <summary>True while the leaderboards are still new to the player.</summary>
    public static bool CheckHasSeenLeaderBoards() => !IsSet("HasSeenLeaderBoards");

    public static void SetHasSeenLeaderBoards() => SetFlag("HasSeenLeaderBoards", true);

    public static RecommendedPlayerWrapper GetRecommendedFriendsList() => GetObject<RecommendedPlayerWrapper>(RecommendedFriendsKey);

    /// <summary>Notes down a possible friend; the one noted down first makes room when there are too many.</summary>
    public static void AddRecommendedFriendToList(string playerId, RecommendedPlayerSource source, long timeNow)
    {
        var list = GetRecommendedFriendsList();
        var players = list.RecommendedPlayers ??= [];
        while (!players.ContainsKey(playerId) && players.Count >= MostRecommendedFriends)
            players.RemoveAt(0);

        players[playerId] = new RecommendedPlayer { PlayerId = playerId, Source = source, IncludedAt = timeNow };
        SetObject(RecommendedFriendsKey, list);
    }
}
