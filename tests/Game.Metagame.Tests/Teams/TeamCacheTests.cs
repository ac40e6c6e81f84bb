/*
 * Feeds the team cache with updates as a server would send them and checks what it makes of each.
 * An update in which the player is only invited must be kept apart from the player's own team, and
 * it must end when it is answered, withdrawn or overtaken. Requests to join, the chosen game mode
 * and the limit on invitations are followed in the same way, without any connection.
 */
using Game.Account.Modes;
using Game.Metagame.Teams;
using Protos;

namespace Game.Metagame.Tests.Teams;

public sealed class TeamCacheTests : CacheTest
{
    private MetagameTeamCache Cache => Caches.TeamCache;

    [Fact]
    public void An_invitation_changes_nothing_by_itself()
    {
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["team_up_sidebar"] = "true" } };
        Account.Player.Data.Id = "ann";
        Cache.UpdateCache(Describe("own", Member("ann")));
        // Ann is listed but only as invited, so this team must not replace her own.
        Cache.UpdateCache(Describe("theirs", Member("bob"), Member("ann", TeamMemberStatus.Invited)));
        Assert.Equal((true, "own"), (Cache.HasPendingInvitation, Cache.ActualTeam.Id));

        Cache.UpdateCache(Describe("others", Member("cid"), Member("ann", TeamMemberStatus.Invited)));
        Cache.UpdateCache(Describe("own", Member("ann")));
        // The previous team is still empty: neither invitation counted as a change of team, nor
        // did the repeated news of her own.
        Assert.Equal(("own", ""), (Cache.ActualTeam.Id, Cache.PreviousTeam.Id));
        Cache.SetTeamUpInvitationConsumed();
        Assert.False(Cache.HasPendingInvitation);
    }

    [Fact]
    public void An_invitation_ends_when_it_is_taken_back_or_followed_elsewhere()
    {
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["team_up_sidebar"] = "true" } };
        Account.Player.Data.Id = "ann";
        // Two ways for the invitation to end. A team without members means it was taken back, and
        // Ann stays in "own"; a team that lists her as a full member means she joined, and
        // "theirs" becomes her team. Each round starts with a new invitation and her own team.
        foreach (var end in new[] { new Protos.Team { Id = "theirs" }, Describe("theirs", Member("bob"), Member("ann")) })
        {
            Cache.UpdateCache(Describe("theirs", Member("bob"), Member("ann", TeamMemberStatus.Invited)));
            Cache.UpdateCache(Describe("own", Member("ann")));
            Assert.True(Cache.HasPendingInvitation);
            Cache.UpdateCache(end);
            Assert.Equal((false, end.Members.Count > 0 ? "theirs" : "own"), (Cache.HasPendingInvitation, Cache.ActualTeam.Id));
        }
    }

    [Fact]
    public void A_request_to_join_ends_with_the_team_it_was_for()
    {
        Cache.UpdateCache(Describe("theirs", Member("bob"), Member("ann")));
        Cache.SetAskToJoinPending(new AskToJoinTeam { RequesterPlayerId = "cid" });
        // Bob leaves, but the team keeps its id, so the request stays. Only the other id below
        // ends it.
        Cache.UpdateCache(Describe("theirs", Member("ann")));
        Assert.True(Cache.HasPendingAskToJoinRequest);
        Cache.UpdateCache(Describe("own", Member("ann")));
        Assert.False(Cache.HasPendingAskToJoinRequest);
    }

    /// <summary>"Do not disturb" declines invitations at once, and keeps requests for later.</summary>
    [Fact]
    public void A_request_to_join_outlasts_an_invitation_that_was_declined()
    {
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["team_up_sidebar"] = "true" } };
        Account.Player.Data.Id = "ann";
        Cache.UpdateCache(Describe("own", Member("ann")));
        Cache.SetAskToJoinPending(new AskToJoinTeam { RequesterPlayerId = "cid" });
        Cache.UpdateCache(Describe("theirs", Member("bob"), Member("ann", TeamMemberStatus.Invited)));
        Cache.SetTeamUpInvitationConsumed("bob");
        // The declined invitation is now withdrawn as well. This news concerns "theirs", so it
        // must touch neither Ann's team nor the request made to it.
        Cache.UpdateCache(new Protos.Team { Id = "theirs" });
        Assert.Equal("own", Cache.ActualTeam.Id);
        Cache.UpdateCache(Describe("own", Member("ann")));
        Assert.True(Cache.HasPendingAskToJoinRequest);
    }

    [Fact]
    public void Who_plays_an_event_goes_on_alone_but_not_with_others()
    {
        Config.ConfigGameMode = new ConfigGameMode { Slots = { new GameModeSlot { Key = "solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1 } } } } };
        Config.ConfigEvents = new ConfigEvents();
        Account.Player.Data.Id = "ann";
        Account.AbTests.Data.Groups["dual_events"] = "true";
        Account.Events.Replace(new DataEvents { Events = { new Event { Type = "event_single", Duration = 60, EndsAt = (ulong)Now + 60 } } });
        Cache.UpdateCache(Describe("own", Member("ann")));
        Cache.ChangeGameMode(GameModeType.Event, "default");
        // The update names the mode "solo", as Describe always does, yet a player who is alone
        // keeps the event. With Bob in the team the same update leads back to solo.
        Cache.UpdateCache(Describe("own", Member("ann")));
        Assert.Equal(GameModeType.Event, Cache.ActualGameMode?.Type);
        Cache.UpdateCache(Describe("own", Member("ann"), Member("bob")));
        Assert.Equal(GameModeType.Solo, Cache.ActualGameMode?.Type);
    }

    [Fact]
    public void The_third_invitation_is_the_last_for_a_while()
    {
        var history = Cache.InviteHistory;
        for (var i = 0; i < 3; i++)
        {
            // Looks before each invitation, so the first two must not start the pause; only the
            // third does.
            Assert.False(history.IsInviteOnCooldown("bob"));
            history.InviteFriend("bob");
        }

        Wait(seconds: 5);
        // Ten seconds are left after five, so the pause lasts 15. Eleven more make 16, and it is
        // over.
        Assert.Equal(10, history.GetInviteCooldownRemainingTime("bob"));
        Wait(seconds: 11);
        history.InviteFriend("bob");
        // One invitation after the pause does not start another, so the count has begun anew.
        Assert.False(history.IsInviteOnCooldown("bob"));
    }

    private static Protos.TeamMember Member(string id, TeamMemberStatus status = TeamMemberStatus.NotReady) => new() { Id = id, Status = status };

    /// <summary>
    /// The first member becomes the owner, so at least one is needed; a team without members has to
    /// be built by hand.
    /// </summary>
    private static Protos.Team Describe(string id, params Protos.TeamMember[] members) => new() { Id = id, GameMode = "solo", OwnerId = members[0].Id, Members = { members } };
}
