using Engine.Ui;
using Game.Account.AbTests;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Friends;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Teams;

public enum TeamUpFilter
{
    All,
    Friends,
    Clan,
    Suggested,
}

/// <summary>The players who could join now: friends, clan mates, and strangers of the same league.</summary>
public sealed partial class TeamUpCandidates
{
    private const int SecondsBetweenLooks = 5;
    private const int SecondsBetweenSearches = 15;
    private const int EnoughStrangers = 5;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagamePlayerStatusClient Client { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    [Bind]
    public TabBar<TeamUpFilter> Filters { get; } = new(
        new(TeamUpFilter.All, "all", "paw"), new(TeamUpFilter.Friends, "friends", "friends"), new(TeamUpFilter.Clan, "clan", "clan"), new(TeamUpFilter.Suggested, "suggested", "star"));

    /// <summary>The candidates of the selected tab, those with the most trophies first.</summary>
    [Bind]
    public IReadOnlyList<MetagamePlayerStatus> Players
    {
        get
        {
            var filter = Filters.Selected;
            return
            [
                .. Caches.PlayerStatusCache.PlayerStatusList
                    .Where(player => Sort(player) is { } kind && (filter is TeamUpFilter.All || filter == kind || (filter == TeamUpFilter.Clan && IsMate(player))))
                    .OrderByDescending(static player => player.Score)
                    .ThenBy(static player => player.PlayerID, StringComparer.Ordinal),
            ];
        }
    }

    [Bind] public bool IsLoading => !IsKnown && Players.Count == 0;
    [Bind] public bool IsEmpty => IsKnown && Players.Count == 0;

    /// <summary>Whether the server has answered. Before that, the list shows the candidates known from the last time.</summary>
    [Bind] private partial bool IsKnown { get; set; }

    private static double Now => Runtime.Current.Time.RealNow;

    /// <summary>Updates the candidates' status again and again.</summary>
    /// <param name="isWanted">Whether the list is still visible.</param>
    public async Task Follow(Func<bool> isWanted)
    {
        Caches.PlayerStatusCache.UpdateRecommendedPlayersCache(PlayerPreferences.GetRecommendedFriendsList().RecommendedPlayers?.Values.ToArray() ?? []);
        for (double? searched = null; isWanted();)
        {
            var isAnswered = await Ask(GetStatuses);
            if (searched is not { } last || Now - last >= SecondsBetweenSearches)
            {
                isAnswered &= await FindStrangers(isFirst: searched == null);
                searched = isAnswered ? Now : double.MinValue; // tries again soon
            }

            IsKnown |= isAnswered;
            await GameTask.Delay(SecondsBetweenLooks, Clock.Real);
        }
    }

    private async Task GetStatuses()
    {
        var known = Caches.PlayerStatusCache;

        // Strangers are asked for only while they are online: the player would not look for a certain one.
        var there = known.PlayerStatusList.Select(static player => player.PlayerID).Where(known.TempRecommendedPlayersIDs.Contains);
        string[] ids =
        [
            .. Caches.FriendsCache.FriendsList.Select(static friend => friend.Id)
                .Concat(Caches.ClanCache.ClanMembers.Select(static member => member.Id))
                .Concat(known.RecommendedPlayersOnPrefsDict.Keys)
                .Concat(there)
                .Where(id => id != Caches.PlayerCache.PublicId)
                .Distinct(),
        ];
        if (ids.Length > 0)
            await Client.GetPlayersStatus(ids);
    }

    /// <returns>False if the server could not be reached.</returns>
    private async Task<bool> FindStrangers(bool isFirst)
    {
        var missing = EnoughStrangers - Caches.PlayerStatusCache.PlayerStatusList.Count(player => Sort(player) == TeamUpFilter.Suggested);
        if (missing <= 0 || !Caches.Account.IsTeamUpRecommendedFromBackendEnabled)
            return true;

        var isAnswered = await Ask(() => Client.FindRecommendedPlayers(missing));
        if (isFirst)
        {
            var (mates, friends) = (Caches.ClanCache.GetOnlineMembers().Count, Caches.FriendsCache.GetOnlineFriends().Count);
            var others = Math.Max(0, Caches.PlayerStatusCache.PlayerStatusList.Count - mates - friends);
            Analytics.Send(new OpenTeamBuildingPopup(mates, friends, others, Caches.PlayerCache.Trophies, Caches.PlayerCache.League));
        }

        return isAnswered;
    }

    /// <summary>Sends a request. Without an answer the list stays as it is.</summary>
    /// <returns>False if the server could not be reached.</returns>
    private static async Task<bool> Ask(Func<Task> ask)
    {
        try
        {
            await ask();
            return true;
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Warning($"Nobody says who is there to play with. Code: {(failure as RequestException)?.Code}");
            return failure is RequestException { IsRefusal: true };
        }
    }

    /// <summary>The tab that lists the player; null for players who are offline or unknown, and for the player themselves.</summary>
    private TeamUpFilter? Sort(MetagamePlayerStatus player) => player switch
    {
        { Name.Length: 0 } or { OnlineStatus: OnlineStatus.Offline } or { Team: null } => null,
        _ when player.PlayerID == Caches.PlayerCache.PublicId => null,
        _ when Caches.FriendsCache.GetFriendById(player.PlayerID) != null => TeamUpFilter.Friends,
        _ when IsMate(player) => TeamUpFilter.Clan,
        { OnlineStatus: OnlineStatus.Online } when player.League == Caches.PlayerCache.League && player.Locale == Caches.PlayerCache.Locale => TeamUpFilter.Suggested,
        _ => null,
    };

    private bool IsMate(MetagamePlayerStatus player) => Caches.ClanCache.GetMemberById(player.PlayerID) != null;
}

/// <summary>The player has opened the list of candidates.</summary>
[AnalyticsEvent("OpenTeamBuildingPopup")]
internal sealed record OpenTeamBuildingPopup(int ClanMatesOnline, int FriendsOnline, int RecommendedOnline, int PlayerTrophies, int League);
