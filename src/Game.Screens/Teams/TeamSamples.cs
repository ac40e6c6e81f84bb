/*
 * Fills an account, the metagame caches and a sample server with matching data, so that the team
 * screens work without a real one. Furnish lays friends and clan first, then the player's team and
 * the candidates built by Describe, whose statuses are both cached and served. It needs a current
 * runtime that already holds MetagameCacheCollection and SampleServer.
 */
using Engine.Ui;
using Game.Account;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Screens.Clans;
using Game.Screens.Clans.Chat;
using Game.Screens.Friends;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Teams;

/// <summary>An account that leads a team with free places, and candidates for it, for screens that are opened on their own.</summary>
public static class TeamSamples
{
    /// <summary>The candidates. Strangers have ids that belong to no friend or clan mate.</summary>
    private static readonly (string Id, string Name, int Trophies, OnlineStatus Status, int Team)[] Players =
    [
        ("00000002-friend", "半糖奶茶", 1840, OnlineStatus.Online, 1), ("mate0", "Robin", 1302, OnlineStatus.Online, 3), ("00000001-friend", "Bo", 1310, OnlineStatus.Battle, 3),
        ("stranger1", "竹子终结者", 1265, OnlineStatus.Online, 1), ("00000003-friend", "Margarethe 7", 1742, OnlineStatus.Online, 2), ("mate3", "Juniper", 1295, OnlineStatus.Online, 1),
        ("00000005-friend", "慢慢的乌龟", 288, OnlineStatus.Newer, 1), ("stranger2", "Pip", 1204, OnlineStatus.Online, 1),
    ];

    /// <summary>
    /// Describe takes the first Team - 1 of these, so a candidate's team can't exceed three members
    /// without another entry here.
    /// </summary>
    private static readonly (string Name, int Trophies)[] Mates = [("Mossy", 730), ("小浣熊", 1460)];

    /// <summary>An invitation to a team of three.</summary>
    internal static TeamRequest Invitation => new(
        TeamUpRequestType.Invite, "bo", "竹子终结者", 1240, "k7m2q", "game_mode_slot_team", [new TeamFace("Mossy", IsSubscriber: true, 1875, FindFace("Fox"))])
    {
        Face = FindFace("Panda"),
    };

    public static void Furnish(PlayerAccount account)
    {
        FriendSamples.Furnish(account);
        ClanSamples.Found(account);
        Runtime.Current.Set<IClanChat>(new SampleChat());
        var caches = Runtime.Current.Get<MetagameCacheCollection>();
        caches.ClanCache.SetClan(ClanSamples.Id, ClanSamples.Describe());
        caches.FeatureToggleCache.UpdateCache(new DataFeatureStatus { Clans = true, ClanPartyInvite = true });
        account.Get<Team>().Replace(new Team { Id = "k7m2q", OwnerId = "ann", GameMode = "trio", Members = { new TeamMember { Id = "ann", Name = "勇敢的小狮子", Status = TeamMemberStatus.NotReady } } });
        var statuses = new GetPlayerStatusAnswer { PlayersStatus = { Players.Select(player => Describe(account, player)) } };
        caches.PlayerStatusCache.UpdateCache(statuses);
        // This candidate is online and alone, so the row would offer an invitation; the cooldown
        // shows that button resting.
        caches.PlayerStatusCache.UpdateCooldownStartTime("mate3");
        var server = Runtime.Current.Get<SampleServer>();
        // Each request gets its own copy, so a reader that changes its answer doesn't alter the
        // next one.
        server.Answer("metagame.playerStatusHandler.getPlayersStatus", _ => statuses.Clone());
        // TeamUpCandidates wants five strangers and finds two, so it may search for three more; an
        // empty answer counts as success and adds nobody.
        server.Answer("metagame.playerStatusHandler.findRecommendedPlayers", static _ => new GetPlayerStatusAnswer());
    }

    /// <summary>
    /// League and locale come from the account, because strangers are suggested only if both match.
    /// A Team of 1 gives an empty member list, as for any player who is alone; 2 gives the
    /// candidate and Mossy.
    /// </summary>
    private static PlayerStatus Describe(PlayerAccount account, (string Id, string Name, int Trophies, OnlineStatus Status, int Team) player) => new()
    {
        PlayerID = player.Id,
        Name = player.Name,
        Score = player.Trophies,
        League = (int)account.Player.Data.League,
        Locale = account.Player.Data.Locale,
        OnlineStatus = player.Status,
        Team = new Team
        {
            Id = player.Id,
            OwnerId = player.Id,
            GameMode = "trio",
            Members = { player.Team == 1 ? [] : Mates.Take(player.Team - 1).Prepend((player.Name, player.Trophies)).Select(static mate => new TeamMember { Id = mate.Name, Name = mate.Name, Score = mate.Trophies }) },
        },
    };

    /// <summary>
    /// Loads "Panda/Face" for "Panda", anew whenever Invitation is read.
    /// </summary>
    private static Sprite? FindFace(string animal) => Runtime.Current.Get<AssetDatabase>().Load<Sprite>($"{animal}/Face");
}
